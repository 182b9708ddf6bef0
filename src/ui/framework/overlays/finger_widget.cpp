/*
 * Points a finger at a target in one of two ways. Without `dragMode`, Start places the widget and
 * each Update moves only the finger inside it towards the target. With it, each Update puts the
 * whole widget on the target while a routine animates the finger relative to that place. In both,
 * a target under a UIRoot is used in UI space, and any other is projected from the town onto the
 * screen.
 */
#include "ui/framework/overlays/finger_widget.h"
#include "engine/object/activity.h"
#include "engine/object/component_type.h"
#include "engine/object/template.h"
#include "engine/ui/controls.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_manager.h"
#include "world/objects/physical_object.h"

COMPONENT(FingerWidget, Component,
    (selfTarget, dragMode, height, side, StartDist, DestDist, MoveDelta, PressSec, DelaySec, LoopCount))

void FingerWidget::Awake() {
    Component::Awake();
    if (!selfTarget) selfTarget = object;
}

void FingerWidget::Start() {
    Component::Start();
    if (!dragMode) UpdatePosition();
}

void FingerWidget::Update() {
    Component::Update();
    if (dragMode) StartUnlessRunning(demonstration, PlayDragAnim()); // also restarts it when a hidden target returns
    if (!target) return;
    if (dragMode)
        UpdatePosition();
    else
        moveToTarget();
}

void FingerWidget::press() {
    pressed->SetActive(true);
    normal->SetActive(false);
}

void FingerWidget::release() {
    pressed->SetActive(false);
    normal->SetActive(true);
    dragging->SetActive(false);
}

bool FingerWidget::AimsAtWidget() const { return bool(target->GetInParents<UIRoot>()); }

Vec3 FingerWidget::TargetPointInTown() const {
    auto thing = target->Get<PhysicalObject>();
    return thing ? thing->GetTargetLookAtPosition() : target->WorldPosition();
}

static Vec3 PointOverTown(Vec3 worldPlace) {
    Vec2 point = GUIUtil::TownWorldToUIScreenPoint(worldPlace);
    return {point.x, point.y, 0};
}

void FingerWidget::UpdatePosition() {
    if (target && target->Get<PhysicalObject>() && !target->Active()) {
        // After deactivating its own object, the finger gets no Update that could notice the
        // target's return, so a one-time subscription shows it again.
        if (selfTarget == object) ActivityOf(target).OnlyTrue().First().Subscribe(this, [this](bool) { Show(); });
        return Hide();
    }
    Show();
    if (!target) return;
    if (AimsAtWidget())
        object->SetWorldPosition(target->WorldPosition());
    else
        object->position = PointOverTown(TargetPointInTown() + Vec3{side, height, 0});
}

void FingerWidget::moveToTarget() {
    constexpr float SpeedToWidget = 360, ReachOfWidget = 36, SpeedToTown = 600, ReachOfTown = 1;
    if (!target) return;
    bool toWidget = AimsAtWidget();
    // The goal is relative to the widget, like the finger's position. For a town point at x = 300
    // and a widget at x = 100, it is 200.
    Vec3 goal =
        toWidget ? drawn->ToLocal(target->WorldPosition()) : PointOverTown(TargetPointInTown()) - object->position;
    // Signals the arrival to whoever has set `oldTarget`. This is tested before the move, so a
    // finger that comes within reach in this call is reported in the next one.
    if (Length(goal - finger->position) < (toWidget ? ReachOfWidget : ReachOfTown)) oldTarget = nullptr;
    finger->position = MoveTowards(finger->position, goal, (toWidget ? SpeedToWidget : SpeedToTown) * Time::delta);
}

Routine FingerWidget::MoveFinger(Vec3 to) {
    // The exact comparison can end the loop because MoveTowards stops at `to` instead of passing
    // it. With a `MoveDelta` of 0 the finger would never arrive.
    while (finger->position != to) {
        finger->position = MoveTowards(finger->position, to, MoveDelta * Time::delta);
        YIELD();
    }
}

Routine FingerWidget::PlayDragAnim() {
    drawn->SetActive(false);
    YIELD(WaitForSeconds(DelaySec));
    drawn->SetActive(true);
    for (int cycle = 0; cycle < LoopCount; ++cycle) {
        release();
        finger->position = StartDist;
        startMark->position = StartDist;
        // The origin is the target's place. With the defaults, the finger comes from (50, 50),
        // presses at (0, 0) for a second, then drags to (100, 0) in 100 / 150 = 0.67 seconds.
        YIELD(MoveFinger({}));
        press();
        YIELD(WaitForSeconds(PressSec));
        drag();
        YIELD(MoveFinger(DestDist));
    }
    WidgetManager::Instance().Hide(Id);
}

template<class... Kinds> static void DisableComponents(Ptr<SceneObject> object) {
    auto switchOff = [](auto all) {
        for (auto& component : all) component->SetEnabled(false);
    };
    (switchOff(object->GetAll<Kinds>()), ...);
}

Ptr<SceneObject> FingerWidget::SetDragIcon(Ptr<SceneObject> item) {
    auto copy = Clone(item, finger);
    copy->position = {};
    copy->SetSiblingIndex(0); // behind the images of the finger
    copy->Send("SwitchToDragView");
    DisableComponents<TButtonEnabler, TouchBox, PushButton, TouchEvents>(copy);
    return copy;
}
