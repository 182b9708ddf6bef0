#pragma once

// The game's clocks, in seconds. A test sets them and steps frames itself.
struct Time {
    static inline double now = 0, unscaled = 0;                  // with and without `scale`
    static inline float delta = 0, unscaledDelta = 0, scale = 1; // of this frame
    static inline float fixedDelta = 0.02f;                      // game time between two fixed steps
    static inline double fixed = 0;                              // `now` at the last fixed step
    static inline int frame = 0;
};
