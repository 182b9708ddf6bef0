// Keeps the facilities of the town, and those in the player's storage, in sync with the server.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyFacility(); // shows the facilities in the area on screen

// ApplyFacilityChange updates the facilities' data first, then the scene and the quests. It ignores unknown facilities.
Routine ApplyFacilityChange(List<Ref<Orvo::FacilityChangeBase>> changes);
Routine ApplyFacilityInvenChange(List<Ref<Orvo::FacilityInvenChangeBase>> changes);
Routine ApplyFacilityStorageChange(List<Ref<Orvo::FacilityStorageChangeBase>> changes);
}
