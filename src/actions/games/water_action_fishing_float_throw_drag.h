#pragma once
#include "ui/states/target_actions/drag_drop_to_town.h"
#include "ui/states/target_actions/target_action.h"

// A float that is dragged from the chooser onto the fishing spot, and thrown there. It is never offered for a tap.
class WaterActionFishingFloatThrowDrag final : public TargetActionBase, public ITargetActionDraggable {
public:
    // Locked if the player's level is too low for the float.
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
