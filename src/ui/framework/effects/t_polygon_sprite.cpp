/*
 * Draws the chart as a fan of triangles around the middle of the box, all cut from one sprite.
 * Nothing is drawn until there is a sprite name, at least three corners and a value for each.
 */
#include "ui/framework/effects/t_polygon_sprite.h"
#include "engine/object/component_type.h"
#include <cmath>
#include <numbers>

COMPONENT(TPolygonSprite, SpriteView, (PointsCount, NormalizedValue))

void TPolygonSprite::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    if (spriteName.empty() || PointsCount < 3 || int(NormalizedValue.size()) < PointsCount) return;
    auto& sprite = Data();
    Vec2 image{float(sprite.image->width), float(sprite.image->height)};
    auto corner = [&](float x, float y) { // x and y are from 0 to 1, measured from the lower left corner of the box
        return gfx::Canvas::Corner{{box.x + box.w * x, box.y + box.h * y},
            {(sprite.part.x + sprite.part.w * x) / image.x, (sprite.part.y + sprite.part.h * (1 - y)) / image.y}, tint};
    };
    constexpr float pi = std::numbers::pi_v<float>;
    auto point = [&](int k) {
        // With 5 corners, corner 0 is at 180 degrees, which the minus signs below turn into
        // straight up. With 4, half a step is added, so it is 45 degrees to the right of the top.
        float step = 2 * pi / float(PointsCount), angle = float(k) * step + pi + (PointsCount % 2 ? 0 : step / 2);
        float far = std::clamp(NormalizedValue[size_t(k % PointsCount)], 0.f, 1.f) / 2;
        return corner(0.5f - far * std::sin(angle), 0.5f - far * std::cos(angle));
    };
    // The last triangle asks for corner PointsCount, which is corner 0 again after a full turn.
    // Repeating `next` makes the quad a triangle.
    for (int k = 0; k < PointsCount; ++k) {
        auto next = point(k + 1);
        canvas.Quad(sprite.image.get(), {corner(0.5f, 0.5f), point(k), next, next});
    }
}
