/*
 * A rectangle for testing points and for clipping.
 */
#pragma once
#include <algorithm>

namespace gfx {
struct Rect { // x and y: the corner with the smallest values
    float x = 0, y = 0, w = 0, h = 0;
    bool Has(float px, float py) const { return px >= x && py >= y && px < x + w && py < y + h; }
    // Rectangles that don't meet give a width or height of 0, in which Has finds no point.
    Rect Intersection(const Rect& o) const {
        float left = std::max(x, o.x), top = std::max(y, o.y);
        return {left, top, std::max(0.f, std::min(x + w, o.x + o.w) - left),
            std::max(0.f, std::min(y + h, o.y + o.h) - top)};
    }
};
inline constexpr Rect Everywhere{-1e5f, -1e5f, 2e5f, 2e5f};
}
