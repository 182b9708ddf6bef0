// Easing curves, for tweens and everything else that moves from one value to another.
#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/fn.h"

struct Curve;

NAMED_ENUM(TweenType, notUsed, linear, easeOutQuad, easeInQuad, easeInOutQuad, easeInCubic, easeOutCubic,
    easeInOutCubic, easeInQuart, easeOutQuart, easeInOutQuart, easeInQuint, easeOutQuint, easeInOutQuint, easeInSine,
    easeOutSine, easeInOutSine, easeInExpo, easeOutExpo, easeInOutExpo, easeInCirc, easeOutCirc, easeInOutCirc,
    easeInBounce, easeOutBounce, easeInOutBounce, easeInBack, easeOutBack, easeInOutBack, easeInElastic, easeOutElastic,
    easeInOutElastic, easeSpring, easeShake, punch, once, clamp, pingPong, animationCurve)

// Returns the value at `t`, which is 0..1. Types without their own curve return `t` itself: notUsed, and all from
// easeSpring on except `clamp`.
float TweenCurve(TweenType type, float from, float to, float t);

// The easing of a tween: a TweenType, a curve with keys, or any function that maps 0..1 to 0..1.
class Ease {
public:
    Ease(TweenType type = TweenType::linear) : type_(type) {}
    Ease(Ref<Curve> curve) : curve_(std::move(curve)) {}
    Ease(Fn<float(float)> shape) : shape_(std::move(shape)) {}
    float operator()(float t) const; // a TweenType ends exactly at 1, a curve at its last key

private:
    TweenType type_ = TweenType::linear;
    Ref<Curve> curve_;
    Fn<float(float)> shape_;
};
