#pragma once
#include "engine/ui/element.h"

// Holds a button's texture, and the names of the sprites that other code can show there.
class TTextureButton final : public Component {
public:
    Ptr<TextureView> target; // null: the first one on this object or in its children
    std::string normalSprite, hoverSprite, pressedSprite;

    void Start() override;
};
