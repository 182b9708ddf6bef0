// The view that the command line asks for.
#pragma once

struct Options;

// Gives the town on screen the sky and the camera that the command line asks for, and lets the weather come in.
// Does nothing when it asks for none; throws when there is no town.
void TakeChosenView(const Options& options);
