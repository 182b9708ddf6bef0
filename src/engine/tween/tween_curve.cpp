/*
 * Computes easing curves. ShapeOf maps a progress of 0 to 1 to an eased one, TweenCurve scales the
 * result to a range, and Ease chooses between a curve with keys, a function and a TweenType.
 * Several types share one basic shape, which EaseOut mirrors for the opposite direction.
 */
#include "engine/tween/tween_curve.h"
#include "engine/animation/curve.h"
#include <algorithm>
#include <cmath>

using Shape = float (*)(float t); // from 0 to 1

// `back` sets how far the back types overshoot: easeInBack gives about -0.088 at 0.5.
static constexpr float halfPi = 1.5707964f, fullTurn = 6.2831855f, back = 1.70158f, wideBack = back * 1.525f;

static float Bounce(float x) {
    constexpr float k = 7.5625f;
    // A parabola whose lowest point is `ground` at `middle`. The numbers make neighbouring arcs
    // meet at 1: at 0.3636 the first gives 7.5625 * 0.3636 * 0.3636 = 1, and so does the second.
    auto hop = [&](float middle, float ground) { return k * (x - middle) * (x - middle) + ground; };
    return x < 0.36363637f          ? k * x * x
           : x < 0.72727275f        ? hop(0.54545456f, 0.75f)
           : double(x) < 2.5 / 2.75 ? hop(0.8181818f, 0.9375f)
                                    : hop(0.95454544f, 0.984375f);
}

// One wave lasts 0.3, and the shift is a quarter of it. Wave(0) is therefore -1, which lets
// easeOutElastic start at 1 - 1 = 0.
static float Wave(float v) { return std::sin((v - 0.075f) * fullTurn / 0.3f); } // for the elastic types

static float EaseOut(Shape shape, float t) { return 1 - shape(1 - t); }

template<int power> static float Power(float t) { // starts slowly
    float r = t;
    for (int i = 1; i < power; ++i) r *= t;
    return r;
}

template<int power> static float PowerInOut(float t) {
    // The second half mirrors the first: for power 2, 0.25 gives 0.125 and 0.75 gives 0.875.
    return t < 0.5f ? Power<power>(2 * t) / 2 : 1 - Power<power>(2 - 2 * t) / 2;
}

// `t` must lie within -1 and 1, or the root is NaN. Its sign doesn't matter, so easeInOutCirc can
// pass `w`.
static float Circle(float t) { return 1 - std::sqrt(1 - t * t); }

static float ShapeOf(TweenType type, float t) {
    using enum TweenType;
    // In the second half, `v` runs from 0 to 1 and `w` from -1 to 0.
    float u = 2 * t, v = u - 1, w = u - 2;
    switch (type) {
    case easeInQuad: return Power<2>(t);
    case easeOutQuad: return EaseOut(Power<2>, t);
    case easeInOutQuad: return PowerInOut<2>(t);
    case easeInCubic: return Power<3>(t);
    case easeOutCubic: return EaseOut(Power<3>, t);
    case easeInOutCubic: return PowerInOut<3>(t);
    case easeInQuart: return Power<4>(t);
    case easeOutQuart: return EaseOut(Power<4>, t);
    case easeInOutQuart: return PowerInOut<4>(t);
    case easeInQuint: return Power<5>(t);
    case easeOutQuint: return EaseOut(Power<5>, t);
    case easeInOutQuint: return PowerInOut<5>(t);
    case easeInSine: return 1 - std::cos(t * halfPi);
    case easeOutSine: return std::sin(t * halfPi);
    case easeInOutSine: return (1 - std::cos(t * 2 * halfPi)) / 2;
    case easeInExpo: return std::exp2(10 * (t - 1));
    case easeOutExpo: return 1 - std::exp2(-10 * t);
    case easeInOutExpo: return u < 1 ? std::exp2(10 * (u - 1)) / 2 : 1 - std::exp2(-10 * v) / 2;
    case easeInCirc: return Circle(t);
    case easeOutCirc: return EaseOut(Circle, t);
    case easeInOutCirc: return u < 1 ? Circle(u) / 2 : 1 - Circle(w) / 2;
    case easeOutBounce: return Bounce(t);
    // Bounce is already the out shape, so mirroring it gives the in shape.
    case easeInBounce: return EaseOut(Bounce, t);
    case easeInOutBounce: return t < 0.5f ? EaseOut(Bounce, u) / 2 : 0.5f + Bounce(v) / 2;
    case easeInBack: return t * t * ((back + 1) * t - back);
    case easeOutBack: return (t - 1) * (t - 1) * ((back + 1) * (t - 1) + back) + 1;
    case easeInOutBack:
        return u < 1 ? u * u * ((wideBack + 1) * u - wideBack) / 2 : (w * w * ((wideBack + 1) * w + wideBack) + 2) / 2;
    // Both ends are returned directly, because the formula would give about -0.0005 at 0.
    case easeInElastic: return t == 0 || t == 1 ? t : -std::exp2(10 * (t - 1)) * Wave(t - 1);
    case easeOutElastic: return t == 0 || t == 1 ? t : 1 + std::exp2(-10 * t) * Wave(t);
    case easeInOutElastic:
        return t == 0 || t == 1 ? t : u < 1 ? -std::exp2(10 * v) * Wave(v) / 2 : 1 + std::exp2(-10 * v) * Wave(v) / 2;
    default: return t;
    }
}

float TweenCurve(TweenType type, float from, float to, float t) {
    using enum TweenType;
    if (type == linear || type == clamp) return from + (to - from) * std::clamp(t, 0.f, 1.f);
    // Relies on the order of the enum: a new shape needs a case in ShapeOf and a place between
    // these two types.
    bool shaped = type >= easeOutQuad && type <= easeInOutElastic;
    return shaped ? from + (to - from) * ShapeOf(type, t) : t;
}

float Ease::operator()(float t) const {
    if (curve_) return curve_->Evaluate(t);
    if (shape_) return shape_(t);
    // Some shapes miss 1 slightly, such as easeOutExpo with about 0.999, so the end is set here.
    return t >= 1 ? 1 : TweenCurve(type_, 0, 1, t);
}
