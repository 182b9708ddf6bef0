// Soft ways from one value to another.
#pragma once

// Slow at both ends; `t` counts from 0 to 1, and not beyond.
float SmoothStep(float from, float to, float t);

// One step of `seconds` towards the target, like a spring that doesn't swing: most of the way takes `smoothTime`. The caller
// keeps `velocity` from step to step. The way is the same however the time is divided.
float SmoothDamp(float current, float target, float& velocity, float smoothTime, float seconds);
