// What the actions that enter a building share.
#pragma once
#include "engine/object/scene_object.h"

// The player walks to the building's entry and opens its door. `goIn` follows at once, while the door swings; it is not
// called when the player is sent elsewhere on the way.
void WalkIn(Ptr<SceneObject> building, Action<> goIn);
