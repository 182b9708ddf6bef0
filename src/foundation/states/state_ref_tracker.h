#pragma once
#include "engine/object/scene_object.h"

// Provides a scene object that exists only while a state is active, so that callbacks can be bound to it.
class StateRefTracker final : public Obj {
public:
    Ptr<SceneObject> On() {
        if (!refTarget) refTarget = SceneObject::Create("StateRefTracker");
        return refTarget;
    }
    void Off() {
        if (refTarget) DestroyNow(refTarget);
    }

private:
    Ptr<SceneObject> refTarget;
};
