// Actions for picking shellfish and flowers in the player's own town. They are locked until the player has reached the
// level of the item.
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/table.h"
#include "state/data_manager.h"
#include "state/production/wildlife_data.h"
#include "state/town/field_object_data.h"
#include "ui/states/working/pick_states.h"
#include "ui/states/working/work_drag.h"
#include "world/pickups/flower_manager.h"
#include "world/pickups/shellfish_manager.h"

// Offers a button that is dragged over shellfish. Decide makes the offer, and NewWork supplies the
// picking state, starting from the tapped one.
class ShellfishGather final : public TargetActionBaseWithNew<ShellfishGather>, public WorkDrag {
public:
    ShellfishGather() : TargetActionBaseWithNew(ActionButtonID::WildShellfishGather) {}
    ITargetActionDraggable* GetDraggable() override { return this; }

private:
    void Decide(const InputTarget& tap) override {
        // The lookup by the full ID also serves as the type test: a tap on anything else finds no
        // controller.
        auto shellfish = ShellfishManager::Instance().Ctrls.GetOrNull(tap.ID());
        // A locked shellfish isn't offered, so it can't be picked twice.
        if (shellfish && !shellfish->IsLocked() && DataManager::Instance().IsInMyTown())
            SetActionActiveFromLevel(Row<Blueprint::Stuff>(shellfish->Data->ShellfishRef->Reward)->LevLimit);
    }
    Ref<WorkStateBase> NewWork() const override { return New<UIStateShellfishPick>(Context()->target()); }
};
TARGET_ACTION(ShellfishGather, 47)

class FlowerGather final : public TargetActionBaseWithNew<FlowerGather>, public WorkDrag {
public:
    FlowerGather() : TargetActionBaseWithNew(ActionButtonID::WildFlowerGather) {}
    ITargetActionDraggable* GetDraggable() override { return this; }

private:
    // Works like the shellfish action, but the level comes from another place. A flower's own ID
    // is also the ID of its item, while a shellfish names its item as a reward.
    void Decide(const InputTarget& tap) override {
        auto flower = FlowerManager::Instance().Ctrls.GetOrNull(tap.ID());
        if (flower && !flower->IsLocked() && DataManager::Instance().IsInMyTown())
            SetActionActiveFromLevel(Row<Blueprint::Stuff>(flower->Data->FlowerRef->ID)->LevLimit);
    }
    // The tapped flower is passed on as the starting point for the picking.
    Ref<WorkStateBase> NewWork() const override { return New<UIStateFlowerPick>(Context()->target()); }
};
TARGET_ACTION(FlowerGather, 48)
