#pragma once
#include "engine/object/component.h"

// Scales the TextureView on its object to the width of the screen.
class TFitToScreen : public Component {
public:
    void Start() override;
};
