// Refuses actions on the town's fixed props if the player's level is too low.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

// Returns true if the player's level is too low. In that case, the prop stays selected and shows the required level
// with the text `nameKey`, and the player turns to it and shakes their head.
bool RefuseBelowLevel(Ptr<SceneObject> prop, Blueprint::PermitActionType permit, const std::string& nameKey);

// Makes the player turn to `thing` and shake their head. For a level that is too low, call RefuseBelowLevel instead.
void ShakeHeadAt(Ptr<SceneObject> thing);
