// The group of the effects that move with a character.
#pragma once
#include "engine/object/scene_object.h"

Ptr<SceneObject> EffectGroupOf(Ptr<SceneObject> character); // the character's child "_FX", created if it is missing
