#pragma once
#include "engine/object/component.h"

// The pulsing mark above a facility that a quest points at. It takes half a second to appear and to disappear.
class CueAttraction final : public Component {
public:
    void AppearCue(Ptr<SceneObject> nestPoint);
    void DisappearCue();
    bool HasCue() const { return bool(cue); } // also while it disappears

private:
    Ptr<SceneObject> cue;
    bool show = false;
    int tweenID = 0;
};
