// The sounds of building sites.
#pragma once
#include "engine/object/scene_object.h"

namespace ConstructionSounds {
void PlaySite(Ptr<SceneObject> site); // called when construction begins, or when the player taps the site
void PlayFanfare(Ptr<SceneObject> thing);
}
