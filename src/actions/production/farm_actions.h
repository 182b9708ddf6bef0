// The only action for farm plots that a screen creates itself.
#pragma once
#include "ui/states/working/work_drag.h"

// A seed of the seed bar, which is dragged from there over the plots. It is locked if the player's level is too low.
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
