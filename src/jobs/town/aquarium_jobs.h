// Keeps the aquarium, its fish and its till in step with the server.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void UpdateAquariumData(List<Ref<Orvo::AquariumChangeBase>> changes); // the model
void ApplyAquarium(List<Ref<Orvo::AquariumChangeBase>> changes);      // the building and, from inside, its room
Routine ApplyAquariumChange(List<Ref<Orvo::AquariumChangeBase>> changes);

// These do nothing without an info.
Routine ApplyAquariumChangeFishReward(Ref<Orvo::AquariumFishRewardInfo> info);
Routine ApplyAquariumFishFeedChange(Ref<Orvo::AquariumFishFeedInfo> info);
}
