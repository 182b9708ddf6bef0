/*
 * Shows and hides icons by scaling them, and halts their movement while they are out of view.
 * UpdateVisibility acts on changes alone: it cancels the running tween and starts another from the
 * current scale. UpdateVisibilityByPlace reduces the place, the UI state and the camera to one
 * such request.
 */
#include "world/effects/floating_pictures.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/tween/tween_player.h"
#include "state/data_manager.h"
#include "ui/framework/layout/look_at_camera.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/camera/player_camera.h"

COMPONENT(UIPropTweenShowHide, Component, (target))
COMPONENT(UIPropSleepOnInvisible, Component)

void UIPropTweenShowHide::ResetTarget() {
    // Without a target the flag stays false, so a target set later is still reset. Once set, the
    // flag keeps a late Start from hiding an icon that is already shown.
    if (!target || std::exchange(initialized, true)) return;
    target->SetActive(false);
    target->scale = {};
}

void UIPropTweenShowHide::UpdateVisibility(bool visible) {
    constexpr Vec3 full{1, 1, 1};
    constexpr float growTime = 0.5f, shrinkTime = 0.3f;
    ResetTarget();
    if (std::exchange(isShown, visible) == visible) return;
    Tween::Cancel(std::exchange(tweenID, 0));
    if (!visible) {
        if (target->ActiveSelf())
            tweenID = Tween::Scale(
                target, {}, shrinkTime, TweenType::easeInExpo, [shown = target] { shown->SetActive(false); });
        return;
    }
    // A target that is still shrinking is active and keeps its scale, so at 0.4 it grows back from
    // 0.4 instead of jumping to zero.
    if (!target->ActiveSelf()) target->scale = {};
    target->SetActive(true);
    if (target->scale != full) tweenID = Tween::Scale(target, full, growTime, TweenType::easeOutExpo);
}

// Returns true in a close-up, where an icon would be larger than the character.
static bool IsCameraClose() {
    using enum E_CAMERA_STATE;
    auto camera = GameManager->Scene->GetPlayerCamera();
    const auto view = camera ? camera->GetCurrentState() : None;
    return view == Talk || view == Emotion || view == MyCostume || view == MannequinCostume || view == TryOn;
}

void UIPropTweenShowHide::UpdateVisibilityByPlace(bool outdoor, bool isWanted) {
    const UIState now = UIManager::Instance().State;
    bool isInTheWay = now == UIState::BirdsEyeView || now == UIState::ScreenShot || IsCameraClose();
    UpdateVisibility(isWanted && DataManager::Instance().IsOutdoor() == outdoor && !isInTheWay);
}

void UIPropSleepOnInvisible::Start() {
    for (auto& tween : object->GetAllInChildren<TweenPlayer>()) movers.push_back(tween);
    // This entry is null if the icon has no LookAtCamera, which is why SetMoversEnabled tests each
    // mover.
    movers.push_back(object->GetInChildren<LookAtCamera>());
}

void UIPropSleepOnInvisible::SetMoversEnabled(bool awake) const {
    for (auto& mover : movers)
        if (mover) mover->SetEnabled(awake);
}
