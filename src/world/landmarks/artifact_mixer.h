#pragma once
#include "world/landmarks/watchful_prop.h"
#include "world/traits/trait_work_cycle.h"

class ArtifactMixerData;

// The machine that mixes artifacts. It moves while it is working. Its marks show the owner that a reward is ready, and
// visitors that they can help. Without an ArtifactMixerData for this area, the machine stands still.
class ArtifactMixer final : public WatchfulProp {
public:
    static Ref<ArtifactMixerData> DataOfThisArea(); // null: the area has no mixer

    void Start() override;
    void OnDisable() override;

private:
    void Watch() override;
    void Refresh() override;
    void UpdateCompleteItem(bool waits);
    void UpdateHelpState(bool wantsHelp);

    Child<TraitWorkCycle> anim{"DRT/SKEL"};
    Ptr<SceneObject> completeWidget, canHelp;
};
