/*
 * Copies the target's world position to the moved object in Start and in each Update, with the
 * offset converted from pixels to units. While the target is inactive, the object stays where it
 * was. GetAboveSlotLocalPosition is independent of this: it returns a position and moves nothing.
 */
#include "ui/framework/layout/t_follow_transform.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/ui_root.h"
#include "ui/framework/widget_base_ex.h"
#include "ui/framework/widget_manager.h"

COMPONENT(TFollowTransform, Component, (target, selfTarget, offset, sprite, padding))

void TFollowTransform::SetTarget(Ptr<SceneObject> newTarget, Vec2 newOffset) {
    target = newTarget;
    offset = newOffset;
}

void TFollowTransform::Start() {
    Component::Start();
    UpdatePosition();
}

void TFollowTransform::Update() {
    Component::Update();
    UpdatePosition();
}

bool TFollowTransform::IsHidden() const {
    auto popup = Get<WidgetBaseEx>();
    return popup && popup->State() == WidgetBaseEx::Shrinked;
}

void TFollowTransform::UpdatePosition() {
    if (!target) return;
    // Comes before the return below, so that an inactive target still hides the child. This object
    // stays active and can show the child again later.
    if (view) view->SetActive(target->Active() && !IsHidden());
    if (!target->Active()) return;
    Vec2 units = offset / WidgetManager::Instance().GetUIRoot()->PixelsPerUnit();
    (selfTarget ? selfTarget : object)->SetWorldPosition(target->WorldPosition() + Vec3{units.x, units.y, 0});
}

// Needs `sprite`. A sprite 40 high with a padding of 10 goes 30 above the slot.
Vec3 TFollowTransform::GetAboveSlotLocalPosition(Vec3 slot) const {
    Vec3 size = sprite->Size(), at = slot + Vec3{0, padding + size.y / 2, 0};
    auto safe = WidgetManager::Instance().GetSafeRect({size.x, size.y});
    if (safe.Has(at.x, at.y)) return at;
    float right = safe.x + safe.w, top = safe.y + safe.h, aside = size.x / 2 + padding;
    // Too high: goes to the left, or to the right if half the sprite's width would reach past the
    // left limit.
    if (at.y > top)
        at.x += at.x - size.x / 2 < safe.x ? aside : -aside;
    else
        at.x = std::clamp(at.x, safe.x, right);
    at.y = std::clamp(at.y, safe.y, top);
    return at;
}
