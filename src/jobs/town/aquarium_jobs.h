// Keeps the aquarium, its fish and its till in sync with the server.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void UpdateAquariumData(List<Ref<Orvo::AquariumChangeBase>> changes); // updates the aquarium's data
void ApplyAquarium(List<Ref<Orvo::AquariumChangeBase>> changes);      // updates the building and its room
Routine ApplyAquariumChange(List<Ref<Orvo::AquariumChangeBase>> changes);

// These do nothing if `info` is null.
Routine ApplyAquariumChangeFishReward(Ref<Orvo::AquariumFishRewardInfo> info);
Routine ApplyAquariumFishFeedChange(Ref<Orvo::AquariumFishFeedInfo> info);
}
