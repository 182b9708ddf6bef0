// The changes of the town's dragon boats: in their models, on their screen, and at the delivery pot.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyTownBoatChange(List<Ref<Orvo::BoatChangeBase>> changes); // those of unknown boats are passed over
}
