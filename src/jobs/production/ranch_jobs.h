// Jobs for ranches and their livestock. Changes to unknown ranches and animals are ignored.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Call these when the town is set up: first the ranches, then the animals, which need the fences.
void ApplyRanch();
void ApplyLivestock();

// When a ranch is removed or moved, its animals go with it, even into another area.
Routine ApplyRanchChange(List<Ref<Orvo::RanchChangeBase>> changes);
Routine ApplyLivestockChanges(List<Ref<Orvo::LivestockChangeBase>> changes);

}
