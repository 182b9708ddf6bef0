// The only action for farm plots that is created by a screen.
#pragma once
#include "ui/states/working/work_drag.h"

// Plants a seed that the player drags from the seed bar over the plots. It is locked if the player's level is too low.
class FarmActionSeedCropDrag final : public TargetActionBase, public WorkDrag {
public:
    FarmActionSeedCropDrag(InputTarget plot, Ref<Blueprint::Stuff> seed);
    ~FarmActionSeedCropDrag() override;

    ITargetActionDraggable* GetDraggable() override { return State() == ActionState::Inactive ? nullptr : this; }
    void DragMove(Ptr<SceneObject> handle) override;

private:
    void Decide(const InputTarget& tap) override;
    Ref<WorkStateBase> NewWork() const override;

    const Ref<Blueprint::Stuff> stuffRef;
};
