/*
 * Determines the touchable area of an object and who receives its touches. AddToWalk enters the
 * enabled box in a layer of the walk, and whoever searches the walk then asks Receiver for the
 * object.
 */
#include "engine/ui/touch_box.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"

COMPONENT(TouchBox, UIPart, (size, offset, keepsDrags, backdrop, partOf))

gfx::Rect TouchBox::Box() const {
    gfx::Rect box{-size.x / 2, -size.y / 2, size.x, size.y};
    // One positive side is enough to use the box's own size.
    if (size.x <= 0 && size.y <= 0) {
        if (auto widget = Get<Element>())
            box = widget->Box();
        else if (auto panel = Get<LayerPanel>(); panel && panel->clips)
            box = panel->Region();
        else if (auto all = WidgetBounds(object); !all.Empty())
            box = {all.min.x, all.min.y, all.Size().x, all.Size().y};
    }
    return {box.x + offset.x, box.y + offset.y, box.w, box.h};
}

Ptr<SceneObject> TouchBox::Receiver() const {
    if (!partOf) return object;
    auto whole = partOf->Get<TouchBox>();
    return whole && whole->On() ? partOf : nullptr;
}

void TouchBox::AddToWalk(UIWalk& walk, UIWalk::Spot& spot) const {
    if (!Enabled()) return;
    auto widget = Get<Element>();
    auto& boxes = walk.layers[spot.layer].boxes;
    // Taken before the box is added, so it is the index of the new entry. Only objects without a
    // widget record it.
    if (!widget) spot.box = int(boxes.size());
    boxes.push_back({this, spot.place, widget ? widget->depth : 0});
}
