/*
 * Eases values, either by a fixed blend or step by step with a velocity that the caller keeps.
 */
#include "engine/animation/smoothing.h"
#include <algorithm>
#include <cmath>

float SmoothStep(float from, float to, float t) {
    t = std::clamp(t, 0.f, 1.f);
    return std::lerp(from, to, t * t * (3 - 2 * t));
}

// The exact solution for a critically damped spring.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float seconds) {
    constexpr float shortestTime = 1e-4f;
    // The minimum avoids a division by 0, so a `smoothTime` of 0 almost jumps to the target.
    float stiffness = 2 / std::max(smoothTime, shortestTime), decay = std::exp(-stiffness * seconds);
    float distance = current - target, drift = (velocity + stiffness * distance) * seconds;
    velocity = (velocity - stiffness * drift) * decay;
    return target + (distance + drift) * decay;
}
