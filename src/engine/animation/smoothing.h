// Smooth transitions from one value to another.
#pragma once

// Slow at both ends. `t` is clamped between 0 and 1.
float SmoothStep(float from, float to, float t);

// Moves towards the target for `seconds`, like a spring that doesn't overshoot. Most of the way takes `smoothTime`. The
// caller keeps `velocity` from step to step. The result doesn't depend on how the time is divided into steps.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float seconds);
