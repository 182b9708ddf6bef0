// The one request that the upgrade screen and the opening screen send, for each kind of building.
#pragma once
#include "engine/object/obj.h"

class BuildingData;

// Asks the server for the building's next grade, whose row that is, and locks it until the answer. Does nothing while it
// is locked, nor once it has that grade: the request of a shop names none, and would buy the one after it.
void OrderUpgrade(Ref<BuildingData> building, int32_t nextRefId);
