// Jobs that take the player through the door of a building. They build the new scene behind the curtain, and raise it.
#include "characters/base/character_base.h"
#include "characters/base/character_helper.h"
#include "characters/presence/avatar_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "features/quests/quest_manager.h"
#include "features/tutorials/cutscene_manager.h"
#include "foundation/log/log_channels.h"
#include "foundation/math/random.h"
#include "jobs/games/lemur_game_jobs.h"
#include "jobs/session/login_jobs.h"
#include "jobs/session/scene_change.h"
#include "jobs/session/scene_helper.h"
#include "jobs/session/town_switch_jobs.h"
#include "jobs/social/peer_jobs.h"
#include "protocol/town.h"
#include "requests/session/login_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/warp_context.h"
#include "state/town/house_data.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/action_points/trait_prop_action_point_lie.h"
#include "world/action_points/trait_prop_action_point_sit.h"
#include "world/buildings/building_manager.h"
#include "world/buildings/shop_controller.h"
#include "world/grid/grid_system.h"
#include "world/interiors/furniture_manager.h"
#include "world/interiors/house_interior_controller.h"
#include "world/interiors/interior_manager.h"

namespace Jobs {
// Must run before SwitchToRoom, because IsOutdoor has to describe the scene that is being left. A
// TownID of 0 means that there is no scene yet, so there is nothing to unload, and the scene type
// stays as it is.
static void ClearPrevScene() {
    auto& data = DataManager::Instance();
    if (data.GetWorldScene()->TownID == 0) return;
    if (data.IsOutdoor())
        GameManager->UnloadOutdoor();
    else
        GameManager->UnloadIndoor();
    GameManager->SetCurrentSceneType(SceneType::TownIdle);
}

static void SwitchToRoom(InstanceID buildingID, InstanceID interiorID) { // InvalidID: outdoors
    // A copy, because SetCurrentScene changes the scene that these values come from. The town and
    // its area stay the same, and only the room changes.
    const WorldSceneData here = *DataManager::Instance().GetWorldScene();
    // The interior's number serves as both row numbers below: interior 7 passes 7 twice.
    auto rowID = int32_t(interiorID.No);
    GameManager->SetCurrentScene(
        here.TownID, here.TownRefID, buildingID, rowID, interiorID, rowID, /*interiorOwnerID=*/0);
}

static void PushSendArrival() { JobHelper::Push(Action<>(SendArrival)); }

// completesArrival: the player has just arrived in this town, and this job must complete the arrival.
static void ReportArrival(bool completesArrival) {
    // A player who arrives by train gets the queued SendArrival here, because the load is reported
    // as finished only when they get off.
    if (completesArrival && !SceneChange::IsPlayerRiding())
        NetworkHelper::SendTownLoadFinished();
    else
        PushSendArrival();
}

// ---- going outdoors

static void PrepareBuildingThatWasLeft(InstanceID buildingID) {
    auto building = BuildingManager::Instance().Ctrls.GetOrNull(buildingID);
    // There is no controller if the player wasn't in a building or if the building is gone. Then
    // nothing needs to be prepared.
    if (!building) return;
    // If the model can't be loaded, the player must still get out, so the error ends here and the
    // shop's marks are updated anyway.
    Guard("the building that was left", [&] { // the player appears at its door
        building->Spawn();                    // the building may have been rebuilt in the meantime
        building->EnsureModelLoaded();
    });
    if (auto shop = As<ShopController>(building)) {
        shop->UpdateActionMark();
        shop->UpdateTimeCheck();
    }
}

static void OnFadedInOutdoors() {
    CutsceneManager::Instance().StartNextTutorial();
    UIManager::Instance().ChangeToBasicState();
    QuestManager::Instance().MainQuestNpcSetting();
    ApplyLemurGameStateAfterLeavingBuilding();
    SceneChange::UnloadAssetsIfConfigured();
}

// The name is taken by value, because the callers pass a temporary string, which would be gone
// when the coroutine resumes. completesArrival is only set if an arrival was meant to end indoors
// but the room couldn't be opened.
static Routine GoOutdoors(std::string jobName, Ref<WarpContext> warpCtx, bool completesArrival = false) {
    // Created before anything is unloaded, so that Before() still names the building after
    // SwitchToRoom has replaced it in the current scene.
    const SceneChange change(jobName);
    change.SendBeforeChanging();
    YIELD();
    ClearPrevScene();
    YIELD();
    SwitchToRoom(InstanceID::InvalidID, InstanceID::InvalidID);
    YIELD();
    PrepareBuildingThatWasLeft(change.Before().BuildingID);
    // Only someone leaving a house is placed by the context. For other buildings, it is dropped
    // here, but it still counts at the end, where it may start a train journey.
    SceneChange::PlaceAvatar(change.Before().BuildingID.Type == IdentifierType::House ? warpCtx : nullptr);
    LookViews::Instance().currentAvatarRT = LookViews::Instance().residentAvatarRT;
    YIELD();
    change.SendPreparing();
    YIELD();
    if (completesArrival) change.SetTownConfigured();
    change.SendChanged();
    YIELD();
    SceneHelper::GetSceneTransition()->FadeIn(OnFadedInOutdoors);
    ReportArrival(completesArrival);
    if (auto journey = As<WarpToTakeTrainContext>(warpCtx)) JobHelper::Push(TakeTrain(journey->townID));
}

Routine LeaveBuildingJob(Ref<WarpContext> warpCtx) { return GoOutdoors("LeaveBuildingJob", warpCtx); }

Routine LeaveHouseJob(Ref<WarpContext> warpCtx) { return GoOutdoors("LeaveHouseJob", warpCtx); }

// ---- going indoors

static void BuildRoom(Ref<InteriorData> interior) {
    // The room must exist first, because the grid is loaded from its cells and edges. An exception
    // from here is caught in GoIndoors, which then takes the player outdoors.
    auto room = InteriorManager::Instance().Spawn(interior);
    auto floor = room->GetIndoorGridData(), edges = room->GetIndoorEdgeData();
    GridSystem::Instance().LoadIndoor(floor.cells, floor.offset, edges.cells, edges.offset);
    if (auto house = As<HouseInteriorController>(room)) house->ApplyRoomDeco();
}

static void RestAtHome() {
    auto places = FurnitureManager::Instance().FindWith<TraitPropActionPointLie>();
    // Puts both kinds into one list, so that the draw is over all places: with 2 to lie on and 6
    // to sit on, lying has 2 of the 8 entries.
    for (auto& seat : FurnitureManager::Instance().FindWith<TraitPropActionPointSit>()) places.push_back(seat);
    auto player = AvatarManager::Instance().GetPlayerCharacter();
    if (!player) return;
    std::erase_if(places, [&](auto& place) { // leaves out places that the player couldn't get up from
        return !place->Object->GetTraitPropActionPoint()->GetStartPoint(player->object->WorldPosition());
    });
    // Must come before the draw, because an empty list has no entry to pick.
    if (places.empty()) return;
    auto place = places[size_t(Random::Range(0, int(places.size())))];
    CharacterHelper::SetPropAttached(player, place->Object->GetTraitPropActionPoint(), nullptr);
}

// Only a player who has just arrived in the town is put to rest, and this happens before the
// change is announced. A player who walks in from outdoors stays where PlaceAvatar has put them.
static Routine OpenHouse(SceneChange change, bool visitTown) {
    if (visitTown) {
        change.SetTownConfigured();
        YIELD();
        RestAtHome();
        if (!SceneChange::IsPlayerRiding()) NetworkHelper::SendTownLoadFinished();
    } else
        PushSendArrival();
    change.SendChanged();
    YIELD();
}

static Routine OpenBuilding(SceneChange change, bool visitTown) {
    // As in the house, the town is marked as configured before the change is announced, but the
    // arrival is reported only afterwards.
    if (visitTown) change.SetTownConfigured();
    change.SendChanged();
    YIELD();
    ReportArrival(/*completesArrival=*/visitTown);
}

static void OnFadedInIndoors() {
    UIManager::Instance().ChangeToBasicState();
    InstallLemurGame(); // a running game calls the player outdoors again
    SceneChange::UnloadAssetsIfConfigured();
}

static Routine GoOutdoorsWithAlert(std::string jobName, bool visitTown) {
    DataManager::Instance().MyAvatar->SpawnLoc = nullptr; // the saved position is inside the building
    // Passes visitTown on, so that the arrival in the town is still completed, although the
    // building can't be entered. The alert comes after the way out, when the curtain has begun to
    // rise.
    YIELD(GoOutdoors(jobName, nullptr, /*completesArrival=*/visitTown));
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Building_CannotEnter");
}

static Routine GoIndoors(std::string jobName, Ref<BuildingData> building, bool visitTown, Ref<WarpContext> warpCtx) {
    // Nothing has been unloaded or switched at this point. GoOutdoors does all of it under the
    // same job name.
    if (!building || !building->Interior()) {
        DCon::LogError("{0}: the town has no such room", jobName);
        YIELD(GoOutdoorsWithAlert(jobName, visitTown));
        co_return;
    }
    const SceneChange change(jobName);
    change.SendBeforeChanging();
    YIELD();
    ClearPrevScene();
    YIELD();
    SwitchToRoom(building->BuildingId, building->InteriorId);
    YIELD();
    SceneChange::PlaceAvatar(warpCtx);
    // On failure, the current scene is already the new room. The SceneChange in GoOutdoors
    // therefore records this building as the one being left, so its half-built room is unloaded
    // and the player appears at its door.
    if (!Guard(jobName.c_str(), [&] { BuildRoom(building->Interior()); })) {
        YIELD(GoOutdoorsWithAlert(jobName, visitTown));
        co_return;
    }
    LookViews::Instance().PrepareResidentAvatarPicture();
    YIELD();
    change.SendPreparing();
    YIELD();
    YIELD(As<HouseData>(building) ? OpenHouse(change, visitTown) : OpenBuilding(change, visitTown));
    // Comes last for houses and other buildings alike, once the change has been announced.
    SceneHelper::GetSceneTransition()->FadeIn(OnFadedInIndoors);
}

// Both jobs look for the building only when they run, because they may be created before its town has been loaded.
Routine VisitBuildingJob(InstanceID buildingID, bool visitTown, Ref<WarpContext> warpCtx) {
    // Being a coroutine itself is what delays the lookup. A plain return of GoIndoors would look
    // for the building when the job is created. If the building isn't found, GoIndoors gets null
    // and sends the player outdoors.
    YIELD(GoIndoors("VisitBuildingJob", At(DataManager::Instance().Buildings, buildingID), visitTown, warpCtx));
}

Routine VisitHouseJob(bool visitTown, Ref<WarpContext> warpCtx) {
    YIELD(GoIndoors("VisitHouseJob", DataManager::Instance().GetHouse(), visitTown, warpCtx));
}
}
