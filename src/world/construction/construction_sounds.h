// What is heard at building sites.
#pragma once
#include "engine/object/scene_object.h"

namespace ConstructionSounds {
void PlaySite(Ptr<SceneObject> site); // one has been begun, or touched
void PlayFanfare(Ptr<SceneObject> thing);
}
