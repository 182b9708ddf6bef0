#include "ui/framework/overlays/arrow_widget.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/layout/t_follow_transform.h"

COMPONENT(ArrowWidget, PopupBaseType0, (), (onArrowFinished, onEffectEnd))

Ptr<SceneObject> ArrowWidget::Target() const {
    if (auto follower = Get<TFollowObject>()) return follower->Target;
    return Get<TFollowTransform>()->target;
}

Ptr<ArrowWidget> ArrowWidget::SetTarget(Ptr<SceneObject> target) {
    if (auto follower = Get<TFollowObject>())
        follower->Target = target;
    else if (auto onWidget = Get<TFollowTransform>())
        onWidget->target = target;
    hasTarget = bool(target);
    GoToTarget();
    return this;
}

Ptr<ArrowWidget> ArrowWidget::SetOffsetY(float offsetY) {
    if (auto follower = Get<TFollowObject>()) follower->height = offsetY;
    GoToTarget();
    return this;
}

// Moves the arrow immediately. Otherwise the next frame would show it at its last position.
void ArrowWidget::GoToTarget() {
    if (!hasTarget) return;
    if (auto follower = Get<TFollowObject>())
        follower->UpdatePosition();
    else if (auto onWidget = Get<TFollowTransform>())
        onWidget->UpdatePosition();
}

Ptr<ArrowWidget> ArrowWidget::SetDestroyAfter(float secs) {
    timer = secs;
    if (IsExpanded()) HideAfter(timer); // an arrow that hasn't opened yet starts its countdown in OnUpdateView
    return this;
}

Ptr<ArrowWidget> ArrowWidget::RotateTo(int degree) {
    object->SetAngles({0, 0, float(degree)});
    return this;
}

Ptr<ArrowWidget> ArrowWidget::SetFlipsNearTop() {
    flipsNearTop = true;
    return this;
}

// If `flipsNearTop` is set, makes the arrow point from below while there is no room above the target. Checks this every
// frame, because a menu that has just opened still moves with the camera.
void ArrowWidget::OnUpdateState() {
    PopupBaseType0::OnUpdateState();
    if (hasTarget && !Target()) return Hide(); // the target was destroyed with its screen
    constexpr float ownHeight = 140, untilItTurnsBack = 4;
    constexpr int fromBelow = 180;
    if (!flipsNearTop || !Target()) return;
    const float room = GUIUtil::GetUIScreenHalfHeight() - GUIUtil::UIWorldToUIScreenPoint(Target()->WorldPosition()).y;
    if (room < ownHeight) RotateTo(fromBelow);
    if (room > ownHeight + untilItTurnsBack) RotateTo(0);
}

void ArrowWidget::OnFrame() {
    PopupBaseType0::OnFrame();
    if (picture && picture->object->Active()) PassTouchesToTarget();
}

static bool IsWithin(Ptr<SceneObject> whole, Ptr<SceneObject> part) {
    while (part && part != whole) part = part->Parent();
    return bool(part);
}

// Lets a touch on the arrow count as a touch on the widget at its tip. If the target can't be touched there, for
// example behind a screen or beyond the end of a list, touches go through the arrow. While a finger is down, the touch
// area covers the whole bounce, so that the arrow doesn't move away from under the finger.
void ArrowWidget::PassTouchesToTarget() {
    constexpr Vec3 asDrawn{80, 92, 0}, asFarAsItBounces{80, 180, 0};
    picture->SetEnabled(false); // otherwise, the search for the widget at the tip would find the arrow itself
    auto touched = UITouches->At(object->GetInParents<UIRoot>()->ToScreen(object->WorldPosition()));
    picture->partOf = touched;
    picture->size = UITouches->FindTouchOn(touched) ? asFarAsItBounces : asDrawn;
    picture->SetEnabled(touched && Target() && IsWithin(Target(), touched));
}

Ptr<ArrowWidget> ArrowWidget::SetDistance(float distance) {
    bounce->position = {0, distance, 0};
    return this;
}

void ArrowWidget::OnUpdateView() {
    PopupBaseType0::OnUpdateView();
    touch->SetActive(false);
    touch2->SetActive(false);
    HideAfter(timer);
}

// Resets the settings here rather than in OnBeginExpand, which an arrow that is still opening postpones until after the
// caller has chosen new ones.
void ArrowWidget::Show() {
    constexpr float overThing = 2;
    RotateTo(0)->SetDistance(0)->SetDestroyAfter(0);
    if (auto follower = Get<TFollowObject>()) follower->height = overThing;
    flipsNearTop = false;
    PopupBaseType0::Show();
}

void ArrowWidget::OnBeginExpand() {
    PopupBaseType0::OnBeginExpand();
    if (auto follower = Get<TFollowObject>()) follower->isPositionFixed = true;
}

// Moves the arrow back and forth forever, with a ripple whenever it touches the target.
void ArrowWidget::onArrowFinished() {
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
    YIELD(WaitForSeconds(0.3f));
    Ripple(touch);
    YIELD(WaitForSeconds(0.13f));
    Ripple(touch2);
}
