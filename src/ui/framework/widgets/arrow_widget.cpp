/*
 * Points the player to a target and keeps the arrow bouncing there. OnArrowFinished turns the
 * tween round after each run, so the bounce drives itself, and PlayTouch adds two ripples after a
 * forward run.
 */
#include "ui/framework/widgets/arrow_widget.h"
#include "engine/object/component_type.h"
#include "ui/framework/components/t_follow_object.h"
#include "ui/framework/components/t_follow_transform.h"

COMPONENT(ArrowWidget, PopupBaseType0, (), (OnArrowFinished))

void ArrowWidget::SetTarget(Ptr<SceneObject> target) {
    if (auto follower = Get<TFollowObject>())
        follower->target = target;
    else if (auto onWidget = Get<TFollowTransform>())
        onWidget->target = target;
}

void ArrowWidget::SetTarget(Ptr<SceneObject> target, float offsetY) {
    SetTarget(target);
    SetOffsetY(offsetY);
}

void ArrowWidget::SetOffsetY(float offsetY) {
    // An arrow that follows by TFollowTransform has no height to set, so the offset has no effect
    // there.
    if (auto follower = Get<TFollowObject>()) follower->height = offsetY;
}

void ArrowWidget::OnUpdateView() {
    PopupBaseType0::OnUpdateView();
    touch->SetActive(false);
    touch2->SetActive(false);
    HideAfter(timer);
}

void ArrowWidget::OnBeginExpand() {
    PopupBaseType0::OnBeginExpand();
    RotateTo(0);
    if (auto follower = Get<TFollowObject>()) follower->isPositionFixed = true;
}

// Back and forth for ever. Where it touches its target, that ripples.
void ArrowWidget::OnArrowFinished() {
    // The direction must be read before Toggle reverses it. Otherwise, the ripples would come when
    // the arrow is farthest from its target.
    if (arrow->IsForward()) StartRoutine(PlayTouch());
    arrow->Toggle();
}

static void Ripple(Ptr<SceneObject> touch) {
    touch->SetActive(true);
    for (auto& tween : touch->GetAll<TweenPlayer>()) {
        tween->ResetToBeginning();
        tween->PlayForward();
    }
}

Routine ArrowWidget::PlayTouch() {
    // The second ripple starts 0.3 + 0.13 = 0.43 seconds after the arrow arrives.
    YIELD(WaitForSeconds(0.3f));
    Ripple(touch);
    YIELD(WaitForSeconds(0.13f));
    Ripple(touch2);
}
