/*
 * Builds the cover from two rings of quads around the middle of the box: a narrow one that fades
 * from clear to the tint, and a wide one in the full tint. The opening is simply where nothing is
 * drawn.
 */
#include "ui/framework/overlays/iris_curtain.h"
#include "engine/object/component_type.h"
#include "engine/render/flat/canvas.h"
#include <cmath>
#include <numbers>

COMPONENT(IrisCurtain, Element, (radius))

// Draws a ring from the opening to beyond the corners, with a soft edge.
void IrisCurtain::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    constexpr int pieces = 96;
    auto& white = gfx::Sprites->Get("White");
    Vec2 uv{(white.part.x + white.part.w / 2) / float(white.image->width),
        (white.part.y + white.part.h / 2) / float(white.image->height)};
    // `reach` is the distance from the middle to a corner. A box of 600 by 800 gives 500, so a
    // radius of 0.5 opens 250 units and the cover ends at 550. The soft edge is never wider than
    // the opening.
    float reach = std::hypot(box.w, box.h) / 2, inner = reach * radius, soft = std::min(inner, 3.f),
          outer = reach * 1.1f;
    Color clear = tint;
    clear.a = 0;
    Vec2 middle{box.x + box.w / 2, box.y + box.h / 2};
    auto ring = [&](float from, Color a, float to, Color b) {
        for (int i = 0; i < pieces; ++i) {
            auto at = [&](int k, float r) {
                float angle = 2 * std::numbers::pi_v<float> * float(k) / pieces;
                return Vec2{middle.x + std::cos(angle) * r, middle.y + std::sin(angle) * r};
            };
            canvas.Quad(white.image.get(),
                {{at(i, from), uv, a}, {at(i, to), uv, b}, {at(i + 1, to), uv, b}, {at(i + 1, from), uv, a}});
        }
    };
    // Beyond a radius of about 1.1 the opening has passed the outer edge, and no cover is left to
    // draw.
    if (inner >= outer) return;
    ring(inner - soft, clear, inner, tint);
    ring(inner, tint, outer, tint);
}
