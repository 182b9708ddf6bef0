#pragma once
#include "engine/object/component.h"

// The swinging part of a seat. Who sits there swings with it, and waits for it to come to rest.
class TraitPropFXActorSwing : public Component { // TODO the swinging
public:
    Ptr<SceneObject> swingPart;
    bool playing = false, swingMoving = false;

    void Play() { playing = swingMoving = true; }
    void Stop() { playing = false; }
    bool IsSwingMove() const { return swingMoving; }
};
