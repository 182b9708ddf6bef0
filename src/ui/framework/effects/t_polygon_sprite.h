#pragma once
#include "engine/ui/element.h"

// A radar chart. The larger a corner's value, the farther the corner is from the centre. The first corner is at the
// top, or just to the right of it if the number of corners is even. The others follow clockwise.
class TPolygonSprite : public SpriteView {
public:
    int PointsCount = 0;
    std::vector<float> NormalizedValue; // 0 to 1

    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};
