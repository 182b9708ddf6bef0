/*
 * Keeps the three marks exclusive: at most one is active, and none for Plain.
 */
#include "ui/framework/effects/state_marks.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"

COMPONENT(StateMarks, Component, (state))

void StateMarks::Set(State now) {
    state = now;
    ready->SetActive(state == State::Ready);
    done->SetActive(state == State::Done);
    locked->SetActive(state == State::Locked);
}

void StateMarks::SetDoneAnimated() {
    constexpr float RaisedScale = 2.2f, FallTime = 0.35f;
    Set(State::Done);
    // A stamp animation that is still running would otherwise go on changing the scale that is set
    // below.
    Tween::CancelAll(stamp);
    stamp->scale = {RaisedScale, RaisedScale, 1};
    Tween::Scale(stamp, {1, 1, 1}, FallTime, TweenType::easeOutBounce);
}
