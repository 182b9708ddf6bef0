// How things of the town show that they are chosen, or meant by a tutorial. What is missing is passed over.
#pragma once
#include "engine/object/scene_object.h"

class FarmController;

namespace SceneHelper::SelectVFX {
// A frame on the ground or a glow, as suits the thing, and a short hop unless somebody uses it. Until Stop.
void Play(Ptr<SceneObject> target, bool multiSelect);
void Stop(Ptr<SceneObject> target);
void Reset();                           // all frames go; the glows stay
void PlayOnce(Ptr<SceneObject> target); // a flash and the hop

void PlayGlowFX(Ptr<SceneObject> object, bool once); // these three on its model, the child "DRT"
void StopGlowFX(Ptr<SceneObject> object);
void PlayAnim(Ptr<SceneObject> object);
}

namespace SceneHelper::VFX {
void FadeOut(Ptr<SceneObject> object, float time);
}

// A frame around the thing, and an arrow over it; one at a time.
namespace SceneHelper {
void ShowFarmTutorialTarget(Ref<FarmController> farm);    // whose plot is loaded
void ShowFactoryTutorialTarget(Ptr<SceneObject> factory); // the scene object of its controller; may be none
void HideFarmTutorialTarget();
inline void HideFactoryTutorialTarget() { HideFarmTutorialTarget(); }
}
