// Jobs for ranches and their livestock. A change of something that isn't known is passed over.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// When the town is set up: first the ranches of the area, then, with their fences standing, the animals.
void ApplyRanch();
void ApplyLivestock();

// A ranch takes its animals along: to its new place, into another area, and away.
Routine ApplyRanchChange(List<Ref<Orvo::RanchChangeBase>> changes);
Routine ApplyLivestockChanges(List<Ref<Orvo::LivestockChangeBase>> changes);

}
