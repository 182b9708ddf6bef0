/*
 * Checks how many refreshes of the screen a frame should last.
 */
#include "engine/render/frame_pace.h"
#include <gtest/gtest.h>

TEST(FramePaceTest, FramesAreShownEquallyLongIfTheRatesMatch) {
    // 144 / 30 = 4.8 is close enough to 5, but 75 / 30 = 2.5 is close to no whole number and gives
    // 1, as does a screen slower than the wanted rate.
    const struct {
        int screensRate, wantedRate, turns;
    } cases[] = {{60, 30, 2}, {59, 30, 2}, {120, 30, 4}, {144, 30, 5}, {60, 60, 1}, {120, 60, 2},
        /*by the clock:*/ {75, 30, 1}, {50, 30, 1}, {72, 30, 1}, {165, 30, 1}, {24, 30, 1}, {0, 30, 1}};
    for (auto& [screensRate, wantedRate, turns] : cases)
        EXPECT_EQ(RefreshesPerFrame(screensRate, wantedRate), turns) << wantedRate << " at " << screensRate;
}
