#pragma once

// The game's clocks, in seconds. A test sets them and steps frames itself.
struct Time {
    static inline double now = 0, unscaled = 0;                  // `now` depends on `scale`, `unscaled` doesn't
    static inline float delta = 0, unscaledDelta = 0, scale = 1; // length of this frame; scale: how fast `now` passes
    static inline float fixedDelta = 0.02f;                      // game time between two fixed steps
    static inline double fixed = 0;                              // game time that the fixed steps have reached
    static inline int frame = 0;
};
