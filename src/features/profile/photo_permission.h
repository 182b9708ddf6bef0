#pragma once
#include "engine/object/scene_object.h"

namespace PhotoPermission {
// Whether the game may read the player's pictures. If not, the phone asks him; after a refusal the game does, and leads to
// the phone's settings.
bool IsGranted(Ptr<SceneObject> screen);
}
