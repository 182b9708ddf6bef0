#pragma once

// The game's clocks, in seconds. A test sets them and steps frames itself.
struct Time {
    static inline double now = 0, unscaled = 0; // with and without `scale`
    static inline float delta = 0, scale = 1;   // delta: of this frame, scaled
    static inline int frame = 0;
};
