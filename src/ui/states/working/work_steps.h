// Steps for the states in which the player walks to an object and works on it.
#pragma once
#include "engine/object/scene_object.h"

namespace WorkSteps {
void LookAtWork(Ptr<SceneObject> thing); // moves the camera closer
Action<> ZoomRestorer();                 // returns an action for UndoOnLeave that restores the current zoom
void PutToolAway();                      // does nothing if there is no player

// Makes the player walk to the object, and then runs `work`. If the walk fails, the player is moved there at once.
// Nothing more happens once `hostage` is destroyed.
void WalkOrWarpTo(Ptr<SceneObject> thing, float stopDistance, Ptr<SceneObject> hostage, Action<> work);
}
