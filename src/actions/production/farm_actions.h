// Of what can be done to a farm plot, the one action that a screen makes itself.
#pragma once
#include "ui/states/working/work_drag.h"

// One seed of the seed bar, which is dragged from there over the plots. Below the seed's level it is locked.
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
