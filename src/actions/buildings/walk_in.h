// What the actions that enter a building share.
#pragma once
#include "engine/object/fn.h"

struct InputTarget;

// The player walks to the building's entry and opens its door. `goIn` follows at once, while the door swings; it is not
// called when the player is sent elsewhere on the way, or finds a building site.
void WalkIn(const InputTarget& building, Action<> goIn);
