// Builds a town in the town's scene, behind the curtain, and raises the curtain.
#include "core/config/game_config.h"
#include "core/events/scene_changed_event_args.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "jobs/production/farm_jobs.h"
#include "jobs/session/login_jobs.h"
#include "jobs/session/notice_jobs.h"
#include "jobs/session/scene_helper.h"
#include "jobs/session/town_switch_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "platform/eventlog/event_log_manager.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/login.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "requests/session/login_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/app_statistics.h"
#include "state/session/connection_info.h"
#include "state/session/warp_context.h"
#include "state/town/npc_town.h"
#include "state/town/town_data.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/framework/script/script_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"

namespace Jobs {
// TODO the owner's entries in the friend list and the profiles, friends who are online
static void SwitchToNewSceneContext(int64_t townID, int32_t townRefID, Ref<Orvo::TownBag> townBag) {
    auto& data = DataManager::Instance();
    GameManager->AppStats->VisitTown();
    GameManager->SetCurrentScene(townID, townRefID, InstanceID::InvalidID, 0, InstanceID::InvalidID, 0, 0);
    if (townBag) {
        GameManager->Connection->P2pGroupID = townBag->GroupId;
        data.NewTown(townID, townRefID, *townBag);
        if (data.IsInMyTown()) data.NewBlockedAvatars(townBag->BlockAvatarIdList);
        if (townBag->Resident) data.NewResident(townBag->Resident);
        EventLogManager::Instance().SetSceneData(EventKeys::TownRelation, Name(townBag->Relation));
        EventLogManager::Instance().SetSceneData(EventKeys::TownID, std::to_string(townID));
    } else
        data.Town->SetTownRefID(townRefID);
    EventLogManager::Instance().SetSceneData(EventKeys::TownRef, std::to_string(townRefID));
    GameManager->SetSingleMode(false);
}

static void PrepareDataFromTownBag(Ref<Orvo::TownBag> townBag) { // TODO the lemurs, the notice
    auto me = DataManager::Instance().MyAvatar;
    if (townBag) {
        me->SetFromTownBag(*townBag);
        SetDataFromTownBag(*townBag);
    } else
        me->ResetFromSwitchTown();
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Prepare);
}

// TODO the player, the grid, NPCs and all other kinds of things
static void SetupTownScene(Ref<Orvo::TownBag> townBag) {
    ApplyFarm();
    JobHelper::Push(Action<>(ApplyRealTimeNotice));
    JobHelper::Push(ApplyMaintenance());
    if (townBag) JobHelper::Push(CheckAssetUpdates(townBag->ClientResourceSeqNo));
}

static void OnFadedIn() { // TODO the road shop after a warp, tutorials, the lemur game, the NPCs of the main quest
    UIManager::Instance().ChangeToBasicState();
    if (GameConfig::CurrentSetting->UnloadUnusedAssetsMode >= 1) GameManager->UnloadUnusedAssets(true, false);
}

static Routine OpenOutdoors(WorldSceneData before) {
    GameManager->OnSceneEvent(E_WORLD_EVENT::SCENE_PREPARING, "SCENE_PREPARING (@ConfigureTownJob)",
        New<OutdoorSceneChangedEventArgs>(before));
    YIELD();
    EventLogManager::Instance().SetSceneData(EventKeys::SceneEvent, "TOWN_CONFIGURED (@ConfigureTownJob)");
    GameManager->SetTownConfigured();
    GameManager->OnSceneEvent(
        E_WORLD_EVENT::SCENE_CHANGED, "SCENE_CHANGED (@ConfigureTownJob)", New<OutdoorSceneChangedEventArgs>(before));
    YIELD();
    SceneHelper::GetSceneTransition()->FadeIn(OnFadedIn);
    NetworkHelper::SendTownLoadFinished(); // TODO not before the player has left the train
}

static void TraceArrival(TownEntry type) {
    if (type == TownEntry::GameStart) {
        ZentroAdapter::TraceLoading(LoadingType::EnterGame, LoadingStep::EnterGameEnd);
        ScriptManager::Call("OnEnterGameEnd");
    } else if (type == TownEntry::Visit) {
        ZentroAdapter::TraceLoading(LoadingType::SwitchTown, LoadingStep::SwitchTownEnd);
        ScriptManager::Call("OnSwitchTownEnd");
    }
}

Routine ConfigureTownJob(int64_t townID, int32_t activeTownRefID, Ref<Orvo::TownBag> townBag, bool visitIndoor,
    Ref<WarpContext> /*warpCtx*/, TownEntry type) {
    auto& data = DataManager::Instance();
    if (townBag && townID == GameConfig::Contents::NpcTownID) DataHelper::GetNpcTown(townBag);
    if (!townBag) GameManager->SetCurrentTownScenePhase(TownScenePhase::Unactivating);
    auto before = New<WorldSceneData>(*data.GetWorldScene());
    GameManager->OnSceneEvent(
        E_WORLD_EVENT::SCENE_BEFORE_CHANGING, "SCENE_BEFORE_CHANGING (@ConfigureTownJob)", before);
    if (!townBag) GameManager->UnloadTown(true);
    YIELD();
    SwitchToNewSceneContext(townID, activeTownRefID, townBag);
    YIELD();
    data.SetSceneDataToBlackboard();
    GameManager->RebuildWorldScene(Row<Blueprint::Town>(data.Town->TownRefID)->MapNo);
    do YIELD();
    while (!GameManager->Scene->IsWorldReady());
    GridSystem::Instance().LoadOutdoor(GameManager->GetMapType());
    PrepareDataFromTownBag(townBag);
    SetupTownScene(townBag);
    YIELD(); // TODO then the owner's picture, livestock, the reward of a notification, pending payments
    if (!visitIndoor) YIELD(OpenOutdoors(*before)); // else the job that follows opens the building

    // TODO the beginner's guide, notifications of events
    JobHelper::Push([type] { TraceArrival(type); });
    if (GameConfig::CurrentSetting->UnloadUnusedAssetsMode >= 2) JobHelper::Push(UnloadUnusedAssets());
}
}
