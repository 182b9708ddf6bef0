#include "ui/framework/layout/t_follow_object.h"
#include "engine/object/activity.h"
#include "engine/object/component_type.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "world/objects/physical_object.h"

COMPONENT(TFollowObject, Component, (Target, selfTarget, pos, height, side, size, isPositionFixed))

void TFollowObject::Start() {
    Component::Start();
    UpdatePosition();
}

void TFollowObject::Update() {
    Component::Update();
    UpdatePosition();
}

// If `thing` is inactive, hides the widget and returns true. An inactive widget gets no Update, so it subscribes to the
// activation of `thing` to appear again.
bool TFollowObject::HideWhileInactive(Ptr<SceneObject> thing) {
    if (thing->Active()) return false;
    if (ShownObject() == object) ActivityOf(thing).OnlyTrue().First().Subscribe(this, [this](bool) { Show(); });
    Hide();
    return true;
}

// Moves the point into the safe area. A point below the screen is moved along the line to the screen's centre.
static Vec2 IntoSafeArea(Vec2 at, Vec2 size) {
    auto safe = WidgetManager::Instance().GetSafeRect(size);
    if (safe.Has(at.x, at.y)) return at;
    if (at.y < safe.y) at.x *= safe.y / at.y;
    return {std::clamp(at.x, safe.x, safe.x + safe.w), std::clamp(at.y, safe.y, safe.y + safe.h)};
}

void TFollowObject::UpdatePosition() {
    Vec3 point = pos;
    if (pos == Vec3()) {
        if (!Target) return Show();
        auto thing = Target->Get<PhysicalObject>();
        if (thing && HideWhileInactive(Target)) return;
        point = thing ? thing->GetTargetLookAtPosition() : Target->WorldPosition();
    }
    Show();
    Vec2 at = GUIUtil::TownWorldToUIScreenPoint(point + Vec3{side, height, 0});
    if (!isPositionFixed) at = IntoSafeArea(at, size);
    object->position = {at.x, at.y, 0};
}
