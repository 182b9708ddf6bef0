#pragma once
#include "engine/object/component.h"
#include "engine/render/color.h"

// Adds a blurred copy of the scene to the scene, so that bright areas glow. Only works on the main camera's object.
class PostEffect final : public Component {
public:
    bool useGlowEffect = false;
    Color glowTint;
    float glowIntensity = 1;
};
