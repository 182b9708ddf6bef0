/*
 * Lets the player drag a copy of an object. The source and the copy carry the same component, and
 * `dragged_` tells them apart. On the source, OnDragStart or Update may call StartDragging, which
 * clones the object and hands the touch over to the clone. From then on OnDrag moves the copy,
 * until OnDragEnd or Cancel clears `dragged_` and destroys it.
 */
#include "engine/ui/drag_item.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"

COMPONENT(DragRoot, Component)
COMPONENT(DragItem, Component, (begins, holdTime, outlivesScreen), (OnDragStart, OnDrag, OnDragEnd))

static constexpr int AboveAllScreens = 10000;

static void MakeUntouchable(Ptr<SceneObject> o) {
    if (auto box = o->Get<TouchBox>()) box->SetEnabled(false);
    for (auto& child : o->Children()) MakeUntouchable(child);
}

// Undoes the scrolling that the finger caused before it began to drag the item.
static void SpringBack(Ptr<ScrollView> list, Vec3 place) {
    constexpr float strength = 8;
    list->Press(false);
    list->SetMomentum({});
    PanelSpring::Begin(list->object, place, strength);
}

void DragItem::Awake() { object->GetOrAdd<TouchBox>(); }

void DragItem::StartDragging() {
    auto touch = UITouches->FindTouchOn(object);
    auto root = object->GetInParents<UIRoot>();
    if (!touch || !root || IsDragged() || !CanStartDrag()) return;
    auto place = root->object->GetInChildren<DragRoot>();
    auto copy = Clone(object, place ? place->object : root->object);
    if (!place) copy->GetOrAdd<LayerPanel>()->depth = AboveAllScreens;
    copy->SetWorldPosition(object->WorldPosition());
    MakeUntouchable(copy); // so that the finger hits what is behind the copy
    if (auto list = std::exchange(touch->scrolls, nullptr)) SpringBack(list, touch->scrollsFrom);
    object->Send("OnPress", false); // the finger now holds the copy instead
    touch->clicks = UITouch::Never;
    // IsInterrupted looks for a touch on the copy, so the touch has to change over before the
    // copy's next Update.
    touch->pressed = copy;
    touch->dragging = true;
    auto item = copy->Get<DragItem>();
    // A drag can start from a disabled component, but the copy needs its Update to notice an
    // interruption.
    item->SetEnabled(true);
    item->dragged_ = true;
    item->home_ = object->Parent();
    item->OnClone(object);
    item->OnBegin();
}

void DragItem::OnDragStart() {
    if (!Enabled() || IsDragged() || begins == Begins::AfterHold) return;
    Vec2 way = UITouches->current->TotalDelta();
    bool sideways = std::abs(way.x) > std::abs(way.y);
    // A movement of (30, -10) is sideways, so it starts a drag for Sideways but not for UpOrDown.
    // Equal parts, such as (10, 10), count as up or down.
    if (begins == Begins::AtOnce || sideways == (begins == Begins::Sideways)) StartDragging();
}

bool DragItem::IsInterrupted() const {
    bool screenClosed = !home_ || !home_->Active();
    return !UITouches->FindTouchOn(object) || (screenClosed && !outlivesScreen);
}

void DragItem::Cancel() {
    // The flag is cleared first, so a further call, such as the one from OnDisable, does nothing.
    // On a source it is not set, so the source is never destroyed here.
    if (!std::exchange(dragged_, false)) return;
    Guard("cancelled drag", [&] { OnCancel(); });
    Destroy(object);
}

void DragItem::OnApplicationFocus(bool gained) {
    if (!gained) Cancel();
}

void DragItem::Update() {
    if (IsDragged() && IsInterrupted()) return Cancel();
    if (begins != Begins::AfterHold || IsDragged() || !UITouches) return;
    auto touch = UITouches->FindTouchOn(object);
    if (touch && !touch->dragging && Time::unscaled - touch->pressedAt > holdTime) StartDragging();
}

void DragItem::OnDrag(Vec2 pixels) {
    if (!IsDragged()) return;
    // The finger moves in pixels, the copy in units: 30 pixels at 1.5 pixels per unit are 20
    // units.
    Vec2 delta = pixels / object->GetInParents<UIRoot>()->PixelsPerUnit();
    object->position += Vec3{delta.x, delta.y, 0};
    OnMove(delta);
}

void DragItem::OnDragEnd() {
    if (!IsDragged()) return;
    if (IsInterrupted()) return Cancel();
    // Must come before Destroy: otherwise disabling the copy would call OnCancel after OnRelease.
    dragged_ = false;
    auto surface = UITouches->current->under;
    Guard("drop", [&] { OnRelease(surface); });
    Destroy(object);
}
