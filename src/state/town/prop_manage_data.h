#pragma once
#include "engine/object/obj.h"
#include <map>

// How many of each kind stand in the field and may still be placed.
struct PropManageData final : Obj { // TODO the catalogue; this only counts farms
    std::map<int32_t, int> farms;
    void AddFarm(int32_t farmRefID) { ++farms[farmRefID]; }
    void RemoveFarm(int32_t farmRefID) { --farms[farmRefID]; }
};
