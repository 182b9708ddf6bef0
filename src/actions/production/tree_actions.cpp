// Actions for fruit trees.
#include "protocol/avatar.h"
#include "protocol/farm.h"
#include "protocol/money.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/production/tree_data.h"
#include "state/production/watering.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/working/tree_work_states.h"
#include "ui/states/working/work_drag.h"
#include "world/effects/select_vfx.h"
#include "world/production/trees/tree_manager.h"

// Returns null if the tap isn't on a tree, or is in another player's town.
static Ref<TreeController> OwnTree(const InputTarget& tap) {
    // The kind and the town are tested before the lookup, so the ID of something else never
    // reaches TreeManager. The lookup can fail as well, so callers must test the result.
    return tap.IsOfKindInOwnTown(IdentifierType::Tree) ? TreeManager::Instance().Find(tap.ID()) : nullptr;
}

// Cutting and planting both ask this, so they are offered for the same trees: wilted ones of the
// player's own that are not locked.
static bool IsOwnDeadTree(const InputTarget& tap) {
    auto tree = OwnTree(tap);
    return tree && !tree->IsLocked() && tree->Data->IsWilted();
}

// Makes the tree flash. Returns null if it no longer exists.
static Ref<TreeController> TouchTree(const InputTarget& tap) {
    // Both Run methods that call this do so before their own checks, so the selection is dropped
    // even when nothing else follows.
    UIManager::Instance().DeselectObject();
    SceneHelper::SelectVFX::PlayOnce(tap.target);
    return TreeManager::Instance().Find(tap.ID());
}

// Serves as its own draggable: GetDraggable returns this object, and NewWork supplies the UI state
// for the harvest.
class TreeActionHarvest final : public TargetActionBaseWithNew<TreeActionHarvest>, public WorkDrag {
public:
    TreeActionHarvest() : TargetActionBaseWithNew(ActionButtonID::TreeHarvest) {}
    ITargetActionDraggable* GetDraggable() override { return this; }
    void UpdateState() override { Decide(Context()->inputTarget); } // the tree may ripen while its menu is open

private:
    void Decide(const InputTarget& tap) override {
        auto tree = OwnTree(tap);
        if (!tree) return;
        // Growing is tested first, so a growing tree shows the inactive button with its reason
        // even while it is locked. A tree past that state needs to be unlocked and not wilted. If
        // it is locked or wilted, neither call is made.
        if (tree->Data->State() == TreeData::TreeState::Growing)
            SetActionInactive("Action_FruitGrows");
        else if (!tree->IsLocked() && !tree->Data->IsWilted())
            SetActionActive();
    }
    Ref<WorkStateBase> NewWork() const override { return New<UIStateTreeHarvest>(Context()->target()); }
};
TARGET_ACTION(TreeActionHarvest, 74)

class TreeActionCut final : public TargetActionBaseWithNew<TreeActionCut>, public WorkDrag {
public:
    TreeActionCut() : TargetActionBaseWithNew(ActionButtonID::TreeCut) {}
    ITargetActionDraggable* GetDraggable() override { return this; }

private:
    void Decide(const InputTarget& tap) override {
        if (IsOwnDeadTree(tap)) SetActionActive();
    }
    Ref<WorkStateBase> NewWork() const override { return New<UIStateTreeCut>(Context()->target()); }
};
TARGET_ACTION(TreeActionCut, 75)

// Replaces a dead tree with a new one.
class TreeActionPlant final : public TargetActionBaseWithNew<TreeActionPlant> {
public:
    TreeActionPlant() : TargetActionBaseWithNew(ActionButtonID::TreePlant) {}

    // The tests run from the limit to the crystals to the coins, and only the first that fails
    // shows its alert. With both currencies short, the player is told about the crystals alone.
    void Run() override {
        auto& ui = UIManager::Instance();
        auto& data = DataManager::Instance();
        auto tree = TouchTree(Context()->inputTarget);
        if (!tree) return;
        // The limit and both prices come from the row of the dead tree.
        auto row = tree->Data->TreeRef;
        // Reaching the limit already blocks planting, while having exactly the price is enough.
        // With a QuantityMax of 5, a count of 4 passes and 5 is refused. With a price of 10
        // crystals, 10 pass and 9 are refused.
        if (data.GetTreeCount(row->ID) >= row->QuantityMax)
            WidgetManager::Instance().Alert(AlertMessageType::Guidance, "Alert_Max_Tree");
        else if (data.MyAvatar->Money->Crystal() < row->Crystal) // checked here so that the axe isn't swung for nothing
            WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NotEnoughCrystal");
        else if (data.MyAvatar->Money->Coin() < row->Price)
            WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_NotEnoughCoin");
        else if (ui.GetCurrentState() != UIState::TreePlant)
            ui.ChangeState(New<UIStateTreePlant>(tree));
    }

private:
    void Decide(const InputTarget& tap) override {
        if (IsOwnDeadTree(tap)) SetActionActive();
    }
};
TARGET_ACTION(TreeActionPlant, 76)

// Makes the tree flash. In another player's town, the player also waters it.
class TreeActionSelect final : public TargetActionBaseWithNew<TreeActionSelect> {
public:
    TreeActionSelect() : TargetActionBaseWithNew(ActionButtonID::TreeSelect) {}

    void Run() override {
        auto& data = DataManager::Instance();
        auto tree = TouchTree(Context()->inputTarget);
        // In the player's own town, the flash is all that happens. The same goes for a wilted tree
        // in any town.
        if (!tree || !data.IsInAnotherPlayersTown() || tree->Data->IsWilted()) return;
        if (!BlueprintStorage::CheckActionPermitLevelAndHint(Blueprint::PermitActionType::Chinese_Help_TreeWater))
            return;
        // Without this token the method ends with no alert, unlike the refusal below.
        if (!data.MyAvatar->TokenList.contains(Blueprint::TokenType::TreeWater)) return;
        // The result is the alert to show, or null if the tree can be watered.
        if (auto* alert = Watering::WhyNotWaterTree(*tree->Data))
            WidgetManager::Instance().Alert(AlertMessageType::Prohibition, alert);
        else
            UIManager::Instance().ChangeState(New<UIStateTreeWater>(tree));
    }

private:
    // Accepts trees in any town, locked or not, and leaves it to Run to tell the towns apart.
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::Tree) SetActionRunAsDefault();
    }
};
TARGET_ACTION(TreeActionSelect, 77)
