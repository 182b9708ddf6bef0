// The view chosen on the command line.
#pragma once

struct Options;

// Applies the sky and the camera given on the command line to the current town, and runs a few frames so that the
// weather can appear. Does nothing if none is given; throws if there is no town.
void ApplyViewOptions(const Options& options);
