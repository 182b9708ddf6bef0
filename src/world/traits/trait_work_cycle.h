#pragma once
#include "engine/object/component.h"

// Shows a machine working or idle. Must be on the object of a ClipPlayer with the clips idle01, start, produce and end.
// A "start" or "end" clip is played completely before the opposite one begins. If SetWorking is called while the object
// is inactive, the change is shown when it is active again.
class TraitWorkCycle final : public Component {
public:
    Ptr<SceneObject> particle; // active while the machine is working; may be null

    void SetWorking(bool works);
    bool IsWorking() const { return wanted; }

    void OnEnable() override;

private:
    Routine Follow();
    // Plays the clip from the beginning. Returns its length, or 0 if there is no such clip.
    float Play(const std::string& clipName);

    Ptr<Running> following;
    bool wanted = false;
    bool shown = false; // whether the clips show the machine working, or are changing to that
};
