// Fishing in the river and the sea, and what becomes of the catch.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/fn.h"
#include "protocol/names.h"

namespace NetworkHelper {
// Both send nothing while another request about the keepnet is under way.
// When ackHandler runs, the keepnet holds the catch; it is empty when the fish will get away. Else errorHandler runs.
void SendFishing(int fishingFloatRefID, Blueprint::FishHabitat habitat, Action<> ackHandler, Action<> errorHandler);
void SendFishFillet(int fishRefID, int16_t grade, int size);
// The crystals fly from rewardPos, a point of the UI. A refusal closes the guidebook.
void SendFishGuideBookRewardCollect(int fishGuideBookID, int16_t grade, Vec2 rewardPos);
}
