// Shared by the actions that enter a building.
#pragma once
#include "engine/object/fn.h"

struct InputTarget;

// Makes the player walk to the building's entrance and open its door. `goIn` is called while the door is still opening.
// It isn't called if the player is sent elsewhere or a tutorial begins on the way, or if a screen is open or the
// building is under construction when they arrive.
void WalkIn(const InputTarget& building, Action<> goIn);
