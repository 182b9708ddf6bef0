/*
 * Lays out a text, draws it and converts between character indices and places. Size, places and
 * drawing share the layout that CurrentLayout keeps until the text, style or box differs.
 * CharacterAt is the inverse of CharacterPlace and works by trying each index. Places are the top
 * left corners of characters, with y pointing up.
 */
#include "engine/object/component_type.h"
#include "engine/render/flat/even_lines.h"
#include "engine/ui/element.h"
#include <cmath>

COMPONENT(TextLabel, Element,
    (text, plain, fontSize, bold, italic, align, fit, spacing, maxLines, effect, effectColor, effectDistance, gradient,
        gradientTop, gradientBottom))

const gfx::Layout& TextLabel::CurrentLayout() const {
    gfx::TextStyle style{fontSize, bold, italic, plain, spacing, maxLines};
    // A 0 means that this side doesn't confine the text: both sides for Fit::Free, only the height
    // for Fit::Height.
    Vec2 box{fit == Fit::Free ? 0 : size.x, fit == Fit::Shrink || fit == Fit::Clip ? size.y : 0};
    bool shrinks = fit == Fit::Shrink;
    auto& k = kept_;
    // The reference returned below leads to kept_, so its content is replaced when a later call
    // finds a difference.
    if (k.layout.lines.empty() || k.text != text || k.style != style || k.box != box || k.shrinks != shrinks) {
        k = {text, style, box, shrinks, gfx::Layout(text, style, box, shrinks)};
        if (Alignment().x == 0.5f && box.x > 0)
            BreakEvenly(k.layout, box.x);
        else if (!plain) // not in text fields, where words would jump while the player is typing
            KeepLastWordWhole(k.layout);
    }
    return k.layout;
}

Vec3 TextLabel::TextSize() const {
    if (text.empty()) return {};
    auto& layout = CurrentLayout();
    return {layout.width, layout.height, 0};
}

// With Fit::Height, a size of 200 by 50 and a text 80 high, the result is 200 by 80.
Vec3 TextLabel::Size() const {
    if (fit == Fit::Free) return TextSize();
    if (fit == Fit::Height) return {size.x, TextSize().y, 0};
    return size;
}

Vec2 TextLabel::Alignment() const {
    Vec3 at = PivotOffset(pivot);
    // Replaces only the horizontal part; the vertical one still follows the pivot.
    if (align != Align::Pivot) at.x = align == Align::Left ? 0 : align == Align::Right ? 1 : 0.5f;
    return {at.x, at.y};
}

Vec2 TextLabel::CharacterPlace(size_t i) const {
    gfx::Rect box = Box();
    Vec2 at = Alignment();
    if (text.empty()) {
        // An empty text has no line to measure, so a space supplies the height that the cursor
        // needs.
        float line = gfx::Layout(" ", {fontSize, bold, italic, plain, spacing, 0}, {}, false).LineHeight();
        return {box.x + box.w * at.x, box.y + line + (box.h - line) * at.y};
    }
    auto& layout = CurrentLayout();
    float y = box.y + layout.height + (box.h - layout.height) * at.y;
    // Finds the last line that begins at or before i, so an index at a line break belongs to the
    // start of the lower line.
    size_t line = 0;
    while (line + 1 < layout.lines.size() && layout.lines[line + 1].first <= i) ++line;
    auto& l = layout.lines[line];
    float x = box.x + (box.w - l.width) * at.x;
    // An index past the end gives the end of the last line.
    for (size_t k = l.first; k < std::min(i, layout.glyphs.size()); ++k) x += layout.glyphs[k].advance;
    return {x, y - float(line) * layout.LineHeight()};
}

size_t TextLabel::CharacterAt(Vec2 place) const {
    if (text.empty()) return 0;
    auto& layout = CurrentLayout();
    size_t nearest = 0;
    float best = 1e9f;
    for (size_t i = 0; i <= layout.glyphs.size(); ++i) {
        Vec2 at = CharacterPlace(i);
        // The vertical distance matters most, so that the right line is chosen.
        float away = std::abs(at.x - place.x) + 1000 * std::abs(std::floor((at.y - place.y) / layout.LineHeight()));
        if (away < best) {
            best = away;
            nearest = i;
        }
    }
    return nearest;
}

void TextLabel::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    if (text.empty()) return;
    gfx::Ink ink{tint, tint, effect, effectColor, effectDistance};
    if (gradient) {
        ink.top = tint * gradientTop;
        ink.bottom = tint * gradientBottom;
    }
    ink.characters = visibleCharacters;
    canvas.Text(CurrentLayout(), box, Alignment(), ink);
}
