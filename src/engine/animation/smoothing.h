// Smooth transitions from one value to another.
#pragma once

// Interpolates between two values, easing in and out. `t` is clamped between 0 and 1.
float SmoothStep(float from, float to, float t);

// Moves towards the target for `seconds`, like a spring that doesn't overshoot, and covers about 60% of the way in
// `smoothTime`. The caller keeps `velocity` from step to step. The result doesn't depend on the length of the steps.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float seconds);
