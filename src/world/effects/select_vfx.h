// How a thing of the town shows that it is chosen.
#pragma once
#include "engine/object/scene_object.h"

namespace SceneHelper::SelectVFX {      // TODO the highlight, and the bounces of the other kinds
void PlayAnim(Ptr<SceneObject> target); // its part DRT bounces
}
