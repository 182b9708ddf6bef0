/*
 * Finds the colour at a pixel from the triangles that widgets draw. Drawn records one widget on a
 * canvas of its own, and Add keeps that canvas with the part of its bounds that the clip leaves
 * visible. At goes through the kept canvases from the last one back to the first and blends what
 * ColorAt finds in each. Widgets must therefore be added in the order in which they are drawn.
 */
#include "ui/painted_ground.h"
#include "engine/render/image.h"
#include "engine/ui/element.h"
#include <ranges>

namespace {
constexpr size_t CornersOfATriangle = 3;

// Returns the image's colour at this pixel. It is transparent outside the triangle.
Color ColorWithin(const gfx::Canvas::Vertex* corner, const gfx::Image& image, Vec2 pixel) {
    auto &a = corner[0], &b = corner[1], &c = corner[2];
    // Maps the units 1, 0 to corner b and 0, 1 to corner c. A pixel's units are then its shares of
    // b and c, and a gets the rest: 0.25, 0.25 means half of a.
    gfx::Place triangle{b.x - a.x, b.y - a.y, c.x - a.x, c.y - a.y, a.x, a.y};
    Vec2 at = triangle.ToUnits(pixel);
    if (triangle.IsEdgeOn() || at.x < 0 || at.y < 0 || at.x + at.y > 1) return {0, 0, 0, 0};
    float u = a.u + at.x * (b.u - a.u) + at.y * (c.u - a.u), v = a.v + at.x * (b.v - a.v) + at.y * (c.v - a.v);
    return image.Sample(u, 1 - v) * a.color;
}
}

Color ColorAt(const gfx::Canvas& canvas, Vec2 pixel) {
    for (auto& batch : canvas.batches)
        for (size_t i = 0; batch.image && i < size_t(batch.count); i += CornersOfATriangle) {
            Color color = ColorWithin(&canvas.vertices[size_t(batch.first) + i], *batch.image, pixel);
            if (color.a > 0) return color;
        }
    return {0, 0, 0, 0};
}

gfx::Canvas Drawn(const UIWalk::Widget& widget, const UIWalk::Layer& layer) {
    gfx::Canvas canvas;
    canvas.BeginPanel(layer.options);
    canvas.place = widget.place;
    canvas.pixelsPerUnit = layer.pixelsPerUnit;
    canvas.bend = &widget.element->bend;
    Color tint = widget.element->color;
    tint.a = widget.alpha;
    widget.element->Draw(canvas, widget.element->Box(), tint);
    return canvas;
}

gfx::Rect Around(const gfx::Canvas& canvas) {
    auto [left, right] = std::ranges::minmax(canvas.vertices | std::views::transform(&gfx::Canvas::Vertex::x));
    auto [top, bottom] = std::ranges::minmax(canvas.vertices | std::views::transform(&gfx::Canvas::Vertex::y));
    return {left, top, right - left, bottom - top};
}

void PaintedGround::Add(gfx::Canvas canvas) {
    // Around needs at least one vertex.
    if (canvas.vertices.empty()) return;
    gfx::Rect covered = Around(canvas).Intersection(canvas.panels.back().clip);
    if (covered.w > 0 && covered.h > 0) pictures_.push_back({covered, std::move(canvas)});
}

std::optional<Color> PaintedGround::At(Vec2 pixel) const {
    constexpr float Opaque = 0.95f;
    Color seen{0, 0, 0, 0}; // blended from the topmost picture down
    for (auto& [covered, canvas] : pictures_ | std::views::reverse) {
        if (!covered.Has(pixel.x, pixel.y)) continue;
        Color below = ColorAt(canvas, pixel);
        // Only what the pictures above let through counts. With 0.5 seen so far and 0.5 below, the
        // share is 0.25 and the sum 0.75.
        float share = below.a * (1 - seen.a);
        seen = {seen.r + share * below.r, seen.g + share * below.g, seen.b + share * below.b, seen.a + share};
        if (seen.a > Opaque) return seen;
    }
    return std::nullopt;
}
