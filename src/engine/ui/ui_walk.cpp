/*
 * Flattens the object trees of all UI roots into layers of widgets and touch boxes, with the
 * topmost last. The constructor visits each root depth first; an object's parts add to the walk
 * and may change its spot, whose layer and alpha then pass to the children. Hit tests read the
 * sorted result backwards.
 */
#include "engine/ui/ui_walk.h"
#include "engine/render/screen.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include <ranges>

UIWalk::UIWalk() {
    for (auto* root : UIRoot::All()) {
        centre_ = root->object->WorldPosition();
        pixelsPerUnit_ = root->PixelsPerUnit();
        layers.push_back({root->order, 0, pixelsPerUnit_, root->takesTouches, {}, {}, {}});
        Visit(*root->object, layers.size() - 1, 1);
    }
    auto less = [](auto& a, auto& b) { return std::pair(a.root, a.depth) < std::pair(b.root, b.depth); };
    // Sorting waits until the walk is over, because spots refer to layers and boxes by index. It
    // is stable: at equal depth, what was visited later lies on top.
    std::ranges::stable_sort(layers, less);
    for (auto& l : layers) {
        std::ranges::stable_sort(l.widgets, {}, [](auto& w) { return w.depth; });
        std::ranges::stable_sort(l.boxes, {}, [](auto& b) { return b.depth; });
    }
}

void UIWalk::Visit(const SceneObject& o, size_t layer, float alpha) {
    auto& m = o.WorldMatrix();
    Vec3 x = m.x * pixelsPerUnit_, y = m.y * pixelsPerUnit_, at = (m.origin - centre_) * pixelsPerUnit_;
    // World y points up, but places count down from the upper edge: on a screen 600 pixels high,
    // an object 10 above the centre gets y = 290.
    Spot spot{
        o, {x.x, -x.y, y.x, -y.y, float(Screen->width) / 2 + at.x, float(Screen->height) / 2 - at.y}, layer, alpha};
    const UIPart* parts[8];
    size_t count = 0;
    for (auto& c : o.Components())
        if (auto* part = dynamic_cast<const UIPart*>(c.get()); part && count < std::size(parts)) {
            parts[count++] = part;
            if (part->OpensLayer()) std::swap(parts[0], parts[count - 1]);
        }
    for (size_t i = 0; i < count && !spot.hidden; ++i) parts[i]->AddToWalk(*this, spot);
    if (spot.hidden) return;
    size_t first = layers[spot.layer].widgets.size();
    for (auto& child : o.Children())
        if (child->ActiveSelf() && (!spot.sight || spot.sight->Has(child->position.x, child->position.y)))
            Visit(*child, spot.layer, spot.alpha);
    // Looked up only after the children's visits, which may add layers and so move the vector's
    // elements.
    auto& here = layers[spot.layer];
    if (spot.box < 0 || first == here.widgets.size()) return;
    // With child widgets at depths 5 and 3, the box gets 3. Widgets in layers that the children
    // opened don't count.
    here.boxes[size_t(spot.box)].depth =
        std::ranges::min(here.widgets | std::views::drop(first) | std::views::transform(&Widget::depth));
}

const UIWalk::Box* UIWalk::TopmostBoxAt(Vec2 pixel, bool seesThroughClearBackdrops) const {
    for (auto& layer : layers | std::views::reverse) {
        if (!layer.touchable || !layer.options.clip.Has(pixel.x, pixel.y)) continue;
        for (auto& box : layer.boxes | std::views::reverse) {
            if (box.place.IsEdgeOn()) continue;
            if (seesThroughClearBackdrops && box.box->backdrop == TouchBox::Backdrop::Clear) continue;
            Vec2 own = box.place.ToUnits(pixel);
            if (box.box->Box().Has(own.x, own.y) && box.box->Receiver()) return &box;
        }
    }
    return nullptr;
}
