/*
 * Components that play one property of their object between two values. Update moves `at_` between
 * 0 and 1 in the direction of `step_`, ApplyAt eases it, and the Apply of the derived type writes
 * the property. Play enables the component, and a player that runs once disables itself at its
 * end.
 */
#include "engine/tween/tween_player.h"
#include "engine/object/component_type.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include <cmath>

COMPONENT(TweenPlayer, Component, (duration, delay, style, type, curve, realTime, onFinished),
    (PlayForward, PlayReverse, Toggle, ResetToBeginning))
COMPONENT(PositionTween, TweenPlayer, (from, to))
COMPONENT(ScaleTween, TweenPlayer, (from, to))
COMPONENT(RotationTween, TweenPlayer, (from, to))
COMPONENT(AlphaTween, TweenPlayer, (from, to))
COMPONENT(ColorTween, TweenPlayer, (from, to))
COMPONENT(SizeTween, TweenPlayer, (from, to))

void TweenPlayer::Play(bool forward) {
    step_ = forward ? 1 : -1;
    SetEnabled(true);
}

// At the very beginning there is nothing to reverse, so it plays forward.
void TweenPlayer::Toggle() { Play(at_ > 0 ? !IsForward() : true); }

void TweenPlayer::ResetToBeginning() {
    // When playing in reverse, the beginning is 1.
    at_ = IsForward() ? 0 : 1;
    waited_ = 0;
    ApplyAt(at_);
}

void TweenPlayer::ApplyAt(float part) {
    if (!curve.empty() && !keys_) keys_ = Curve::Load(curve);
    Apply(keys_ ? keys_->Evaluate(part) : Ease(type)(part));
}

void TweenPlayer::Start() {
    // With a delay, the property keeps its value until the delay is over.
    if (at_ == 0 && delay <= 0 && IsForward()) ApplyAt(0);
}

void TweenPlayer::Update() {
    float dt = realTime ? Time::unscaledDelta : Time::delta;
    if (waited_ < delay) {
        waited_ += dt;
        if (waited_ < delay) return;
        // Only the time beyond the delay counts: waiting 0.6 s for a delay of 0.5 s leaves 0.1 s.
        dt = waited_ - delay;
    }
    // Without a duration, the large step passes the end at once.
    at_ += float(step_) * (duration > 0 ? dt / duration : 1000);
    bool over = IsForward() ? at_ >= 1 : at_ <= 0;
    // Keeps the overshoot in both directions: 1.25 becomes 0.25, and -0.25 becomes 0.75.
    if (over && style == Style::Loop) at_ -= std::floor(at_);
    if (over && style == Style::PingPong) {
        // Reflects the overshoot at the end it passed: 1.2 becomes 0.8, and -0.2 becomes 0.2.
        at_ = at_ >= 1 ? std::max(0.f, 2 - at_) : std::min(1.f, -at_);
        step_ = -step_;
    }
    at_ = std::clamp(at_, 0.f, 1.f);
    ApplyAt(at_);
    if (!over || style != Style::Once) return;
    // Disabled before the callback, so that `onFinished` can call Play again.
    SetEnabled(false);
    Call(onFinished);
}

void PositionTween::Apply(float part) { object->position = Lerp(from, to, part); }

void ScaleTween::Apply(float part) { object->scale = Lerp(from, to, part); }

void RotationTween::Apply(float part) { object->SetAngles(Lerp(from, to, part)); }

void AlphaTween::Apply(float part) {
    float alpha = std::lerp(from, to, part);
    if (auto panel = Get<LayerPanel>())
        panel->alpha = alpha;
    else
        Get<Element>()->color.a = alpha;
}

void ColorTween::Apply(float part) { Get<Element>()->color = Lerp(from, to, part); }

void SizeTween::Apply(float part) { Get<Element>()->size = Lerp(from, to, part); }
