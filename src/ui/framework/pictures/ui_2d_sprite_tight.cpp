/*
 * Fits the sprite's own triangles into the element's box and sends them to the canvas one by one.
 * Scale gives the factor for each axis, with the flip as its sign, and Draw applies it around the
 * middle of the box.
 */
#include "ui/framework/pictures/ui_2d_sprite_tight.h"
#include "engine/app/log.h"
#include "engine/object/component_type.h"

COMPONENT(UI2DSpriteTight, Element, (flip, fixedAspect, gradient, gradientTop, gradientBottom))

void UI2DSpriteTight::Awake() {
    Element::Awake();
    if (sprite && !sprite->isPackedTightly)
        Log::Warning(std::string(TypeName()) + " should generally only be used on tightly packed sprites!");
}

Vec2 UI2DSpriteTight::FlipScalar() const {
    using enum gfx::Flip;
    return {flip == Horizontally || flip == Both ? -1.f : 1.f, flip == Vertically || flip == Both ? -1.f : 1.f};
}

Vec2 UI2DSpriteTight::Scale(gfx::Rect box) const {
    // Needs a sprite, which Draw checks first. Example: 200 pixels at 100 per unit are 2 units; in
    // a box 300 wide the scale is 300 / 200 * 100 = 150, and 2 * 150 fills the 300.
    Vec2 scale = Vec2{box.w / sprite->rectSize.x, box.h / sprite->rectSize.y} * sprite->pixelsPerUnit;
    if (fixedAspect) scale.x = scale.y = std::min(scale.x, scale.y);
    return {scale.x * FlipScalar().x, scale.y * FlipScalar().y};
}

void UI2DSpriteTight::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    if (!sprite) return;
    Vec2 scale = Scale(box);
    Vec2 middle{box.x + box.w / 2, box.y + box.h / 2};
    auto corner = [&](size_t index) {
        size_t vertex = sprite->triangles[index];
        Vec2 at{sprite->vertices.at(vertex).x * scale.x, sprite->vertices.at(vertex).y * scale.y};
        // With the pivot in the middle, at.y / box.h runs from -0.5 to 0.5, so the blend runs from
        // 0 to 1. The flip is already in `at`, so the gradient doesn't turn over with the image.
        Color shade = gradient ? Lerp(gradientBottom, gradientTop, at.y / box.h + 0.5f) : Color();
        return gfx::Canvas::Corner{middle + at, sprite->uvs.at(vertex), tint * shade};
    };
    // Quad takes four corners, so the first one is passed twice and the quad collapses to the
    // triangle. One or two leftover indices are ignored.
    for (size_t first = 0; first + 2 < sprite->triangles.size(); first += 3)
        canvas.Quad(sprite->image.get(), {corner(first), corner(first), corner(first + 1), corner(first + 2)});
}
