/*
 * Slides a panel in with the new rank, keeps it for a second, and slides it back out. Show resets
 * an earlier run before OnShow starts the tweens, and the end of the first slide starts the timer
 * for hiding.
 */
#include "features/fishing/pond_contest/pond_fishing_rank_toast_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/ui/element.h"

COMPONENT(PondFishingRankToastWidget, WidgetBase)

void PondFishingRankToastWidget::Show() {
    HideAfter(0); // otherwise, the timer of the previous rank could hide the new one
    // A toast still on screen is hidden without its slide, so that the next line starts from a
    // hidden one.
    if (object->Active()) ForceHide(/*active=*/true);
    WidgetBase::Show();
}

void PondFishingRankToastWidget::OnUpdateView() {
    WidgetBase::OnUpdateView();
    up->SetActive(rankUp);
    deco->SetActive(rankUp);
    down->SetActive(!rankUp);
    auto label = (rankUp ? up : down)->Find("Rank");
    label->Get<TextLabel>()->text = StringUtil::GetUIString("PondFishing_Rank", std::to_string(rank));
}

void PondFishingRankToastWidget::OnShow() {
    constexpr float stay = 1, pause = 0.2f, growTime = 0.2f;
    constexpr Vec3 big{1.3f, 1.3f, 1.3f}, plain{1, 1, 1};
    WidgetBase::OnShow();
    auto label = (rankUp ? up : down)->Find("Rank");
    // Running tweens would overwrite the start position and scale set below.
    Tween::CancelAll(viewTransform);
    Tween::CancelAll(label);
    viewTransform->position.y = OffsetY;
    label->scale = plain;
    Tween::MoveY(viewTransform, -OffsetY, TweenMoveTime, TweenType::easeOutCubic, [=, SELF] { HideAfter(stay); });
    auto shrink = [=] { Tween::Scale(label, plain, growTime, TweenType::easeInCubic); };
    // The label grows from 0.2 to 0.4 seconds and shrinks until 0.6, while the slide ends at 0.3.
    Tween::Scale(label, big, growTime, TweenType::easeOutCubic, shrink).Delay(pause);
}

// Returns false because the object must stay until the slide ends and calls ForceHide.
bool PondFishingRankToastWidget::OnHide() {
    WidgetBase::OnHide();
    Tween::CancelAll(viewTransform);
    Tween::MoveY(viewTransform, OffsetY, TweenMoveTime, TweenType::easeInCubic, [SELF] { ForceHide(); });
    return false;
}
