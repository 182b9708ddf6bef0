// Adapts the frame rate to the screen's refresh rate.
#pragma once

// Returns the number of screen refreshes for which each frame should stay visible, so that all frames last equally
// long. For example, this is 2 if 30 frames per second are wanted on a 60 Hz screen. Returns 1 if the rates don't fit
// together, or if the screen's rate is unknown (0). Then the clock alone decides when the next frame is due.
int RefreshesPerFrame(int screensRate, int wantedRate);
