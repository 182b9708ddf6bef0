#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

struct AgentLocation;

// Where the player last was in their own town, if that place still exists.
struct SavedArrival {
    int32_t townRefID = 0;       // the area of the town; 0: the default
    Ref<AgentLocation> spawnLoc; // null: the usual place
    Routine intoBuilding;        // takes the player into the building
    bool IsIndoor() const;
};
SavedArrival ChooseArrival(const Orvo::TownBag& town);
