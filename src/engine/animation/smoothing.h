// Smooth transitions from one value to another.
#pragma once

// Interpolates between two values, slowly at both ends. `t` is clamped between 0 and 1.
float SmoothStep(float from, float to, float t);

// Moves towards the target for `seconds`, like a spring that doesn't overshoot, and covers most of the way in
// `smoothTime`. The caller keeps `velocity` from step to step. It doesn't matter how the time is divided into steps.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float seconds);
