// What the states share in which the player walks to a thing and works on it.
#pragma once
#include "engine/object/scene_object.h"

namespace WorkSteps {
void LookAtWork(Ptr<SceneObject> thing); // the camera comes closer
Action<> ZoomRestorer();                 // for UndoOnLeave: brings back the zoom of now
void PutToolAway();                      // of the player, if there is one

// The player gets there even where no way leads, and then `work` runs. Nothing follows once `hostage` has gone.
void WalkOrWarpTo(Ptr<SceneObject> thing, float stopDistance, Ptr<SceneObject> hostage, Action<> work);
}
