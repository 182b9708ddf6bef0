#pragma once
#include "engine/object/scene_object.h"

namespace PhotoPermission {
// Returns whether the game may read the player's pictures. If not, the phone asks the player. After a refusal, the game
// asks instead, and leads to the phone's settings.
bool EnsureGranted(Ptr<SceneObject> screen);
}
