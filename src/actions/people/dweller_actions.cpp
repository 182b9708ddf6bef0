// Actions for the dwellers of the player's own town, and for their two signposts.
#include "actions/landmarks/level_refusal.h"
#include "features/dwellers/dweller_detail_widget.h"
#include "features/dwellers/dweller_mission_widget.h"
#include "features/dwellers/dweller_widget.h"
#include "features/dwellers/orders/dweller_order_widget.h"
#include "protocol/dweller.h"
#include "state/data_manager.h"
#include "state/tables/blueprint_storage.h"
#include "state/town/dweller_data.h"
#include "state/town/town_data.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/target_action.h"
#include "world/effects/select_vfx.h"

using Blueprint::PermitActionType;

static Ref<DwellerData> DwellerOf(InstanceID npc) { // null: the NPC isn't a dweller, or has moved away
    // Compares the NPC's number, narrowed to 32 bits, with the ID in each dweller's table row.
    for (auto& dweller : DataManager::Instance().Town->Dwellers)
        if (dweller->DwellerRef->ID == int32_t(npc.No)) return dweller;
    return nullptr;
}

// The kind and the town are tested first, so the list is searched for NPCs in the player's own
// town alone.
static bool IsDweller(const InputTarget& tap) {
    return tap.IsOfKindInOwnTown(IdentifierType::Npc) && DwellerOf(tap.ID());
}

// One of three actions that can apply to the same dweller. They call SetActionActive, which makes
// them available together, whereas the signposts below run their single action as the default.
class NpcActionDwellerInfo final : public TargetActionBaseWithNew<NpcActionDwellerInfo> {
public:
    NpcActionDwellerInfo() : TargetActionBaseWithNew(ActionButtonID::DwellerInfo) {}

    void Run() override {
        // Searched again although Decide has already found the dweller, who may have moved away
        // before the player chose this action. In that case the selection is cleared and no card
        // opens.
        auto dweller = DwellerOf(Context()->inputTarget.ID());
        UIManager::Instance().DeselectObject();
        if (dweller)
            UIManager::Instance().ChangeToGUIView<DwellerDetailWidget>(
                GUIViewOption::Default, [=](auto card) { card->groupID = dweller->GroupID; });
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (IsDweller(tap)) SetActionActive();
    }
};
TARGET_ACTION(NpcActionDwellerInfo, 4)

class NpcActionDwellerMission final : public TargetActionBaseWithNew<NpcActionDwellerMission> {
public:
    NpcActionDwellerMission() : TargetActionBaseWithNew(ActionButtonID::DwellerMission) {}

    void Run() override {
        // The same repeated search as for the card above, but this screen receives the dweller's
        // table row instead of the group ID.
        auto dweller = DwellerOf(Context()->inputTarget.ID());
        UIManager::Instance().DeselectObject();
        if (dweller)
            UIManager::Instance().ChangeToGUIView<DwellerMissionWidget>(
                GUIViewOption::Default, [=](auto screen) { screen->dwellerRef = dweller->DwellerRef; });
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (IsDweller(tap)) SetActionActive();
    }
};
TARGET_ACTION(NpcActionDwellerMission, 5)

class NpcActionDwellerOrder final : public TargetActionBaseWithNew<NpcActionDwellerOrder> {
public:
    NpcActionDwellerOrder() : TargetActionBaseWithNew(ActionButtonID::DwellerOrder) {}

    // Doesn't look up the dweller, because the order screen opens without being told who was
    // tapped.
    void Run() override {
        UIManager::Instance().DeselectObject();
        UIManager::Instance().ChangeToGUIView<DwellerOrderWidget>(GUIViewOption::Default);
    }

protected:
    void Decide(const InputTarget& tap) override {
        // Below the required level the action isn't offered at all, so Run needs no refusal. The
        // order signpost opens the same screen under the same permit, but it explains the missing
        // level.
        if (IsDweller(tap) && BlueprintStorage::CheckActionPermitLevel(PermitActionType::LuckyShop)) SetActionActive();
    }
};
TARGET_ACTION(NpcActionDwellerOrder, 6)

// ---- the signposts

// Opens the signpost's screen. In another player's town, the signpost only flashes.
template<class Screen> static void OpenAtSign(Ptr<SceneObject> sign, PermitActionType permit, const char* nameKey) {
    // The level matters at home only, so visitors never see a refusal.
    if (DataManager::Instance().IsInMyTown()) {
        if (RefuseBelowLevel(sign, permit, nameKey)) return;
        UIManager::Instance().ChangeToGUIView<Screen>(GUIViewOption::Default);
    }
    // Skipped after a refusal, which needs the sign to stay selected. At home, this runs once the
    // screen has been opened.
    UIManager::Instance().DeselectObject();
    SceneHelper::SelectVFX::PlayOnce(sign);
}

class CallDwellerSelect final : public TargetActionBaseWithNew<CallDwellerSelect> {
public:
    CallDwellerSelect() : TargetActionBaseWithNew(ActionButtonID::CallDwellerSelect) {}
    void Run() override {
        OpenAtSign<DwellerWidget>(Context()->target(), PermitActionType::DwellerInvitation, "FieldProp_CallDweller");
    }

protected:
    // Accepts the signpost in any town. OpenAtSign then separates the owner from visitors.
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::CallDweller) SetActionRunAsDefault();
    }
};
TARGET_ACTION(CallDwellerSelect, 85)

class CallDwellerOrderSelect final : public TargetActionBaseWithNew<CallDwellerOrderSelect> {
public:
    // Differs from the signpost above in the screen, the permit and the text key that it passes to
    // OpenAtSign.
    CallDwellerOrderSelect() : TargetActionBaseWithNew(ActionButtonID::CallDwellerOrderSelect) {}
    void Run() override {
        OpenAtSign<DwellerOrderWidget>(Context()->target(), PermitActionType::LuckyShop, "FieldProp_CallDwellerOrder");
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (tap.idType() == IdentifierType::CallDwellerOrder) SetActionRunAsDefault();
    }
};
TARGET_ACTION(CallDwellerOrderSelect, 86)
