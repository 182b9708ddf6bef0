// What the actions of the town's fixed props do below their level.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

// True: the player's level is too low. The prop then stays selected and shows the level under the text `nameKey`, and
// the player turns to it and shakes his head.
bool RefuseBelowLevel(Ptr<SceneObject> prop, Blueprint::PermitActionType permit, const std::string& nameKey);

void ShakeHeadAt(Ptr<SceneObject> thing); // the last of these steps, for other refusals
