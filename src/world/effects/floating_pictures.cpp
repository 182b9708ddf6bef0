#include "world/effects/floating_pictures.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/tween/tween_player.h"
#include "state/data_manager.h"
#include "ui/framework/layout/look_at_camera.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(UIPropTweenShowHide, Component, (target))
COMPONENT(UIPropSleepOnInvisible, Component)

void UIPropTweenShowHide::ResetTarget() {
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
    if (!target->ActiveSelf()) target->scale = {};
    target->SetActive(true);
    if (target->scale != full) tweenID = Tween::Scale(target, full, growTime, TweenType::easeOutExpo);
}

void UIPropTweenShowHide::ShowOnSide(bool outdoor) {
    bool isHighAbove = UIManager::Instance().State.Get() == UIState::BirdsEyeView;
    UpdateVisibility(DataManager::Instance().IsOutdoor() == outdoor && !isHighAbove);
}

void UIPropSleepOnInvisible::Start() {
    for (auto& tween : object->GetAllInChildren<TweenPlayer>()) movers.push_back(tween);
    movers.push_back(object->GetInChildren<LookAtCamera>());
}

void UIPropSleepOnInvisible::Wake(bool awake) const {
    for (auto& mover : movers)
        if (mover) mover->SetEnabled(awake);
}
