#pragma once
#include "engine/object/scene_object.h"

// An object that lives as long as a state that has none of its own: callbacks are bound to it.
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
