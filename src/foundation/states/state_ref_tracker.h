#pragma once
#include "engine/object/scene_object.h"

// Gives a state a scene object, which lasts as long as the state: callbacks are bound to it.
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
