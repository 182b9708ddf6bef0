#pragma once
#include "engine/object/scene_object.h"

namespace PhotoPermission {
// Returns whether the game is allowed to read the player's pictures. If not, asks for permission. The phone's own
// dialog only appears the first time. After that, the game offers to open the phone's settings instead.
bool IsGrantedOrAsk(Ptr<SceneObject> screen);
}
