#pragma once
#include "engine/object/component.h"

// The pulsing mark above the facility that is the town's attraction. It takes half a second to appear and to disappear.
class CueAttraction final : public Component {
public:
    void AppearCue(Ptr<SceneObject> nestPoint);
    void DisappearCue();
    bool HasCue() const { return bool(cue); } // also true while the cue is disappearing

private:
    Ptr<SceneObject> cue;
    bool show = false;
    int tweenID = 0;
};
