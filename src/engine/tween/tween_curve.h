// The shapes of motion. One function serves tweens and whatever else moves from a value to another.
#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/fn.h"

struct Curve;

NAMED_ENUM(TweenType, notUsed, linear, easeOutQuad, easeInQuad, easeInOutQuad, easeInCubic, easeOutCubic,
    easeInOutCubic, easeInQuart, easeOutQuart, easeInOutQuart, easeInQuint, easeOutQuint, easeInOutQuint, easeInSine,
    easeOutSine, easeInOutSine, easeInExpo, easeOutExpo, easeInOutExpo, easeInCirc, easeOutCirc, easeInOutCirc,
    easeInBounce, easeOutBounce, easeInOutBounce, easeInBack, easeOutBack, easeInOutBack, easeInElastic, easeOutElastic,
    easeInOutElastic, easeSpring, easeShake, punch, once, clamp, pingPong, animationCurve)

// The value at `t` from 0 to 1. Kinds without a shape of their own, from easeSpring on except `clamp`, give `t` itself.
float TweenCurve(TweenType type, float from, float to, float t);

// What shapes a tween: a kind, the keys of a curve, or any function from and to 0..1.
class Ease {
public:
    Ease(TweenType type = TweenType::linear) : type_(type) {}
    Ease(Ref<Curve> curve) : curve_(std::move(curve)) {}
    Ease(Fn<float(float)> shape) : shape_(std::move(shape)) {}
    float operator()(float t) const; // a kind ends exactly at 1, a curve where its last key is

private:
    TweenType type_ = TweenType::linear;
    Ref<Curve> curve_;
    Fn<float(float)> shape_;
};
