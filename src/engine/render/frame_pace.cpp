#include "engine/render/frame_pace.h"
#include <algorithm>
#include <cmath>

int RefreshesPerFrame(int screensRate, int wantedRate) {
    // The acceptable frame rates, relative to `wantedRate`. At a higher rate, the main loop would delay some frames.
    constexpr float slowest = 0.95f, fastest = 1.01f;
    const float fitting = float(screensRate) / float(std::max(wantedRate, 1));
    const int turns = std::max(int(std::lround(fitting)), 1);
    const float rate = fitting / float(turns);
    return rate >= slowest && rate <= fastest ? turns : 1;
}
