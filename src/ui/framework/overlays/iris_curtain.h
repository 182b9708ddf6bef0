#pragma once
#include "engine/ui/element.h"

// Covers the screen except for a round opening in its middle. At a radius of 1 the opening reaches the corners.
class IrisCurtain final : public Element {
public:
    float radius = 0;
    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};
