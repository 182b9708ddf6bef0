// What the effects that go with a character have in common.
#pragma once
#include "engine/object/scene_object.h"

Ptr<SceneObject> EffectGroupOf(Ptr<SceneObject> character); // its child "_FX", made when it is missing
