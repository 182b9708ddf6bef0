// Adapts the frame rate to the screen's refresh rate.
#pragma once

// Returns for how many refreshes of the screen each frame is shown, so that all frames are shown for the same time: 2
// if 30 frames per second are wanted on a screen with 60 Hz. Returns 1 if the rates don't fit together, or if the
// screen's rate is unknown (0). Then the clock alone decides when the next frame is due.
int RefreshesPerFrame(int screensRate, int wantedRate);
