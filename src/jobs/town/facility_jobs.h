// Keeps the facilities of the town, and those in the player's storage, in step with the server.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyFacility(); // shows all, when the town is set up

// First the models, then the scene and the quests. A change of a facility that isn't known does nothing.
Routine ApplyFacilityChange(List<Ref<Orvo::FacilityChangeBase>> changes);
Routine ApplyFacilityInvenChange(List<Ref<Orvo::FacilityInvenChangeBase>> changes);
Routine ApplyFacilityStorageChange(List<Ref<Orvo::FacilityStorageChangeBase>> changes);
}
