// Gets the materials for a recipe, a skin or a skill, from the player's storage or for crystals.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

// Offers missing materials for sale. Calls `then` once the player has all of them and agrees to use them, but only if
// `screen` still exists by then. See AskBeforeHandingOver.
void EnsureMaterials(List<Ref<Orvo::MaterialItem>> materials, Ptr<SceneObject> screen, Action<> then);
