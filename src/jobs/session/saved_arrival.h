#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

struct AgentLocation;

// Where the player left the town the last time, as far as it is still there.
struct SavedArrival {
    int32_t townRefID = 0;       // the area of the town; 0: the town decides
    Ref<AgentLocation> spawnLoc; // null: where everybody arrives
    Routine intoBuilding;        // the job that opens the building's door
    bool IsIndoor() const;
};
SavedArrival ChooseArrival(const Orvo::TownBag& town);
