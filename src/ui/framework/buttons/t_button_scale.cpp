/*
 * Tweens the target between its scale at rest and that scale times `pressed`. The scale at rest is
 * read only once, because a later press can begin in the middle of a tween. Disabling cancels the
 * tween and restores it.
 */
#include "ui/framework/buttons/t_button_scale.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"

COMPONENT(TButtonScale, Component, (tweenTarget, pressed, duration), (OnPress))

void TButtonScale::OnPress(bool down) {
    if (!On()) return;
    if (!tweenTarget) tweenTarget = object;
    if (!mScale) mScale = tweenTarget->scale;
    Tween::Cancel(tweenID);
    tweenID = Tween::Scale(tweenTarget, down ? Times(*mScale, pressed) : *mScale, duration, TweenType::easeInOutQuad);
}

void TButtonScale::OnDisable() {
    Component::OnDisable();
    Tween::Cancel(tweenID);
    if (mScale && tweenTarget) tweenTarget->scale = *mScale;
}
