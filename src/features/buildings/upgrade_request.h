// Used by the upgrade screen and the opening screen to send the right request for each kind of building.
#pragma once
#include "engine/object/obj.h"

class BuildingData;

// Requests the building's next grade, `nextRefId`, and locks the building until the server responds. Does nothing if
// the building is locked, or already has that grade. Without this check, a second call would upgrade a shop once more,
// because the request for shops doesn't name the grade.
void RequestUpgrade(Ref<BuildingData> building, int32_t nextRefId);
