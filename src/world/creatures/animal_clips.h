// Assigns animation clips to the models of animals and creatures, and switches between them.
#pragma once
#include "engine/object/scene_object.h"

class ClipPlayer;

namespace AnimalClips {
// Enables and returns the ClipPlayer on the model's root. If it has no clips, it gets those of the template
// "Animations/" + setName.
Ptr<ClipPlayer> PrepareClipPlayer(Ptr<SceneObject> model, int bundleNumber, const std::string& setName);

// Fades into the clip or, with `reset`, starts it immediately. Returns how many seconds to wait before the next clip,
// or 0 if there is no such clip.
float Play(ClipPlayer& anim, const std::string& clipName, bool reset, float crossFadeTime);
}
