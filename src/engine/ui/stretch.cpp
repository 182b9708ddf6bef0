/*
 * Sizes and places a widget so that it covers a target or the screen. Fit converts the area into
 * the parent's space, widens it by the margins, and then sets size and position.
 */
#include "engine/ui/stretch.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_root.h"

COMPONENT(Stretch, Component, (target, left, bottom, right, top, aspect))

static Bounds ScreenBounds(Ptr<SceneObject> space) {
    Bounds all;
    auto root = space->GetInParents<UIRoot>();
    if (!root) return all;
    Vec3 half{float(root->WidthInUnits()) / 2, float(root->HeightInUnits()) / 2, 0},
        middle = root->object->WorldPosition();
    all.Include(space->ToLocal(middle - half));
    all.Include(space->ToLocal(middle + half));
    return all;
}

void Stretch::Fit() {
    auto space = object->Parent();
    auto widget = Get<Element>();
    if (!space || !widget) return;
    auto other = target ? target->Get<Element>() : nullptr;
    Bounds around;
    if (other)
        for (Vec3 corner : other->WorldCorners()) around.Include(space->ToLocal(corner));
    else
        around = target ? WidgetBounds(space, target) : ScreenBounds(space);
    // Without a UIRoot or anything to surround, the widget keeps its size and place.
    if (around.Empty()) return;
    Vec3 min = around.min - Vec3{left, bottom, 0}, max = around.max + Vec3{right, top, 0};
    Vec3 at = PivotOffset(widget->pivot), size = max - min;
    widget->size = {size.x, size.y, 0};
    // Only enlarges: 300 x 100 with aspect 2 becomes 300 x 150. The position below uses the size
    // before this, so the extra 50 spread around the pivot, evenly if it is centred.
    if (aspect > 0) widget->size = {std::max(size.x, size.y * aspect), std::max(size.y, size.x / aspect), 0};
    object->position = {min.x + at.x * size.x, min.y + at.y * size.y, object->position.z};
}
