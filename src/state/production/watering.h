// Decides whether the player may water crops and trees in the current town, which belongs to another player. Taps, cues
// and drags use it.
#pragma once
#include "protocol/names.h"

class TreeData;

namespace Watering {
// `underWay`: how many plots the player is watering that the server hasn't confirmed yet.
int PlotsLeft(int underWay = 0);         // 0 or less: none
const char* WhyNoPlot(int underWay = 0); // the key of an alert; null: the player may

int TreesLeft();
const char* WhyNotTree(const TreeData& tree);
}
