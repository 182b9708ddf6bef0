// How the models of animals and creatures get their clips, and change between them.
#pragma once
#include "engine/object/scene_object.h"

class ClipPlayer;

namespace AnimalClips {
// The player on the model's root, switched on. One without clips gets those of the template "Animations/" + setName.
Ptr<ClipPlayer> Give(Ptr<SceneObject> model, int bundleNumber, const std::string& setName);

// Fades into the clip; with `reset` it begins at once. Gives the seconds after which the next one may begin; 0 when
// there is no such clip.
float Change(ClipPlayer& anim, const std::string& clipName, bool reset, float crossFadeTime);
}
