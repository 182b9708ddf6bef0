// Highlights things in the town that are selected, or that a tutorial points at. Any `target` can be null.
#pragma once
#include "engine/object/scene_object.h"

class FarmController;

namespace SceneHelper::SelectVFX {
// Shows a frame on the ground or a glow, depending on the thing, until Stop is called. The thing also hops once, unless
// a character is using it.
void Play(Ptr<SceneObject> target, bool multiSelect);
void Stop(Ptr<SceneObject> target);
void Reset();                           // removes all frames, but not the glows
void PlayOnce(Ptr<SceneObject> target); // makes the thing flash and hop once

// These three functions affect the object's model, the child "DRT".
void PlayGlowFX(Ptr<SceneObject> object, bool once);
void StopGlowFX(Ptr<SceneObject> object);
void PlayAnim(Ptr<SceneObject> object);
}

namespace SceneHelper::VFX {
void FadeOut(Ptr<SceneObject> object, float time);
}

// Marks one thing at a time, with a frame around it and an arrow above it.
namespace SceneHelper {
void ShowFarmTutorialTarget(Ref<FarmController> farm);    // the farm's plot must be loaded
void ShowFactoryTutorialTarget(Ptr<SceneObject> factory); // does nothing if `factory` is null
void HideFarmTutorialTarget();
inline void HideFactoryTutorialTarget() { HideFarmTutorialTarget(); }
}
