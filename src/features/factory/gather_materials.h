// Materials for a recipe, a skin or a skill, from the stores or for crystals.
#pragma once
#include "engine/object/scene_object.h"
#include "protocol/names.h"

// Runs `then` when the player has them all and parts with them, if `screen` still exists by then: see HandOver.
void GatherMaterials(List<Ref<Orvo::MaterialItem>> materials, Ptr<SceneObject> screen, Action<> then);
