// Adapts the frame rate to the screen's refresh rate.
#pragma once

// Returns how many screen refreshes each frame should stay visible for, so that all frames last equally long. For
// example, this is 2 for 30 frames per second on a 60 Hz screen. Returns 1 if no number comes close to `wantedRate`, or
// if the screen's rate is unknown (0). Then the clock alone decides when the next frame is due.
int RefreshesPerFrame(int screensRate, int wantedRate);
