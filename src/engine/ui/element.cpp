/*
 * Computes the boxes, sizes and opacity of widgets and draws sprites and textures. Box is the base
 * of the geometry: WorldCorners and WidgetBounds transform it with the object's matrix. On a walk
 * through the tree, AddToWalk passes the accumulated alpha on to the children and lists the
 * visible widgets in their layer. FinalAlpha gets the alpha for a single widget by climbing
 * through its parents instead.
 */
#include "engine/ui/element.h"
#include "engine/object/component_type.h"
#include "engine/render/flat/icons.h"
#include "engine/render/library.h"
#include "engine/ui/layer_panel.h"
#include <cmath>

COMPONENT(UIPart, Component)
COMPONENT(Element, UIPart, (size, color, gray, depth, pivot, material))
COMPONENT(SpriteView, Element, (spriteName, kind, fillDirection, fillAmount, fillInverted, flip))
COMPONENT(TextureView, Element, (texture, picture))

void ReadField(SpriteName& v, std::string_view s, Loader&) {
    if (!gfx::Sprites->Has(s)) Loader::ThrowExpected(s, "sprite");
    v = std::string(s);
}

gfx::Rect Element::Box() const {
    // Size() rather than `size`, because derived widgets can compute their size. A pivot offset of
    // 0.5 on both axes and a size of 100 x 40 give the box {-50, -20, 100, 40}.
    Vec3 at = PivotOffset(pivot), s = Size();
    return {-at.x * s.x, -at.y * s.y, s.x, s.y};
}

std::array<Vec3, 4> Element::WorldCorners() const {
    gfx::Rect b = Box();
    auto& m = object->WorldMatrix();
    return {m * Vec3{b.x, b.y, 0}, m * Vec3{b.x, b.y + b.h, 0}, m * Vec3{b.x + b.w, b.y + b.h, 0},
        m * Vec3{b.x + b.w, b.y, 0}};
}

void Element::ScaleToWidth(float width) {
    // The height needs the old width, so it is set first: 100 x 33 scaled to a width of 50 becomes
    // 50 x 17. A widget without a width keeps its height.
    if (size.x) size.y = std::round(size.y * width / size.x);
    size.x = width;
}

float Element::FinalAlpha() const {
    float alpha = 1;
    for (auto o = object; o; o = o->Parent()) {
        if (auto widget = o->Get<Element>()) alpha *= widget->color.a;
        // A disabled panel hides everything below it, while a disabled widget still fades its
        // children with its colour.
        if (auto panel = o->Get<LayerPanel>()) alpha *= panel->Enabled() ? panel->alpha : 0;
    }
    return alpha;
}

void Element::AddToWalk(UIWalk& walk, UIWalk::Spot& spot) const {
    // Comes before the check of Enabled, so that a disabled widget fades its children just as in
    // FinalAlpha.
    spot.alpha *= color.a;
    if (Enabled() && spot.alpha > 0) walk.layers[spot.layer].widgets.push_back({this, spot.place, spot.alpha, depth});
}

const gfx::Sprite& SpriteView::Data() const { return gfx::Sprites->Get(spriteName); }

void SpriteView::ResizeToImage() {
    if (spriteName.empty()) return;
    Vec2 own = Data().Size();
    size = {own.x, own.y, 0};
}

void SpriteView::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    if (spriteName.empty()) return;
    canvas.Draw(Data(), box, tint, {kind, fillDirection, fillAmount, fillInverted, flip});
    // The name is drawn on top of whatever Get returned for the missing sprite, and fades with the
    // widget's tint.
    if (gfx::Sprites->Has(spriteName)) return;
    gfx::Ink ink; // draws the name of the missing sprite
    ink.top = ink.bottom = {0, 0, 0, tint.a};
    canvas.Text(gfx::Layout(spriteName, {}, {box.w, box.h}, true), box, {0.5f, 0.5f}, ink);
}

void TextureView::ResizeToImage() {
    if (texture) size = {float(texture->width), float(texture->height), 0};
}

// `texture` goes before `picture`, and a sprite goes before an icon of the same name. `uv` has no
// effect on a sprite.
void TextureView::Draw(gfx::Canvas& canvas, gfx::Rect box, Color tint) const {
    if (texture)
        canvas.Draw(*texture, box, uv, tint);
    else if (auto* sprite = gfx::Sprites->Find(picture))
        canvas.Draw(*sprite, box, tint);
    else if (!picture.empty())
        canvas.Draw(*gfx::IconFor(picture), box, uv, tint);
}

Bounds WidgetBounds(Ptr<SceneObject> space, Ptr<SceneObject> content, bool alsoInactive) {
    Bounds all;
    Matrix toSpace = Inverse(space->WorldMatrix());
    auto include = [&](const SceneObject& o, gfx::Rect r) {
        Matrix m = toSpace * o.WorldMatrix();
        // All four corners are needed: after a rotation, any of them can be the outermost.
        for (Vec3 corner : {Vec3{r.x, r.y, 0}, {r.x + r.w, r.y, 0}, {r.x, r.y + r.h, 0}, {r.x + r.w, r.y + r.h, 0}})
            all.Include(m * corner);
    };
    auto visit = [&](auto& self, const SceneObject& o) -> void {
        // This also applies to `content` itself: if it is inactive, the result stays empty unless
        // `alsoInactive` is set.
        if (!alsoInactive && !o.ActiveSelf()) return;
        // `content` is exempt, so that the contents of a clipping panel can be measured by passing
        // the panel itself.
        if (auto panel = o.Get<LayerPanel>(); panel && panel->clips && &o != content.get())
            return include(o, panel->Region());
        if (auto widget = o.Get<Element>(); widget && widget->Enabled()) include(o, widget->Box());
        for (auto& child : o.Children()) self(self, *child);
    };
    visit(visit, *content);
    return all;
}
