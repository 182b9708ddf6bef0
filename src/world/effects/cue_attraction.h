#pragma once
#include "engine/object/component.h"

// The pulsing mark above a facility that a quest points at. It takes half a second to come and to go.
class CueAttraction final : public Component {
public:
    void AppearCue(Ptr<SceneObject> nestPoint);
    void DisappearCue();
    bool HasCue() const { return bool(cue); } // also while it goes

private:
    Ptr<SceneObject> cue;
    bool show = false;
    int tweenID = 0;
};
