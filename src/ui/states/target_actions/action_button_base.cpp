/*
 * Keeps an action button in step with its action and sorts out what a tap on it means. While the
 * button is in its menu, Update has the action refresh its state and redraws the frame, icon,
 * arrow and lock from it. SwitchToDragView ends that for the copy under the finger. A tap leads to
 * the reason for a lock, a demonstration of the drag, or an event that carries the action to
 * whoever runs it.
 */
#include "ui/states/target_actions/action_button_base.h"
#include "core/events/world_event_manager.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/rewards/floating_message.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(ActionButtonBase, Component, (), (SwitchToDragView))

void ActionButtonBase::Update() {
    Component::Update();
    // The dragged copy must skip this, since UpdateState would switch its arrow back on.
    if (!dragView) UpdateState();
}

void ActionButtonBase::SwitchToDragView() {
    dragView = true;
    frame->SetActive(false);
    arrow->SetActive(false);
}

void ActionButtonBase::SetupDrag() {
    drag->cameraMoveAtEdge = true;
    // With no action there is no draggable, so dragging is simply disabled.
    drag->SetEnabled(CanBeDragged());
}

static std::string FrameOf(ITargetAction& action) {
    // Inactive wins over the action's own background, so a locked button looks the same whatever
    // the action supplies.
    if (action.State() == ActionState::Inactive) return "ActionIcon_NBg1Off";
    if (auto own = action.GetBackground(); !own.empty()) return own;
    return action.GetDraggable() ? "ActionIcon_NBg1On" : "ActionIcon_NBg2On";
}

void ActionButtonBase::UpdateState() {
    if (!action) return;
    // Must come first: the lock, the frame and the arrow below are all read from the state that
    // this sets.
    action->UpdateState();
    icon->gray = IsLocked() ? 1 : 0;
    frame->spriteName = FrameOf(*action);
    arrow->SetActive(CanBeDragged());
    if (IsLockedFor(ActionInactiveReason::NotEnoughLevel)) lockText->text = StringUtil::GetLevel(action->LevLimit());
    ShowState();
}

void ActionButtonBase::OnTap() {
    if (!action) return;
    // Asked before the check for a busy player, so a locked button explains itself even then.
    if (IsLocked()) return ShowInactiveReason();
    if (!UIManager::Instance().IsPlayerActionable()) return;
    if (GetDraggable()) return ShowHowToDrag();
    WorldEventManager::Instance().SendEvent(E_WIDGET_EVENT::TARGET_ACTION_BUTTON_CLICKED, {action});
}

void ActionButtonBase::ShowInactiveReason() {
    // Each message blocks the next for one Lifetime: if that were 2 seconds, a tap at 10 would
    // silence further taps until 12.
    if (Time::unscaled < reasonShownUntil) return;
    reasonShownUntil = Time::unscaled + FloatingMessage::Lifetime;
    Vec2 at = GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition());
    if (std::string text = action->InactiveReasonText(); !text.empty())
        WidgetManager::Instance().AlertWithString({at.x, at.y, 0}, AlertMessageType::Info, text);
}

// Shows a finger that drags from the button to its object. Does nothing in a tutorial, which uses the same finger and
// shows the drag itself.
void ActionButtonBase::ShowHowToDrag() {
    auto thing = action->Context()->target();
    if (dragDemo || !thing || UIManager::Instance().IsTutorialMode()) return;
    Vec2 from = GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition());
    // An offset from the button, not a position: a button at (100, 50) and an object at (400, 250)
    // give (300, 200). The two need different conversions, as one lies in the UI's world and the
    // other in the town's.
    Vec2 toTarget = GUIUtil::TownWorldToUIScreenPoint(thing->WorldPosition()) - from;
    dragDemo = WidgetManager::Instance().Show(FingerWidget::Id)->Get<FingerWidget>();
    dragDemo->dragMode = true;
    dragDemo->target = object;
    dragDemo->DestDist = {toTarget.x, toTarget.y, 0};
    dragDemo->DelaySec = 0;
    dragDemo->PressSec = 0.3f;
    dragDemo->LoopCount = 2;
}

void ActionButtonBase::OnDisable() {
    Component::OnDisable();
    // The finger is hidden by an ID that the tutorial uses too, so a button that holds no
    // demonstration leaves it alone.
    if (dragDemo) WidgetManager::Instance().Hide(FingerWidget::Id);
}
