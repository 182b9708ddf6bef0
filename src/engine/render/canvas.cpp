/*
 * Turns sprites and text into a list of triangles, grouped into batches that need at most one
 * image. Draw and Label both end in Quad, which adds to the latest panel, so the order of calls is
 * the order of the vertices. Here y points down, as in the images.
 */
#include "engine/render/canvas.h"
#include "engine/render/layout.h"
#include <cmath>

namespace gfx {
void Canvas::Clear() {
    panels.clear();
    batches.clear();
    vertices.clear();
}

void Canvas::Quad(const Image* image, Rect to, Rect from, float width, float height, Color tint) {
    if (to.w <= 0 || to.h <= 0) return;
    // Drawing before the first Panel call gets a panel with default options.
    if (panels.empty()) panels.push_back({});
    int panel = int(panels.size()) - 1;
    tint.a *= panels.back().alpha;
    // Only a second image or a new panel starts a batch: text, image A, text and image A again
    // share one, and image B then opens the next.
    if (batches.empty() || batches.back().panel != panel ||
        (image && batches.back().image && batches.back().image != image))
        batches.push_back({panel, nullptr, int(vertices.size()), 0});
    if (image) batches.back().image = image; // text goes with any image
    batches.back().count += 6;
    float text = image ? 0 : 1, l = from.x / width, t = from.y / height, r = (from.x + from.w) / width,
          b = (from.y + from.h) / height;
    Vertex a{to.x, to.y, l, t, tint, text}, c{to.x + to.w, to.y + to.h, r, b, tint, text};
    vertices.insert(vertices.end(), {a, {c.x, a.y, r, t, tint, text}, c, a, c, {a.x, c.y, l, b, tint, text}});
}

void Canvas::Draw(const Sprite& s, Rect to, Color tint) {
    auto quad = [&](Rect r, Rect from) {
        Quad(s.image.get(), r, from, float(s.image->width), float(s.image->height), tint);
    };
    Rect part{s.part.x + 0.5f, s.part.y + 0.5f, s.part.w - 1,
        s.part.h - 1}; // from the middles of its outer pixels: no neighbour shines in
    if (s.border <= 0) return quad(to, part);
    // The border shrinks to half of a small box: a border of 10 in a box 12 wide becomes 6, and
    // Quad drops the empty middle.
    float edge = std::min({s.border, to.w / 2, to.h / 2}); // in nine parts
    float x[] = {to.x, to.x + edge, to.x + to.w - edge, to.x + to.w},
          y[] = {to.y, to.y + edge, to.y + to.h - edge, to.y + to.h};
    // For a part 32 wide at 64 with a border of 8, these are 64.5, 72, 88 and 95.5.
    float u[] = {part.x, s.part.x + s.border, s.part.x + s.part.w - s.border, part.x + part.w};
    float v[] = {part.y, s.part.y + s.border, s.part.y + s.part.h - s.border, part.y + part.h};
    for (int j = 0; j < 3; ++j)
        for (int i = 0; i < 3; ++i)
            quad({x[i], y[j], x[i + 1] - x[i], y[j + 1] - y[j]}, {u[i], v[j], u[i + 1] - u[i], v[j + 1] - v[j]});
}

void Canvas::Label(std::string_view text, Rect box, const LabelOptions& o) {
    // The text is laid out in the box without zoom, then everything measured is multiplied by it.
    Layout layout(text, box.w / o.zoom, box.h / o.zoom, o.size, o.color);
    auto& fonts = *UIFonts;
    // This is the baseline of the first line, with the whole text centred vertically.
    float y = box.y + (box.h - layout.height * o.zoom) / 2 + fonts.Ascent(layout.size) * o.zoom;
    for (auto& line : layout.lines) {
        float x = o.left ? box.x : box.x + (box.w - line.width * o.zoom) / 2;
        for (size_t i = line.first; i < line.first + line.count; ++i) {
            auto& [part, left, top] = fonts.PictureOf(layout.glyphs[i], layout.size);
            // Only the drawn position is rounded; x keeps its fraction, so rounding errors don't
            // add up along the line.
            Rect to{std::round(x) + left * o.zoom, std::round(y) - top * o.zoom, part.w * o.zoom, part.h * o.zoom};
            Quad(nullptr, to, part, Fonts::AtlasSize, Fonts::AtlasSize, layout.colors[i]);
            x += layout.glyphs[i].advance * o.zoom;
        }
        y += fonts.LineHeight(layout.size) * o.zoom;
    }
}
}
