/*
 * Shows the dock as broken or whole and keeps its HUD tip in step with the raft. Watch ties
 * Refresh to the player's goods and to the raft's own changes, and Refresh books one more run for
 * the time the raft closes. UpdateDockState stands apart from this cycle: its caller decides which
 * model is visible.
 */
#include "world/deliveries/dock.h"
#include "core/game/game_manager.h"
#include "engine/object/component_type.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/orders/raft_data.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/slot_building_controller.h"
#include "world/cached_scene_objects.h"
#include "world/effects/level_lock.h"
#include "world/effects/tip_icon_manager.h"
#include "world/scene/ground.h"

COMPONENT(Dock, WatchfulProp, (broken, unbroken))

Ptr<Dock> Dock::OfTown() {
    auto ground = GameManager->Scene ? GameManager->Scene->GetGround() : nullptr;
    return ground && ground->dock ? ground->dock->Get<Dock>() : nullptr;
}

void Dock::UpdateDockState(bool dockIsBroken) {
    broken->SetActive(dockIsBroken);
    unbroken->SetActive(!dockIsBroken);
}

void Dock::Start() {
    WatchfulProp::Start();
    if (GameManager->IsMapToolMode()) return;
    GetOrAdd<LevelLock>()->ShowUntilLevel(RaftData::RequiredLevel(), {.height = 3.5f, .big = true});
}

void Dock::Watch() {
    auto& data = DataManager::Instance();
    RefreshOn(data.MyAvatar->Stuff->ChangedAt);
    RefreshOn(data.MyAvatar->Seed->ChangedAt);
    // Switch follows whichever raft is current, so a replaced raft needs no new subscription.
    // Without a raft, a stream of an empty date stands in for its changes.
    RefreshOn(data.Raft.AsStream().Switch(
        [](Ref<RaftData> raft) { return raft ? raft->ChangedAt.AsStream() : Value<DateTime>().AsStream(); }));
}

void Dock::Refresh() {
    auto& data = DataManager::Instance();
    auto raft = data.Raft.Get();
    auto& me = *data.MyAvatar;
    bool invites =
        raft && (data.IsInMyTown() ? raft->CanFillBox(me) || raft->HasUnacceptedHelp() : raft->WantsHelpOf(me));
    auto& tips = TipIconManager::Instance();
    invites ? tips.Show(Blueprint::TipIconType::SlotBuilding, object) : tips.Hide(Blueprint::TipIconType::SlotBuilding);
    if (auto building = BuildingManager::Instance().FindByType(Blueprint::SlotBuildingType::Dock))
        building->UpdateActionMark();
    // Closing is a matter of time, so no change in the data need announce it.
    if (raft) RefreshAt(raft->WillCloseAt);
}
