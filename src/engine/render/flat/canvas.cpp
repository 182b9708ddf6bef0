/*
 * Turns sprites, images and text into triangles in pixels, grouped into batches. Callers give
 * boxes in a widget's units with y pointing up; each shape is cut into quads, and Quad applies
 * `bend` and then `place` to their corners. It also records the current panel, finish and gray, so
 * these must be set before drawing. Texture coordinates run downwards, which is why the shapes
 * flip y when they look up their pixels.
 */
#include "engine/render/flat/canvas.h"
#include <cmath>
#include <numbers>

namespace gfx {
// This is the area in pixels of a square of one unit. Near 0 the widget has collapsed into a line,
// and pixels can't be mapped back to units.
bool Place::IsEdgeOn() const { return std::abs(xx * yy - xy * yx) < 1e-9f; }

Vec2 Place::ToUnits(Vec2 pixel) const {
    if (IsEdgeOn()) return {};
    // Inverts the mapping: with xx = yy = 2, no turn and the origin at (10, 20), pixel (30, 24)
    // becomes (10, 2).
    float area = xx * yy - xy * yx, px = pixel.x - x, py = pixel.y - y;
    return {(px * yy - py * yx) / area, (py * xx - px * xy) / area};
}

Rect Place::Box(Rect r) const {
    // A turned or mirrored widget can have any corner outermost, so all four are compared.
    Vec2 a = *this * Vec2{r.x, r.y}, min = a, max = a;
    for (Vec2 corner : {Vec2{r.x + r.w, r.y}, Vec2{r.x, r.y + r.h}, Vec2{r.x + r.w, r.y + r.h}}) {
        Vec2 p = *this * corner;
        min = {std::min(min.x, p.x), std::min(min.y, p.y)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y)};
    }
    return {min.x, min.y, max.x - min.x, max.y - min.y};
}

void Canvas::Clear() {
    // Empties the lists only; `place`, `bend`, `gray` and `finish` stay as they were set.
    panels.clear();
    batches.clear();
    vertices.clear();
}

void Canvas::Quad(const Image* image, const Corner (&corners)[4]) {
    if (panels.empty()) panels.push_back({});
    int panel = int(panels.size()) - 1;
    // Text has a null image, so switching between text and sprites starts a new batch, as does a
    // new panel or finish.
    if (batches.empty() || batches.back().panel != panel || batches.back().finish != finish ||
        batches.back().image != image)
        batches.push_back({panel, image, int(vertices.size()), 0, finish});
    batches.back().count += 6;
    Vertex v[4];
    for (int i = 0; i < 4; ++i) {
        // The bend works in the widget's units, so it comes before `place`. Both the pointer and
        // the function behind it may be empty.
        Vec2 at = place * (bend && *bend ? (*bend)(corners[i].at) : corners[i].at);
        v[i] = {at.x, at.y, corners[i].uv.x, corners[i].uv.y, corners[i].color, gray, !image && drawsLetters_};
    }
    // The corners go around the outline, so these are the two triangles on either side of the
    // diagonal from 0 to 2.
    vertices.insert(vertices.end(), {v[0], v[1], v[2], v[0], v[2], v[3]});
}

// ---- images
// `from` is the part of the sprite to draw: 0 to 1, from its lower left corner.
void Canvas::Patch(const Sprite& s, Rect to, Rect from, Color tint) {
    if (to.w <= 0 || to.h <= 0) return;
    float width = float(s.image->width), height = float(s.image->height);
    // Stops at the middle of the outermost pixels, otherwise the neighbouring sprite would show through.
    auto u = [&](float x) { return (s.part.x + std::clamp(x * s.part.w, 0.5f, s.part.w - 0.5f)) / width; };
    // y counts from below but image rows from above: in a part of height 20 at row 10, y = 0 reads
    // row 29.5 and y = 1 reads row 10.5.
    auto v = [&](float y) { return (s.part.y + std::clamp((1 - y) * s.part.h, 0.5f, s.part.h - 0.5f)) / height; };
    float l = u(from.x), r = u(from.x + from.w), b = v(from.y), t = v(from.y + from.h);
    float right = to.x + to.w, top = to.y + to.h;
    Quad(s.image.get(), {{{to.x, top}, {l, t}, tint}, {{right, top}, {r, t}, tint}, {{right, to.y}, {r, b}, tint},
                            {{to.x, to.y}, {l, b}, tint}});
}

void Canvas::DrawSliced(const Sprite& s, Rect to, Color tint, bool withMiddle) {
    Vec2 size = s.Size();
    auto& e = s.border;
    // Borders too large for the box shrink together: 10 and 30 in a width of 20 become 5 and 15,
    // which leaves no middle. The minimum of 1 avoids a division by 0 for sprites without borders.
    float fitX = std::min(1.f, to.w / std::max(1.f, e.left + e.right)),
          fitY = std::min(1.f, to.h / std::max(1.f, e.bottom + e.top));
    float x[] = {to.x, to.x + e.left * fitX, to.x + to.w - e.right * fitX, to.x + to.w};
    float y[] = {to.y, to.y + e.bottom * fitY, to.y + to.h - e.top * fitY, to.y + to.h};
    // These use the full borders even if they were shrunk above, so corners are scaled down, not
    // cut off.
    float u[] = {0, e.left / size.x, 1 - e.right / size.x, 1}, v[] = {0, e.bottom / size.y, 1 - e.top / size.y, 1};
    for (int j = 0; j < 3; ++j)
        for (int i = 0; i < 3; ++i)
            if (withMiddle || i != 1 || j != 1)
                Patch(s, {x[i], y[j], x[i + 1] - x[i], y[j + 1] - y[j]}, {u[i], v[j], u[i + 1] - u[i], v[j + 1] - v[j]},
                    tint);
}

void Canvas::Tile(const Sprite& s, Rect to, Color tint) {
    Vec2 size = s.Size();
    for (float y = 0; y < to.h; y += size.y)
        for (float x = 0; x < to.w; x += size.x) {
            // The last column and row are cut, not squeezed: a sprite 32 wide in a box of 80 gives
            // widths of 32, 32 and 16, the last showing half the sprite.
            float w = std::min(size.x, to.w - x), h = std::min(size.y, to.h - y);
            Patch(s, {to.x + x, to.y + y, w, h}, {0, 0, w / size.x, h / size.y}, tint);
        }
}

// Draws a radial fill: the part of the box that a clock's hand has passed.
void Canvas::Fan(const Sprite& s, Rect to, float amount, bool inverted, Color tint) {
    const float full = 2 * std::numbers::pi_v<float>, corner = full / 8;
    auto at = [&](float angle) -> Vec2 { // the point on the edge, from 0 to 1
        // Stretches the direction until it meets the square's edge: angle 0 gives the middle of
        // the top, an eighth of a turn the upper right corner.
        float dx = std::sin(angle), dy = std::cos(angle), reach = 0.5f / std::max(std::abs(dx), std::abs(dy));
        return {0.5f + (inverted ? -dx : dx) * reach, 0.5f + dy * reach};
    };
    auto point = [&](Vec2 p) -> Corner {
        return {{to.x + p.x * to.w, to.y + p.y * to.h},
            {(s.part.x + p.x * s.part.w) / float(s.image->width),
                (s.part.y + (1 - p.y) * s.part.h) / float(s.image->height)},
            tint};
    };
    float end = full * amount;
    for (float from = 0; from < end;) {
        // Stops at each multiple of 45 degrees, so that no triangle cuts off a corner of the box:
        // an amount of 0.3 gives steps to 45, 90 and 108 degrees. The 0.001 keeps a rounded `from`
        // just below a multiple from yielding the same multiple again.
        float next = std::min(end, (std::floor(from / corner + 0.001f) + 1) * corner);
        Corner middle = point({0.5f, 0.5f}), last = point(at(next));
        // The repeated corner makes the quad's second triangle empty.
        Quad(s.image.get(), {middle, point(at(from)), last, last});
        from = next;
    }
}

void Canvas::Draw(const Sprite& s, Rect to, Color tint, const SpriteShape& shape) {
    if (to.w <= 0 || to.h <= 0) return;
    Place before = place;
    if (shape.flip == Flip::Horizontally || shape.flip == Flip::Both) {
        // Mirrors around the middle of the box, by mapping x to 2 * to.x + to.w - x: in a box from
        // 10 to 30, 10 and 30 change places. Mirroring `place` lets the code for all kinds of
        // shapes ignore flips.
        Vec2 other = place * Vec2{2 * to.x + to.w, 0};
        place = {-place.xx, -place.xy, place.yx, place.yy, other.x, other.y};
    }
    if (shape.flip == Flip::Vertically || shape.flip == Flip::Both) {
        Vec2 other = place * Vec2{0, 2 * to.y + to.h};
        place = {place.xx, place.xy, -place.yx, -place.yy, other.x, other.y};
    }
    // `rest` is the share left empty before the fill. Inverted with an amount of 0.25 it is 0.75,
    // so the last quarter of both box and sprite is drawn.
    float amount = std::clamp(shape.amount, 0.f, 1.f), rest = shape.inverted ? 1 - amount : 0;
    if (shape.kind == SpriteKind::Tiled)
        Tile(s, to, tint);
    else if (shape.kind == SpriteKind::Sliced || shape.kind == SpriteKind::Rim)
        DrawSliced(s, to, tint, /*withMiddle=*/shape.kind == SpriteKind::Sliced);
    else if (shape.kind == SpriteKind::Simple)
        Patch(s, to, {0, 0, 1, 1}, tint);
    else if (shape.direction == FillDirection::Radial)
        Fan(s, to, amount, shape.inverted, tint);
    else if (shape.direction == FillDirection::Horizontal)
        Patch(s, {to.x + to.w * rest, to.y, to.w * amount, to.h}, {rest, 0, amount, 1}, tint);
    else
        Patch(s, {to.x, to.y + to.h * rest, to.w, to.h * amount}, {0, rest, 1, amount}, tint);
    // The flip must not affect what is drawn next.
    place = before;
}

void Canvas::Draw(const Image& image, Rect to, Rect uv, Color tint) {
    // `uv` starts at the lower left corner, so the whole image {0, 0, 1, 1} gives b = 1 and t = 0.
    float right = to.x + to.w, top = to.y + to.h, r = uv.x + uv.w, b = 1 - uv.y, t = b - uv.h;
    Quad(&image, {{{to.x, top}, {uv.x, t}, tint}, {{right, top}, {r, t}, tint}, {{right, to.y}, {r, b}, tint},
                     {{to.x, to.y}, {uv.x, b}, tint}});
}

// ---- text
static constexpr float WidestOutline = 0.095f; // of the text's size; a wider outline makes small digits unreadable

static Color Faded(Color c, float alpha) {
    c.a *= alpha;
    return c;
}

void Canvas::Text(const Layout& text, Rect box, Vec2 align, const Ink& ink) {
    // The effect fades together with the text. It is drawn first, so that the letters cover it.
    Color edge = Faded(ink.effectColor, ink.top.a);
    if (ink.effect == TextEffect::Shadow)
        DrawGlyphs(
            text, box, align, ink.characters, {{ink.effectDistance.x, -ink.effectDistance.y}, 0, edge, edge, false});
    else if (ink.effect != TextEffect::None) {
        float width = std::min(ink.effectDistance.x, float(text.style.size) * WidestOutline);
        // An effect that reaches further down than sideways moves the outline down: distances of 2
        // and 3 on text of size 40 give a width of 2 and a drop of 1.
        float drop = width * (ink.effectDistance.y / std::max(ink.effectDistance.x, 0.01f) - 1);
        // The outline is passed in 64ths of a pixel, like the font size in DrawGlyphs.
        DrawGlyphs(text, box, align, ink.characters, {{0, -drop}, int(width * pixelsPerUnit * 64), edge, edge, false});
    }
    DrawGlyphs(text, box, align, ink.characters, {{}, 0, ink.top, ink.bottom, true});
}

// Draws a line by stretching the middle of the font's underscore.
void Canvas::Underline(const Fonts::Look& look, Vec2 pen, float width, Color color) {
    auto& [part, left, above] = UIFonts->PictureOf(UIFonts->Find(U'_'), look);
    constexpr float size = Fonts::AtlasSize;
    float top = pen.y + above / pixelsPerUnit, bottom = top - part.h / pixelsPerUnit, right = pen.x + width;
    float u = (part.x + part.w / 2) / size, v0 = part.y / size, v1 = (part.y + part.h) / size;
    Quad(nullptr, {{{pen.x, top}, {u, v0}, color}, {{right, top}, {u, v0}, color}, {{right, bottom}, {u, v1}, color},
                      {{pen.x, bottom}, {u, v1}, color}});
}

// Glyphs have the screen's resolution. They are aligned to whole pixels to look sharp, unless the widget is turned,
// bent or scaled.
void Canvas::DrawGlyphs(const Layout& text, Rect box, Vec2 align, int characters, const Pass& pass) {
    auto& fonts = *UIFonts;
    Fonts::Look look{
        int(float(text.style.size) * pixelsPerUnit * 64), pass.outline, text.style.bold, text.style.italic};
    bool sharp = place.IsUpright() && !(bend && *bend) && std::abs(place.xx - pixelsPerUnit) < 1e-4f;
    // Quad copies this into the vertices, which tells the letters themselves from their shadow or
    // outline.
    drawsLetters_ = pass.marked;
    // The baseline of the first line. With align.y = 0 the text sits at the bottom of the box,
    // with 1 at the top.
    float y = box.y + text.height + (box.h - text.height) * align.y - text.Ascent() + pass.shift.y;
    for (auto& l : text.lines) {
        Vec2 pen{box.x + (box.w - l.width) * align.x + pass.shift.x, y};
        y -= text.LineHeight();
        for (size_t i = l.first; i < l.first + l.count; ++i) {
            // `i` counts through the whole text, not the line, so the limit can end the drawing in
            // any line. A negative limit shows everything.
            if (characters >= 0 && int(i) >= characters) return;
            auto [part, left, above] = fonts.PictureOf(text.glyphs[i], look);
            Vec2 at = pen;
            pen.x += text.glyphs[i].advance;
            auto& mark = text.marks[i];
            // Marked colours apply to the letters only and replace their gradient, but still take
            // the alpha of the text. Shadows and outlines keep their own colour.
            Color up = pass.marked && mark.colored ? Faded(mark.color, pass.top.a) : pass.top,
                  down = pass.marked && mark.colored ? up : pass.bottom;
            if (mark.underlined) Underline(look, at, text.glyphs[i].advance, down);
            // Glyphs without a picture, such as spaces, have already moved the pen and received
            // their underline.
            if (part.w <= 0) continue;
            if (sharp) {
                // Rounds in pixels and converts back, because Quad applies `place` again: at 2
                // pixels per unit from an origin of 0, 10.3 becomes 20.6, then 21, then 10.5. The
                // pen itself isn't rounded, so the spacing doesn't drift.
                Vec2 pixel = place * at;
                at = place.ToUnits({std::round(pixel.x), std::round(pixel.y)});
            }
            constexpr float size = Fonts::AtlasSize;
            // The atlas measures pictures in pixels, so they are divided into units here.
            float l0 = at.x + left / pixelsPerUnit, r0 = l0 + part.w / pixelsPerUnit, t0 = at.y + above / pixelsPerUnit,
                  b0 = t0 - part.h / pixelsPerUnit;
            float u0 = part.x / size, u1 = (part.x + part.w) / size, v0 = part.y / size, v1 = (part.y + part.h) / size;
            Quad(nullptr, {{{l0, t0}, {u0, v0}, up}, {{r0, t0}, {u1, v0}, up}, {{r0, b0}, {u1, v1}, down},
                              {{l0, b0}, {u0, v1}, down}});
        }
    }
}
}
