// Builds a town in the town's scene, behind the curtain, and raises the curtain.
#include "characters/dialogs/dialog_manager.h"
#include "characters/npcs/npc_manager.h"
#include "characters/presence/avatar_manager.h"
#include "core/config/game_config.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/quests/quest_manager.h"
#include "features/tutorials/beginner_guide.h"
#include "features/tutorials/cutscene_manager.h"
#include "jobs/events/event_schedule_jobs.h"
#include "jobs/games/lemur_game_jobs.h"
#include "jobs/games/pond_fishing_jobs.h"
#include "jobs/guild/guild_chat_jobs.h"
#include "jobs/orders/raft_jobs.h"
#include "jobs/production/factory_jobs.h"
#include "jobs/production/farm_jobs.h"
#include "jobs/production/mixer_jobs.h"
#include "jobs/production/pickup_jobs.h"
#include "jobs/production/ranch_jobs.h"
#include "jobs/production/specialty_jobs.h"
#include "jobs/production/tree_jobs.h"
#include "jobs/production/wildlife_jobs.h"
#include "jobs/quests/daily_mission_jobs.h"
#include "jobs/session/login_jobs.h"
#include "jobs/session/notice_jobs.h"
#include "jobs/session/scene_change.h"
#include "jobs/session/scene_helper.h"
#include "jobs/session/town_switch_jobs.h"
#include "jobs/social/friend_jobs.h"
#include "jobs/social/left_things_jobs.h"
#include "jobs/social/mail_jobs.h"
#include "jobs/town/building_jobs.h"
#include "jobs/town/dweller_jobs.h"
#include "jobs/town/facility_jobs.h"
#include "jobs/town/field_deco_jobs.h"
#include "jobs/town/town_bag_jobs.h"
#include "jobs/town/town_change_jobs.h"
#include "platform/eventlog/event_log_manager.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/facility.h"
#include "protocol/friend.h"
#include "protocol/login.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "requests/session/login_requests.h"
#include "requests/social/gift_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include "state/session/app_statistics.h"
#include "state/session/connection_info.h"
#include "state/session/game_session_data.h"
#include "state/session/player_local_data.h"
#include "state/session/warp_context.h"
#include "state/social/friend_lists.h"
#include "state/social/social_data.h"
#include "state/town/npc_town.h"
#include "state/town/prop_manage_data.h"
#include "state/town/town_data.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/script/script_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/cached_scene_objects.h"
#include "world/creatures/animal_manager.h"
#include "world/grid/grid_system.h"
#include "world/pickups/flower_manager.h"
#include "world/pickups/shellfish_manager.h"
#include "world/sites/field_slot.h"
#include "world/sites/site_manager.h"

namespace Jobs {
// ---- the town's data

// Updates the friend list and the profile, because the town bag has newer data about the town's owner.
static void RefreshOwner(const Orvo::TownBag& townBag) {
    auto& data = DataManager::Instance();
    auto& owner = *townBag.Resident;
    // Comes first, because the profile at the end takes its preview from data.Resident. The friend
    // entry and the profile are only updated if they exist, so an owner who is neither a friend
    // nor has a loaded profile changes nothing but the resident.
    data.NewResident(townBag.Resident);
    if (auto entry = data.Friend->FindFriend(owner.AvatarId)) {
        entry->Relation = townBag.AvatarRelation;
        entry->LevelPoint = owner.LevelPoint;
        entry->Nickname = owner.Nickname;
    }
    if (auto profile = At(data.SocialInfos, owner.AvatarId)) profile->SetAvatarPreview(data.Resident);
}

// A null bag means that the player moves to another area of the town that is already loaded. The
// town's data then stays, and only its area changes. With a bag, the town's data is replaced as a
// whole.
static void SwitchToNewSceneContext(int64_t townID, int32_t townRefID, Ref<Orvo::TownBag> townBag) {
    auto& data = DataManager::Instance();
    GameManager->AppStats->VisitTown();
    // The invalid IDs and zeros stand for the outdoors: no building and no interior.
    GameManager->SetCurrentScene(townID, townRefID, InstanceID::InvalidID, 0, InstanceID::InvalidID, 0, 0);
    if (townBag) {
        GameManager->Connection->P2pGroupID = townBag->GroupId;
        data.NewTown(townID, townRefID, *townBag);
        // Must follow NewTown, because the question is whether the new town is the player's own.
        // In other towns, the player's block list is left as it is.
        if (data.IsInMyTown()) data.NewBlockedAvatars(townBag->BlockAvatarIdList);
        if (townBag->Resident) RefreshOwner(*townBag);
        EventLogManager::Instance().SetSceneData(EventKeys::TownRelation, Name(townBag->Relation));
        EventLogManager::Instance().SetSceneData(EventKeys::TownID, std::to_string(townID));
    } else
        data.Town->SetTownRefID(townRefID);
    EventLogManager::Instance().SetSceneData(EventKeys::TownRef, std::to_string(townRefID));
    data.GetWorldScene()->TownRefID = data.Town->TownRefID; // may be another area, if the requested one isn't open
    if (AvatarManager::Instance().HasOnlineFriends())
        GameManager->SetMultiMode(/*sendEvent=*/false);
    else
        GameManager->SetSingleMode(/*sendEvent=*/false);
}

static void PrepareDataFromTownBag(Ref<Orvo::TownBag> townBag) {
    auto me = DataManager::Instance().MyAvatar;
    // Without a bag, only the avatar's data is reset, since the town's data is still the one
    // loaded earlier. Both ways end in the Prepare phase.
    if (townBag) {
        me->SetFromTownBag(*townBag);
        SetDataFromTownBag(*townBag);
        SetRealTimeNoticeData(townBag->RealTimeNotice);
        SetLemurGameData(townBag->LemurSchedule, townBag->LemurGame);
        // A bag without this part leaves the earlier attraction data in place.
        if (townBag->FacilityAttraction)
            QuestManager::Instance().FacilityAttractionData = New<FacilityAttractionData>(townBag->FacilityAttraction);
    } else
        me->ResetFromSwitchTown();
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Prepare);
}

// ---- the scene

static void ShowPlacedThings() {
    ApplyHouse();
    ApplyShop();
    ApplyWarehouse();
    ApplySlotBuilding();
    ApplyAquarium();
    ApplyBeautyShop();
    ApplyLaboratory();
    ApplyCraftShop();
    ApplyFarm();
    ApplyRanch();

    ApplyFactory();
    ApplySpecialtyMaker();
    ApplyFieldDeco();
    ApplyTree();
    ApplyFacility();
    ApplyNamePlate();

    ApplyLetter();
    ApplyPackage();
    ApplyPosy();
    ApplyFriendGift();
}

// Indexes the scene's slots by their slotIndex. Clearing comes first, so that no slot of the
// previous scene remains, and without markers the map ends up empty. If two slots have the same
// index, the later one wins.
template<class Slot> static void CollectSlots(OrderedMap<int32_t, Ptr<Slot>>& slots) {
    slots.clear();
    if (auto markers = GameManager->Scene->FieldSlot)
        for (auto& slot : markers->GetAllInChildren<Slot>()) slots[slot->slotIndex] = slot;
}

static void ShowThingsOfSlots() {
    // Each map is refilled before the managers that follow it load their slots: field slots before
    // sites, shellfish and flowers, animal slots before animals. The things themselves are shown
    // only when all slots are loaded.
    CollectSlots(DataManager::Instance().FieldSlots);
    SiteManager::Instance().LoadSlots();
    ShellfishManager::Instance().LoadSlots();
    FlowerManager::Instance().LoadSlots();
    CollectSlots(DataManager::Instance().AnimalSlots);
    AnimalManager::Instance().LoadSlots();

    ApplyShellfish();
    ApplyAnimal();
    ApplyFlower();
}

static void SpawnPeople() {
    DialogManager::Instance().SpawnSystemTalk();

    AvatarManager::Instance().RemapAvatarID(DataManager::Instance().MyAvatar);
    NPCManager::Instance().Load();
    NPCManager::Instance().RegisterAgents();

    ApplyRaft();
}

// Runs the parts separately, so that an error in one of them, such as the mail, can't lock the player out of their own
// town forever.
template<class Work> static void Begin(const char* part, Work work) {
    // `work` may be a routine, a plain function or a lambda, which is why this is a template.
    // Guard gets the name of the part and keeps its error from stopping the parts that follow.
    Guard(part, [&] { JobHelper::Run(work); });
}

// Work that may wait is pushed to the queue, while the parts started with Begin are run from here.
// The bag is null if the player has only changed the area.
static void StartTownActivities(Ref<Orvo::TownBag> townBag) {
    auto& data = DataManager::Instance();
    JobHelper::Push(ApplyPondFishingActionCue());
    Begin("the pond contest", TrackPondFishingContest());
    JobHelper::Push([] { QuestManager::Instance().UpdateQuestNpcs(); });
    JobHelper::Push(SpawnActiveDwellers());
    JobHelper::Push(Action<>(ApplyRealTimeNotice));
    JobHelper::PushIf(data.GameSession->Maintenance, ApplyMaintenance());
    Begin("missions", DailyMissionAddJob());
    Begin("mail", ApplyMail(nullptr));
    Begin("gifts", ApplySocialMail(nullptr));

    if (townBag) Begin("the guild's chat", ApplyGuildChat());
    Begin("the visited towns", AddVisitData);
    Begin("the mixer", PrepareArtifactMixer());
    Begin("the treasure box", ApplyTreasureBox());
    Begin("the advert's letter", ApplyAdvertLetter);
    Begin("notices", DataHelper::CheckNoticeData);
    Begin("the lemur game", PrepareLemurGame());
    if (data.IsInMyTown()) Begin("the catalogue", [&] { data.PropInfo->RefreshDataList(); });
    // Needs the check, because it reads the sequence number from the bag.
    if (townBag) JobHelper::Push(CheckAssetUpdates(townBag->ClientResourceSeqNo));
}

static void SetupTownScene(Ref<Orvo::TownBag> townBag, Ref<WarpContext> warpCtx) {
    // The order matters: the outdoor grid is loaded before buildings, slots and people are added,
    // and the activities start last, when the town is populated. All of this expects the data from
    // PrepareDataFromTownBag and a world that is ready.
    SceneChange::PlaceAvatar(warpCtx);
    GridSystem::Instance().LoadOutdoor(GameManager->GetMapType());
    ShowPlacedThings();
    ShowThingsOfSlots();
    SpawnPeople();
    StartTownActivities(townBag);
}

// ---- the arrival

static void CollectPendingRewards() {
    auto& data = DataManager::Instance();
    // In another town, neither the saved reward is requested nor the payments are handled. Both
    // wait until the player arrives in their own town.
    if (!data.IsInMyTown()) return;
    std::string reward = data.Local->Get(PlayerLocalData::Key::PushReward_ID, "");
    if (!reward.empty()) NetworkHelper::SendNotificationReward(reward);
    JobHelper::Push(Action<>(ZentroAdapter::HandlePendingPayments));
}

static void OpenRoadShopWhenFree() {
    // Static, so that the lambda below can use the name without capturing it, and the text
    // outlives this function.
    static constexpr char stall[] = "RoadShop Widget";
    if (UIManager::Instance().GetUIStateBase()->ShowsScreen(stall)) return; // the player has already opened it
    JobHelper::PushUI(/*viaJob=*/false, [town = DataManager::Instance().Town] {
        auto& data = DataManager::Instance();
        // Checks again, because the job may run much later. If the player has gone to another
        // town, the captured town is no longer the current one. A change of area keeps the same
        // town object, so the shop still opens there, provided that the player is outdoors.
        if (data.Town == town && data.IsOutdoor()) UIManager::Instance().ChangeToGUIView(stall, GUIViewOption::Default);
    });
}

static void OpenRoadShopAfterWarp() {
    constexpr double delay = 0.5;
    // A reference, so that the assignment below clears the avatar's own context. Otherwise, the
    // shop would open again after the next fade-in. Contexts of other kinds are left untouched.
    auto& warpCtx = DataManager::Instance().MyAvatar->WarpCtx;
    if (!As<WarpToOpenRoadShop>(warpCtx)) return;
    warpCtx = nullptr;
    TimerManager::Instance().RunAfter(delay, Action<>(OpenRoadShopWhenFree));
}

static void OnFadedIn() {
    OpenRoadShopAfterWarp();
    CutsceneManager::Instance().StartNextTutorial();
    // If a lemur game is installed, the interface isn't reset to the basic state.
    if (!InstallLemurGame()) UIManager::Instance().ChangeToBasicState();
    QuestManager::Instance().MainQuestNpcSetting();
    SceneChange::UnloadAssetsIfConfigured();
}

// Takes the SceneChange by value, so that the coroutine has its own copy across the yields. The
// town is marked as configured before the change is announced, and the curtain rises only after
// both.
static Routine OpenOutdoors(SceneChange change) {
    change.SendPreparing();
    YIELD();
    change.SetTownConfigured();
    change.SendChanged();
    YIELD();
    SceneHelper::GetSceneTransition()->FadeIn(OnFadedIn);
    // If the player is on the train, this is sent when they get off.
    if (!SceneChange::IsPlayerRiding()) NetworkHelper::SendTownLoadFinished();
}

// Other kinds of entry, neither the start of the game nor a visit, are not traced.
static void TraceArrival(TownEntry type) {
    if (type == TownEntry::GameStart) {
        ZentroAdapter::TraceLoading(LoadingType::EnterGame, LoadingStep::EnterGameEnd);
        ScriptManager::Call("OnEnterGameEnd");
    } else if (type == TownEntry::Visit) {
        ZentroAdapter::TraceLoading(LoadingType::SwitchTown, LoadingStep::SwitchTownEnd);
        ScriptManager::Call("OnSwitchTownEnd");
    }
}

// Runs in steps behind the curtain: announce, unload, switch the IDs, rebuild the world, fill it,
// open it. With visitIndoor, it stops short of the opening: the town isn't marked as configured,
// the change isn't announced and the curtain stays down. The job that enters the building must do
// this, so it has to be told that the player is visiting the town.
Routine ConfigureTownJob(int64_t townID, int32_t activeTownRefID, Ref<Orvo::TownBag> townBag, bool visitIndoor,
    Ref<WarpContext> warpCtx, TownEntry type) {
    auto& data = DataManager::Instance();
    if (townBag && townID == GameConfig::Contents::NpcTownID) DataHelper::GetNpcTown(townBag);
    // The bag alone decides this: only a change of area comes without one. In that case, this job
    // must itself unload the area that the player leaves.
    const bool isTownSwitching = !townBag;
    if (isTownSwitching) GameManager->SetCurrentTownScenePhase(TownScenePhase::Unactivating);
    const SceneChange change("ConfigureTownJob");
    // Sent before the unloading, while the old scene still exists and its IDs are still current.
    change.SendBeforeChanging();
    if (isTownSwitching) GameManager->UnloadTown(/*switchTown=*/true);
    YIELD();
    SwitchToNewSceneContext(townID, activeTownRefID, townBag);
    YIELD();
    // Frees the responses that scripts received in earlier towns. Lua itself would wait too long, because it doesn't
    // know how large they are.
    if (auto scripts = ScriptManager::GetScript()) scripts->CollectGarbage();
    data.SetSceneDataToBlackboard();
    // Uses the area from the town's data instead of activeTownRefID, because the two differ if the
    // requested area isn't open.
    GameManager->RebuildWorldScene(Row<Blueprint::Town>(data.Town->TownRefID)->MapNo);
    // Yields at least once, and then for as long as the world needs. SetupTownScene must not run
    // earlier, since it looks for the slot markers in the new scene.
    do YIELD();
    while (!GameManager->Scene->IsWorldReady());
    PrepareDataFromTownBag(townBag);
    SetupTownScene(townBag, warpCtx);
    YIELD();
    LookViews::Instance().PrepareResidentAvatarPicture();
    MainHUDWidget::PreloadImages();
    YIELD();
    ApplyLivestock();
    CollectPendingRewards();
    if (!visitIndoor) YIELD(OpenOutdoors(change)); // for a visit indoors, the next job opens the building

    BeginnerGuide::SpawnBeginnerGuide();

    JobHelper::Push(InstallEventNotifications());
    // Copies `type`, because the pushed lambda may run when this coroutine has already ended.
    JobHelper::Push([type] { TraceArrival(type); });
    // Modes below 2 skip this step.
    if (GameConfig::CurrentSetting->UnloadUnusedAssetsMode >= 2) JobHelper::Push(UnloadUnusedAssets());
}
}
