#pragma once
#include "engine/object/component.h"

// Beside a ClipPlayer with the clips idle01, start, produce and end: shows a machine at work or at rest. A start or an
// end is played out before the other one begins. What it is told while it is off holds when it comes on.
class TraitWorkCycle final : public Component {
public:
    Ptr<SceneObject> particle; // on while it works; may be none

    void SetWorking(bool works);
    bool IsWorking() const { return wanted; }

    void OnEnable() override;

private:
    Routine Follow();
    float Play(const std::string& clipName); // from its beginning; gives its length, 0 when there is no such clip

    Ptr<Running> following;
    bool wanted = false;
    bool shown = false; // what the clips show, or are on their way to
};
