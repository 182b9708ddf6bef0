#pragma once
#include "engine/object/obj.h"

class PondFishingData;

struct TownData final : Obj {
    int64_t ID = 0;
    int32_t TownRefID = 0;
    int FieldPoint = 0;
    Ref<PondFishingData> PondFishing;
}; // TODO the rest of the town; ID -1: of an NPC
struct ResidentData final : Obj {
    int64_t ID = 0;
};
struct HouseData final : Obj {
    int InteriorPoint = 0;
};
