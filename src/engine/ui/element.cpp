#include "engine/ui/element.h"
#include "engine/object/component_type.h"
#include "engine/render/canvas.h"
#include "engine/render/layout.h"
#include <cmath>

COMPONENT(Element, Component, (size, color, alpha, depth))
COMPONENT(SpriteView, Element, (spriteName))
COMPONENT(TextureView, Element, (picture))
COMPONENT(TextLabel, Element, (text, fontSize, left))

void ReadField(SpriteName& v, std::string_view s, Loader&) {
    if (!gfx::Sprites->Find(s)) Loader::Bad(s, "sprite");
    v = std::string(s);
}

void SpriteView::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    if (!spriteName.empty()) canvas.Draw(gfx::Sprites->Get(spriteName), box, tint);
}

void TextureView::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    if (!picture.empty()) canvas.Draw(gfx::Sprites->Get(picture), box, tint);
}

void TextLabel::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    if (text.empty() || size.y <= 0) return;
    float zoom = box.h / (size.y * canvas.unit);
    if (zoom > 0)
        canvas.Label(text, box,
            {.size = int(std::round(float(fontSize) * canvas.unit)), .zoom = zoom, .color = tint, .left = left});
}

Vec3 TextLabel::PrintedSize() const {
    gfx::Layout layout(text, size.x, size.y, fontSize);
    return {layout.width, layout.height, 0};
}
