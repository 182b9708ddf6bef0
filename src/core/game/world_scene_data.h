#pragma once
#include "core/game/instance_id.h"
#include "engine/object/obj.h"

// Where the player is: the town, and the building and interior when indoors.
struct WorldSceneData final : Obj {
    int64_t TownID = 0;
    int32_t TownRefID = 0;
    InstanceID BuildingID;
    int32_t BuildingRefID = 0;
    InstanceID InteriorID;
    int32_t InteriorRefID = 0;
    int64_t InteriorOwnerID = 0;

    bool IsOutdoor() const { return InteriorID.No == 0; }
};
