#pragma once
#include "engine/ui/element.h"

// Holds the picture of a button, and the names of its pictures for whoever wants to change them.
class TTextureButton final : public Component {
public:
    Ptr<TextureView> target; // none: the first one here or below
    std::string normalSprite, hoverSprite, pressedSprite;

    void Start() override;
};
