// Applies changes to the town's dragon boats: to their data, their screen and the delivery pot.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyTownBoatChange(List<Ref<Orvo::BoatChangeBase>> changes); // ignores unknown boats
}
