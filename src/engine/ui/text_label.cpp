#include "engine/object/component_type.h"
#include "engine/ui/element.h"

COMPONENT(TextLabel, Element,
    (text, fontSize, bold, italic, align, fit, spacing, maxLines, effect, effectColor, effectDistance, gradient,
        gradientTop, gradientBottom))

const gfx::Layout& TextLabel::Printed() const {
    Vec2 box{fit == Fit::Free ? 0 : size.x, fit == Fit::Shrink ? size.y : 0};
    Input now{text, {fontSize, bold, italic, spacing, maxLines}, box, fit == Fit::Shrink};
    if (now == input_ && !printed_.lines.empty()) return printed_;
    input_ = std::move(now);
    return printed_ = gfx::Layout(input_.text, input_.style, input_.box, input_.shrinks);
}

Vec3 TextLabel::PrintedSize() const {
    if (text.empty()) return {};
    auto& printed = Printed();
    return {printed.width, printed.height, 0};
}

Vec3 TextLabel::Size() const {
    if (fit == Fit::Free) return PrintedSize();
    if (fit == Fit::Height) return {size.x, PrintedSize().y, 0};
    return size;
}

void TextLabel::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    if (text.empty()) return;
    Vec3 at = PivotOffset(pivot);
    if (align != Align::Pivot) at.x = align == Align::Left ? 0 : align == Align::Right ? 1 : 0.5f;
    gfx::Ink ink{tint, tint, effect, effectColor, effectDistance};
    if (gradient) {
        ink.top = tint * gradientTop;
        ink.bottom = tint * gradientBottom;
    }
    ink.characters = visibleCharacters;
    canvas.Text(Printed(), box, {at.x, at.y}, ink);
}
