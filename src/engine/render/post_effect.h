#pragma once
#include "engine/object/component.h"
#include "engine/render/color.h"

// Beside the main camera: a blurred copy of its picture is added to that, so that bright things glow.
class PostEffect final : public Component {
public:
    bool useGlowEffect = false;
    Color glowTint;
    float glowIntensity = 1;
};
