// Sends the upgrade request of each kind of building, for the upgrade screen and the opening screen.
#pragma once
#include "engine/object/obj.h"

class BuildingData;

// Requests the building's next grade, `nextRefId`, and locks the building until the server responds. Does nothing while
// it is locked, or once it has that grade: a shop's request doesn't name the grade, and would buy the one after it.
void OrderUpgrade(Ref<BuildingData> building, int32_t nextRefId);
