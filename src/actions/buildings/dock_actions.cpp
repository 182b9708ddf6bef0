// Actions for the dock, and for the raft that is moored there.
#include "actions/buildings/building_actions.h"
#include "core/game/server_clock.h"
#include "features/buildings/building_popups.h"
#include "features/level_up/level_lock_widget.h"
#include "features/orders/raft/raft_wait_widget.h"
#include "features/orders/raft/raft_widget.h"
#include "protocol/craft.h"
#include "protocol/lookup.h"
#include "requests/town/building_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "state/town/building_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/building_object.h"
#include "world/buildings/slot_building_controller.h"
#include "world/deliveries/raft.h"
#include "world/effects/select_vfx.h"
#include "world/objects/identity.h"

using Blueprint::SlotBuildingType;

// The repair and shipping actions test the result for null before they use it.
static Ref<SlotBuildingData> DockAt(const InputTarget& tap) {
    return As<SlotBuildingData>(At(DataManager::Instance().Buildings, tap.ID()));
}

// Finds the row one grade above the present one within the same type and group. A dock of grade 0,
// for example, is repaired to grade 1. The result is empty at the highest grade, and the repair
// then isn't offered.
static Ref<Blueprint::SlotBuilding> RepairOf(const SlotBuildingData& dock) {
    const auto present = dock.BuildingRef;
    return FindRow<Blueprint::SlotBuilding>([&](auto& row) {
        return row.Type == present->Type && row.GroupID == present->GroupID && row.Grade == present->Grade + 1;
    });
}

class SlotBuildingActionRepair final : public TargetActionBaseWithNew<SlotBuildingActionRepair> {
public:
    SlotBuildingActionRepair() : TargetActionBaseWithNew(ActionButtonID::BuildingRepair) {}

    void Run() override {
        auto dock = DockAt(Context()->inputTarget);
        // The dock is looked up again rather than kept from Decide(), so it is tested again too.
        if (!dock || WidgetManager::Instance().IsActive(BuildingRepairWidget::Id)) return;
        UIManager::Instance().ChangeToGUIView<BuildingRepairWidget>(GUIViewOption::Default,
            [=](auto screen) { screen->SetTargetInfo(dock->BuildingId.No, dock->BuildingRef->ID); });
    }

private:
    void Decide(const InputTarget& tap) override {
        // Each step yields null if its condition fails, so the next one can rely on it: the
        // building is the player's own, has data, is neither locked nor unfinished, and has a
        // further grade.
        auto dock = tap.IsOfKindInOwnTown(IdentifierType::SlotBuilding) ? DockAt(tap) : nullptr;
        auto next = dock && !dock->IsLocked() && !dock->IsUnfinished() ? RepairOf(*dock) : nullptr;
        // Passes on the level that the next grade requires, not that of the present grade.
        if (next) SetActionActiveFromLevel(next->LevLimit);
    }
};
TARGET_ACTION(SlotBuildingActionRepair, 19)

class DockActionShipStuff final : public TargetActionBaseWithNew<DockActionShipStuff> {
public:
    DockActionShipStuff() : TargetActionBaseWithNew(ActionButtonID::ShipStuff) {}

    // Turns a tap on the moored raft into a tap on the dock, because Decide() and Run() work with
    // the dock's data.
    void FilterTarget(Ptr<SceneObject>& target, Ptr<Identity>& identity) override {
        auto raft = target ? target->Get<Raft>() : nullptr;
        // A raft that isn't anchored stays its own target. The leading :: matters, since there are
        // two enums called RaftState: the raft in the scene uses the global one, its data the one
        // compared in Run().
        if (!raft || raft->GetState() != ::RaftState::Anchored) return;
        auto dock = BuildingManager::Instance().FindByType(SlotBuildingType::Dock);
        // Tested before anything is assigned, so target and identity are either both replaced or
        // both left alone.
        if (!dock || !dock->Object) return;
        target = dock->Object->object;
        identity = target->Get<Identity>();
    }

    void Run() override {
        auto& data = DataManager::Instance();
        auto raft = data.Raft.Get();
        auto dock = DockAt(Context()->inputTarget);
        // While the raft's data is missing or locked, the dock only shows the visual effect.
        if (!raft || raft->IsLocked() || !dock) return BuildingActions::PlayTouchVFX(*Context());
        // The level is checked only for visitors. An owner below it goes straight on to the
        // screens below.
        if (!data.IsInMyTown() && data.MyAvatar->Level < RaftData::RequiredLevel())
            return WidgetManager::Instance()
                .Show<LevelLockWidget>(Context()->target())
                ->SetUseLevelLimit(RaftData::RequiredLevel(), L10N(dock->BuildingRef)->ExtName);
        // An open raft shows the same screen to owners and visitors. Otherwise, the owner sees the
        // waiting screen, and a visitor gets a message that depends on whether the raft is still
        // waiting.
        if (raft->IsOpen())
            Open(RaftWidget::Id);
        else if (data.IsInMyTown())
            Open(RaftWaitWidget::Id);
        else
            TellVisitor(raft->State == Orvo::RaftState::Waiting ? "Shipping_NoRaft" : "Shipping_Closed");
    }

private:
    void Decide(const InputTarget& tap) override {
        auto dock = tap.idType() == IdentifierType::SlotBuilding ? DockAt(tap) : nullptr;
        // Leaves an unfinished dock to SlotBuildingActionSelect, which shows its construction
        // time.
        if (!dock || dock->IsUnfinished()) return;
        auto& row = *dock->BuildingRef;
        // A dock of grade 0 can't ship anything yet, so it needs its first repair before this
        // action applies. The town doesn't matter here, so visitors can use the dock too.
        if (row.Type == SlotBuildingType::Dock && row.Grade > 0 && !row.Dummy) SetActionRunAsDefault();
    }

    static void Open(const char* screen) {
        if (!WidgetManager::Instance().IsActive(screen))
            UIManager::Instance().ChangeToGUIView(screen, GUIViewOption::Default);
    }

    // No screen opens for the visitor, so the dock is deselected to leave nothing selected behind
    // the message.
    static void TellVisitor(const std::string& textID) {
        WidgetManager::Instance().Alert(AlertMessageType::Info, textID);
        UIManager::Instance().DeselectObject();
    }
};
TARGET_ACTION(DockActionShipStuff, 20)

class SlotBuildingActionSelect final : public TargetActionBaseWithNew<SlotBuildingActionSelect> {
public:
    SlotBuildingActionSelect() : TargetActionBaseWithNew(ActionButtonID::SlotBuildingSelect) {}

    void Run() override {
        // Doesn't return here: outside the player's own town, Select() then adds the visual effect
        // and sends nothing.
        if (!DataManager::Instance().IsInMyTown())
            WidgetManager::Instance().Alert(AlertMessageType::Info, "Shipping_NoDock");
        // Looks the dock up at the tap and keeps it in the callback, because the request needs the
        // building's number, which sendComplete isn't given.
        BuildingActions::Select(*Context(), [dock = DockAt(Context()->inputTarget)] {
            return NetworkHelper::SendSlotBuildingComplete(int(dock->BuildingId.No));
        });
    }

private:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::SlotBuilding) SetActionRunAsDefault();
    }
};
TARGET_ACTION(SlotBuildingActionSelect, 21)
