#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

struct AgentLocation;

// Where the player appears in their own town after the login. Usually, that is where they last were.
struct SavedArrival {
    int32_t townRefID = 0;       // the area of the town; 0: the default
    Ref<AgentLocation> spawnLoc; // null: the usual place
    Routine intoBuilding;        // takes the player into the building
    bool IsIndoor() const;
};
SavedArrival ChooseArrival(const Orvo::TownBag& town);
