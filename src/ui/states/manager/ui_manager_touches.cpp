// The object that a touch hits becomes the target. A drag clears the target again, a long press picks the object up,
// and a tap runs its action or opens its menu.
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/ui/ui_touches.h"
#include "state/data_manager.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/overlays/long_press_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action_controller.h"
#include "ui/states/working/work_state_base.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/effects/select_vfx.h"
#include "world/effects/touchable_fx.h"

InputResult UIManager::OnTouchBegin(Ptr<SceneObject> hitObject, Ray ray, Vec3 screenPos) {
    if (!WidgetManager::Instance().IsReady() || isItemDragging || IsCinematicMode())
        return InputResult::OverrideAndReturn;
    // Set only for a touch that gets past the check above. While it's false, OnTouchMove turns
    // moves away.
    isTouchBegin = true;
    HideLongPressHint();
    // The state is asked before a target is chosen. Any answer but Fallback means that it has
    // taken the touch, so the selection stays as it is.
    if (auto answer = GetUIStateBase()->OnTouchBegin(hitObject, ray, screenPos); answer != InputResult::Fallback)
        return answer;
    if (!GameManager->IsTownActive() || GetCurrentState() == UIState::Transition) return InputResult::Fallback;
    ChooseTarget(hitObject, {screenPos.x, screenPos.y});
    // This must come after ChooseTarget, which may call DeselectObject and so reset the flag. It's
    // also true for an object that ChooseTarget turned down; HandleTap finds that out by comparing
    // the hit with the target.
    hasTouchTarget = bool(hitObject);
    return InputResult::Fallback;
}

// With no target yet, a tangible hit becomes the target, and only this case can arm the long
// press. If there is a target, another tangible object replaces it. Anything else, such as empty
// ground or the target itself, drops it, except in a tutorial. So a second touch on a selected
// object deselects it.
void UIManager::ChooseTarget(Ptr<SceneObject> hitObject, Vec2 pixel) {
    bool isTangible = hitObject && IsObjectTangible(hitObject);
    if (!currentActionTarget) {
        if (!isTangible) return;
        currentActionTarget = hitObject;
        // A long press is meant for the object that the finger hits. `hitObject` may be one behind the player's
        // character.
        auto pressed = InputManager::Instance().ThingUnder(pixel);
        bool isInLemurGame = IsInState({UIState::LemurGameReady, UIState::LemurGame}); // moving things would end it
        longTouchStart = !IsTutorialMode() && !isInLemurGame && ActionCtrl->CanHandleLongPress(pressed);
    } else if (isTangible && hitObject != currentActionTarget) {
        // DeselectObject clears currentActionTarget, so the new target has to be assigned after
        // it.
        DeselectObject();
        currentActionTarget = hitObject;
    } else if (!IsTutorialMode()) {
        DeselectObject();
    }
}

InputResult UIManager::OnTouchMove(Ray ray, Vec3 screenPos) {
    if (!WidgetManager::Instance().IsReady() || isItemDragging || !isTouchBegin || IsCinematicMode())
        return InputResult::OverrideAndReturn;
    // Past this distance, lifting the finger must not run an action any more. Later moves of the
    // same touch call CancelTap again, which finds the flags already cleared. The state still gets
    // the moves.
    if (InputManager::Instance().TouchDragDistance() > InputManager::MaxTapDistance) CancelTap();
    return GetUIStateBase()->OnTouchMove(ray, screenPos);
}

InputResult UIManager::OnTouchEnd(Ray ray, Vec3 screenPos) {
    bool isTownAsleep = GameManager->IsTownScene() && !GameManager->IsTownActive();
    if (!WidgetManager::Instance().IsReady() || isTownAsleep || GameManager->IsMapToolMode())
        return InputResult::Fallback;
    if (IsCinematicMode()) return InputResult::OverrideAndReturn;
    isTouchBegin = false;
    HideLongPressHint();
    if (isItemDragging) return InputResult::OverrideAndReturn;
    // The exchange resets the flag whatever HandleTap answers, so a touch counts as a tap at most
    // once. A tap that isn't handled goes on to the state.
    if (std::exchange(hasTouchTarget, false) && HandleTap(ray, screenPos)) return InputResult::OverrideAndReturn;
    return GetUIStateBase()->OnTouchEnd(ray, screenPos);
}

// Returns true if the tap has been handled.
bool UIManager::HandleTap(Ray ray, Vec3 screenPos) {
    auto watering = [&] {
        return isMultiTouchMode && GetCurrentState() == UIState::FarmWater ? As<WorkStateBase>(GetUIStateBase())
                                                                           : nullptr;
    };
    auto hit = InputManager::Instance().GetSelectedObject();
    // The object at the end of the touch must be the one chosen at its start. This is also where a
    // tap on a selected object ends: OnTouchBegin has just deselected it, so the target is null
    // and the selection stays cleared. During multi-touch watering, a different object is offered
    // to the work state instead.
    if (!hit || hit != currentActionTarget) {
        if (auto work = watering())
            work->TryToUpdateMultiFarmWaterSelection(hit);
        else
            ClearActionTarget();
        return false;
    }
    if (!IsObjectTangible(hit)) return false;
    bool isSelected = TryToUpdateSingleTargetSelection(ray, screenPos);
    if (auto work = watering()) { // the selection may just have started the watering
        work->TryToUpdateMultiFarmWaterSelection(hit);
        work->TryAllTargets();
    }
    return isSelected;
}

InputResult UIManager::OnZoom(float zoomRate) {
    CancelTap();
    return GetUIStateBase()->OnZoom(zoomRate);
}

InputResult UIManager::OnRotate(float deltaAngle) {
    CancelTap();
    return GetUIStateBase()->OnRotate(deltaAngle);
}

// Called when the touch turns out not to be a tap.
void UIManager::CancelTap() {
    HideLongPressHint();
    // The target is dropped only if the current touch began on an object. Otherwise it's one
    // selected earlier, and a zoom or a rotation must leave it selected.
    if (hasTouchTarget) ClearActionTarget();
}

// ---- the long press

void UIManager::UpdateLongPress() {
    using Settings = GameConfig::UISettings;
    // A long press goes through two stages. After LongPressTimeForPlaceUI, the hint appears and
    // longTouchStart hands over to longPressUI. After LongPressTimeForPlace, the hint goes and the
    // press is handled. Each stage clears the flag that led to it, so it runs once per touch, and
    // both can't run in the same call.
    double held = Time::unscaled - InputManager::Instance().TouchBeginAt();
    if (IsCinematicMode()) CancelTap(); // because the end of the touch will be ignored
    if (!currentActionTarget || IsTutorialMode()) {
        HideLongPressHint();
    } else if (longTouchStart && held > Settings::LongPressTimeForPlaceUI) {
        longTouchStart = false;
        longPressUI = true;
        auto follower = WidgetManager::Instance().Show<LongPressWidget>()->Get<TFollowObject>();
        follower->Target = InputManager::Instance().GetLongPressObject();
        follower->height = 0;
    } else if (longPressUI && held > Settings::LongPressTimeForPlace) {
        HideLongPressHint();
        // The Ref holds on to the controller during the call, in case handling the press replaces
        // ActionCtrl.
        Ref(ActionCtrl)->HandleLongPress(InputManager::Instance().GetLongPressObject());
    }
}

// Also disarms a press whose hint hasn't appeared yet. As only ChooseTarget arms it, the same
// touch can't become a long press afterwards. Hide is called only if the hint was up.
void UIManager::HideLongPressHint() {
    longTouchStart = false;
    if (std::exchange(longPressUI, false)) WidgetManager::Instance().Hide(LongPressWidget::Id);
}

// ---- the selected object

void UIManager::SelectTarget(Ptr<SceneObject> target) {
    DeselectObject();
    TryToUpdateSingleTargetSelection(target);
}

bool UIManager::TryToUpdateSingleTargetSelection(Ptr<SceneObject> target) {
    currentActionTarget = target;
    // A selection made from code has no touch behind it, so the ray and the position keep their
    // default values.
    return TryToUpdateSingleTargetSelection(Ray(), Vec3());
}

bool UIManager::TryToUpdateSingleTargetSelection(Ray ray, Vec3 screenPos) {
    if (!GameManager->IsTownActive() || !currentActionTarget) return false;
    // An object with TouchableFX answers the click by itself. It gets no action query, no menu and
    // no zoom.
    if (auto picture = currentActionTarget->Get<TouchableFX>()) {
        picture->OnClick();
        return true;
    }
    auto controller = ActionCtrl; // an action may replace ActionCtrl
    switch (controller->QueryAvailableActions(ray, screenPos, currentActionTarget)) {
    case ActionState::Unavailable: ClearActionTarget(); return false;
    case ActionState::RunAsDefault:
        SetUserInteractionZoomRate();
        // The Ref keeps the action alive while it runs, because Run may change the list that holds
        // it.
        Ref(controller->AvailableActions.front())->Run();
        return true;
    default:
        // Characters are selected without the effect, but their menu opens all the same.
        if (IsAllowSelectedFX(currentActionTarget))
            SceneHelper::SelectVFX::Play(currentActionTarget, /*multiSelect=*/false);
        SetUserInteractionZoomRate();
        controller->OnSelect(currentActionTarget);
        return true;
    }
}

void UIManager::DeselectObject() {
    if (!GameManager->IsTownScene()) return;
    if (currentActionTarget) {
        // Stop needs the object, so it comes before ClearActionTarget forgets it.
        SceneHelper::SelectVFX::Stop(currentActionTarget);
        ClearActionTarget();
    }
    // The controller and the fishing marker are reset even if nothing was selected.
    ActionCtrl->OnDeselect();
    ClearFishingTarget();
}

void UIManager::DeselectTarget(Ptr<SceneObject> target) {
    // Null stands for whatever is selected now. Any other object only loses its effect, and the
    // current selection stays.
    if (!target || target == currentActionTarget)
        DeselectObject();
    else
        SceneHelper::SelectVFX::Stop(target);
}

// Leaves isTouchBegin alone, so the rest of the touch still reaches the state as a drag.
void UIManager::ClearActionTarget() {
    currentActionTarget = nullptr;
    hasTouchTarget = longTouchStart = false;
}

void UIManager::HideActionMenu() { ActionCtrl->HideActionMenu(); }

void UIManager::SetUserInteractionZoomRate() {
    using Settings = GameConfig::CameraSettings;
    float rate = DataManager::Instance().IsOutdoor() ? Settings::ZoomOutRateForOutdoorUserInteraction
                                                     : Settings::ZoomOutRateForIndoorUserInteraction;
    auto camera = GameManager->Scene->CameraController;
    // The rate is only ever raised. With a rate of 0.5, a camera at 0.3 goes to 0.5, and one at
    // 0.7 stays where it is.
    if (camera->currentSetting.zoomRate.value < rate) camera->SetZoomRate(rate);
}

// ---- what is dragged out of a screen

static Ref<WorkStateBase> MultiTargetWork(const UIManager& ui) {
    return ui.IsMultiTargetSelectionMode() ? As<WorkStateBase>(ui.GetUIStateBase()) : nullptr;
}

void UIManager::ItemDragStart() {
    isItemDragging = true;
    // Otherwise the first move would draw a line from where the previous drag ended and offer
    // everything on the way.
    lastItemDragPos.reset();
}

// Offers the work state every object that the finger has crossed since the last frame. A fast finger may cross several
// at once.
Ptr<SceneObject> UIManager::ItemDragMove(Ptr<SceneObject> handle) {
    constexpr float Step = 8; // UI units; less than the smallest object seen from afar
    if (!isItemDragging || !handle || !GameManager->Scene->MainCamera()) return nullptr;
    Vec2 to{handle->position.x, handle->position.y};
    auto touch = UITouches->FindTouchOn(handle);
    // Used only for the first move of a drag, which has no stored position yet. The start is then
    // where the touch was before its latest movement. Without a touch, start and end are the same,
    // and one point is offered.
    Vec2 before = touch ? GUIUtil::ScreenPointToUIScreen(touch->position - touch->delta) : to;
    Vec2 from = std::exchange(lastItemDragPos, to).value_or(before);
    // Points are always less than 8 units apart: a move of 20 units gives 1 + 2 = 3 steps of about
    // 6.7. A finger at rest gives one step, at `to`. The loop starts at 1 because the previous
    // call already offered `from`.
    int steps = 1 + int(Length(to - from) / Step);
    for (int step = 1; step <= steps; ++step) OfferThingToWorkState(from + (to - from) * (float(step) / float(steps)));
    return InputManager::Instance().GetRaycastHitObject(GUIUtil::UIScreenPointToRay(to), UIStateBase::TouchDistance);
}

// Offers the work state the object at `point`, such as a plot, even if a character or a tree is in front of it.
void UIManager::OfferThingToWorkState(Vec2 point) {
    constexpr float Reach = 100; // far enough for the widest view
    // Looked up again for each point, because taking in the object at an earlier point may have
    // changed the state.
    auto work = MultiTargetWork(*this);
    if (!work) return;
    auto hit = InputManager::Instance().GetRaycastHitObject(
        GUIUtil::UIScreenPointToRay(point), Reach, [&](Ptr<SceneObject> thing) { return work->IsRightKind(thing); });
    if (!hit) return;
    // The work state hears of each object of the right kind, but only one that passes all three
    // checks below joins the selection.
    work->OnDraggedOver(hit);
    if (work->CanMultiTargetCandidate(hit) && work->MultiTargetEnoughStuff(hit) &&
        work->MultiTargetEnoughStorage(hit)) {
        DeselectObject();
        work->TryToUpdateMultiTargetSelection(hit);
    }
}

void UIManager::ItemDragRelease() {
    // Cleared before the work starts, because touches are refused and IsFreeUIState answers no
    // while the flag is set.
    isItemDragging = false;
    if (auto work = MultiTargetWork(*this)) work->TryAllTargets();
}
