#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"
#include <vector>

class PondFishingData;

struct TownData final : Obj { // TODO the rest of the town
    TownData() = default;
    TownData(int64_t townID, const Orvo::TownBag& townBag, int32_t activeTownRefID);
    void SetTownRefID(int32_t activeTownRefID); // one that isn't open: the first that a player reaches

    std::vector<Ref<Blueprint::Town>> OpenedTownRefs; // its areas
    int64_t ID = 0;                                   // -1: of an NPC
    int32_t TownRefID = 0;
    int FieldPoint = 0;
    Ref<PondFishingData> PondFishing;
};

struct ResidentData final : Obj {
    int64_t ID = 0;
};
struct HouseData final : Obj {
    int InteriorPoint = 0;
};
