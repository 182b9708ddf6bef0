// The sounds of building sites.
#pragma once
#include "engine/object/scene_object.h"

namespace ConstructionSounds {
void PlaySite(Ptr<SceneObject> site); // called when the site has been started or touched
void PlayFanfare(Ptr<SceneObject> thing);
}
