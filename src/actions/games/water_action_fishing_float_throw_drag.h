#pragma once
#include "ui/states/target_actions/drag_drop_to_town.h"
#include "ui/states/target_actions/target_action.h"

// A float that the player drags from the list of floats onto the fishing spot, to throw it there. A tap never offers
// this action.
class WaterActionFishingFloatThrowDrag final : public TargetActionBase, public ITargetActionDraggable {
public:
    // The action is locked if the player's level is too low for the float.
    WaterActionFishingFloatThrowDrag(InputTarget spot, int32_t itemRefID);

    ITargetActionDraggable* GetDraggable() override { return this; }
    void DragStart() override;
    void DragMove(Ptr<SceneObject> handle) override;
    void DragRelease(Ptr<SceneObject> surface) override;
    bool HasEnded() const override;

private:
    void Decide(const InputTarget& tap) override;
    Ref<UIContextActionButton> NewContext(const InputTarget& tap) override;

    const int32_t itemRefID;
    bool dragged = false; // the drag has reached the spot
};
