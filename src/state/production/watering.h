// Whether the player may water in the town on screen, which is another's. The tap, the cues and the drag ask here.
#pragma once
#include "protocol/names.h"

class TreeData;

namespace Watering {
// underWay: plots that the player is watering, and of which the server hasn't told yet.
int PlotsLeft(int underWay = 0);         // 0 or less: no more
const char* WhyNoPlot(int underWay = 0); // the key of an alert; null: the player may

int TreesLeft();
const char* WhyNotTree(const TreeData& tree);
}
