#pragma once
#include "engine/ui/element.h"

// A radar chart: a polygon whose corners lie as far from the middle as their values say. The first is at the top, or just
// right of it when their number is even; the others follow clockwise.
class TPolygonSprite : public SpriteView {
public:
    int PointsCount = 0;
    std::vector<float> NormalizedValue; // 0 to 1

    void Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const override;
};
