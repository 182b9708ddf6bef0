// Decides whether the player may water crops and trees in the current town, which belongs to another player. Used for
// taps, cues and drags.
#pragma once
#include "protocol/names.h"

class TreeData;

namespace Watering {
// WhyNotWaterPlot and WhyNotWaterTree return the key of an alert, or null if nothing prevents the watering. Unlike the
// other two functions, they don't check the player's level. `pendingPlots`: the number of watered plots that the server
// hasn't confirmed yet.
int PlotsLeft(int pendingPlots = 0); // how many plots the player may still water; may be negative
const char* WhyNotWaterPlot(int pendingPlots = 0);

int TreesLeft();
const char* WhyNotWaterTree(const TreeData& tree);
}
