// Decides whether the player may water crops and trees in the current town, which belongs to another player. Used for
// taps, cues and drags.
#pragma once
#include "protocol/names.h"

class TreeData;

namespace Watering {
// The WhyNot... functions return the key of an alert, or null if nothing prevents the watering. They don't check the
// player's level, but PlotsLeft and TreesLeft do, and return 0 if it is too low. `pendingPlots`: the number of watered
// plots that the server hasn't confirmed yet.
int PlotsLeft(int pendingPlots = 0); // how many plots the player may still water; may be negative
const char* WhyNotWaterPlot(int pendingPlots = 0);

int TreesLeft();
const char* WhyNotWaterTree(const TreeData& tree);
}
