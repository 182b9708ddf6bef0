#pragma once
#include "world/landmarks/watchful_prop.h"
#include "world/traits/trait_work_cycle.h"

class ArtifactMixerData;

// The machine that mixes artifacts. It shows whether it works, its owner that something waits, and a visitor that he can
// help. Without a model for this area it stands still.
class ArtifactMixer final : public WatchfulProp {
public:
    static Ref<ArtifactMixerData> DataOfThisArea(); // null: there is none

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
