// Keeps the farm plots, and their objects in the scene, in sync with the server.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyFarm(); // shows the plots in the area on screen

Routine ApplyFarmChange(List<Ref<Orvo::FarmChangeBase>> changes); // calls the next two functions
void UpdateFarmData(List<Ref<Orvo::FarmChangeBase>> changes);
void ApplyFarm(List<Ref<Orvo::FarmChangeBase>> changes);

Routine ApplyFarmWaterChange(Ref<Orvo::FarmWaterBucketInfo> change);
}
