/*
 * Reports a slot's drag to UIManager and, for a flick slot, also to the screen that its rule
 * names. On a release, OnEnd runs before OnDrop, so the screen first gets `onRelease` and
 * `hidePossible`, and then `drop` if the drag went far enough.
 */
#include "ui/framework/dragging/drag_drop_slots.h"
#include "engine/object/component_type.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/screen_messages.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(DragDropSlot, TDragDropItem, (thingID))

void DragDropSlot::SetThingID(int64_t id) {
    // Stores the new ID in either case; if it is the same as before, presses on the slot continue
    // undisturbed.
    if (std::exchange(thingID, id) == id) return;
    // More than one finger may be on the slot.
    while (auto finger = UITouches->FindTouchOn(object)) {
        object->Send("OnPress", false);
        finger->pressed = finger->scrolls ? finger->scrolls->object : nullptr; // the finger can still scroll the list
    }
}

void DragDropSlot::OnBegin() { UIManager::Instance().ItemDragStart(); }

void DragDropSlot::OnMove(Vec2 delta) {
    TDragDropItem::OnMove(delta);
    UIManager::Instance().ItemDragMove(object);
}

void DragDropSlot::OnEnd() {
    UIManager::Instance().ItemDragRelease();
    if (orginObject) orginObject->SetActive(true);
}

// ---- DragDropFlickSlot

bool DragDropFlickSlot::IsDraggedFarEnough() const {
    // Uses the standard height, because the game's screens don't get taller in a taller window.
    float minDistance = float(GUIUtil::STANDARD_SCREEN_HEIGHT / rule.heightDivisor);
    // The sign of the divisor gives the direction. If the standard height were 1000, a divisor of
    // 5 would need a `deltaY` above 200, and -5 one below -200.
    return minDistance < 0 ? deltaY < minDistance : deltaY > minDistance;
}

void DragDropFlickSlot::OnBegin() {
    DragDropSlot::OnBegin();
    object->SendRequired("SwitchToDragView");
    TellScreen(rule.screen, rule.onStart);
    TellScreen(rule.screen, rule.hidePossible);
}

void DragDropFlickSlot::OnMove(Vec2 delta) {
    DragDropSlot::OnMove(delta);
    // Adds signed movements, so dragging back towards the start can take the slot below the
    // distance again.
    deltaY += delta.y;
}

void DragDropFlickSlot::Update() {
    DragDropSlot::Update();
    if (!IsDragged()) return;
    if (IsDraggedFarEnough())
        TellScreen(rule.screen, rule.showPossible, thingID);
    else
        TellScreen(rule.screen, rule.hidePossible);
}

void DragDropFlickSlot::OnEnd() {
    DragDropSlot::OnEnd();
    TellScreen(rule.screen, rule.onRelease);
    TellScreen(rule.screen, rule.hidePossible);
}

void DragDropFlickSlot::OnDrop(Ptr<SceneObject>) {
    if (IsDraggedFarEnough()) TellScreen(rule.screen, rule.drop, thingID);
}
