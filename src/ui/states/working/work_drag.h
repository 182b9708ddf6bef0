#pragma once
#include "ui/states/target_actions/drag_drop_to_town.h"
#include "ui/states/target_actions/target_action.h"

class WorkStateBase;

// For an action whose button is dragged over objects, which a work state collects:
//   class FarmActionHarvestCrop final : public TargetActionBaseWithNew<FarmActionHarvestCrop>, public WorkDrag {
//       ITargetActionDraggable* GetDraggable() override { return this; }
//       Ref<WorkStateBase> NewWork() const override { return New<UIStateCropHarvest>(); }
class WorkDrag : public ITargetActionDraggable {
public:
    void DragStart() override;
    void DragMove(Ptr<SceneObject> handle) override;
    void DragRelease(Ptr<SceneObject> surface) override;
    bool HasEnded() const override;

protected:
    ~WorkDrag() = default;
    virtual Ref<WorkStateBase> NewWork() const = 0;

private:
    Ptr<WorkStateBase> work; // the state of the latest drag; null once that is destroyed
};
