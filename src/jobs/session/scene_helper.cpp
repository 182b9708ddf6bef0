/*
 * Starts the journeys between scenes and tears the game down when the player leaves it. Changes
 * within a town first check the UI state, then start the curtain and queue two jobs: one that
 * waits for the curtain and one that builds the scene. Journeys to another town go through
 * UIStateTownLeave instead. The ways out of the game share LeaveGame, which empties and pauses the
 * job queue before the next level is loaded.
 */
#include "jobs/session/scene_helper.h"
#include "app/scenes/download_scene_main.h"
#include "app/startup/game_flow.h"
#include "characters/presence/avatar_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/resources/resource_helper.h"
#include "engine/object/scene.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/login_jobs.h"
#include "jobs/session/town_switch_jobs.h"
#include "net/network_manager.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/warp_context.h"
#include "state/town/town_data.h"
#include "ui/framework/overlays/ui_scene_transition.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/input/input_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/ui_state_idle.h"
#include "ui/states/views/ui_state_town_leave.h"
#include "ui/states/views/ui_state_transition.h"
#include "world/environment/sky_manager.h"
#include <algorithm>
#include <array>

namespace {
constexpr char transitionTag[] = "SceneTransition";

bool IsChangingScene() {
    auto state = UIManager::Instance().GetCurrentState();
    return state == UIState::Transition || state == UIState::TransitionPre;
}

// Stricter than IsChangingScene: an open GUI view also counts. SwitchTown and VisitHouse use this
// check, while VisitBuilding and LeaveBuilding can start from an open view.
bool IsBusy() { return IsChangingScene() || UIManager::Instance().GetCurrentState() == UIState::GUIView; }

// The order matters: the fade must have begun before the wait job looks at its state, and the wait
// must be queued ahead of `job`, or the scene would change in plain sight.
void ChangeBehindCurtain(SceneTransitionMode mode, Routine job) {
    SceneHelper::GetSceneTransition()->FadeOut(mode);
    JobHelper::Push(Jobs::WaitFadeOutCompletion());
    JobHelper::Push(job);
}

void LeaveFor(int64_t townID, int32_t townRefID, bool tryVisitHouse) {
    // Checked before anything changes, so the player simply stays in the current town and sees the
    // alert.
    if (DataManager::Instance().IsBlockUser(townID)) {
        UIManager::Instance().ChangeToBasicState();
        WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "BlackList_NotiIadded");
        return;
    }
    SkyManager::Instance().HideRoseRain();
    UIManager::Instance().ChangeState(New<UIStateTownLeave>(townID, townRefID, tryVisitHouse));
}

// Notifies all listeners while the old scene still exists. No job runs until the next scene has loaded.
void LeaveGame() {
    UIManager::Instance().ChangeState(New<UIStateIdle>());
    NetworkManager::Instance().EndAuthSessions();
    auto before = New<WorldSceneData>(*DataManager::Instance().GetWorldScene());
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::SCENE_BEFORE_CHANGING, {before, true});
    // Delivers the event now rather than later, when the scene would already be unloaded.
    WorldEventManager::Instance().FlushEvents();
    JobHelper::Clear();
    // The job that was running may have left the queue locked, as VisitTown does.
    JobHelper::Unlock();
    JobHelper::Pause();
    // Uses Find rather than Get, which would create a transition just to destroy it.
    if (auto transition = SceneHelper::FindSceneTransition()) transition->DestroyAll();
    GameManager->UnloadGame();
}
}

namespace SceneHelper {
// The type of the second argument selects the overload: `true` asks for the house, while 1 names
// an area.
void LeaveTown(int64_t townID, bool tryVisitHouse) { LeaveFor(townID, /*townRefID=*/0, tryVisitHouse); }

void LeaveTown(int64_t townID, int32_t townRefID) { LeaveFor(townID, townRefID, /*tryVisitHouse=*/false); }

// The town stays the same, so its current ID is used and no new town bag is passed.
void SwitchTown(int32_t townRefID, Ref<WarpContext> warpCtx) {
    if (IsBusy()) return;
    ChangeBehindCurtain(SceneTransitionMode::Wait_VisitTown,
        Jobs::ConfigureTownJob(DataManager::Instance().Town->ID, townRefID,
            /*townBag=*/nullptr, /*visitIndoor=*/false, warpCtx, Jobs::TownEntry::AreaSwitch));
}

// The result is true even if the call was ignored, so it doesn't tell whether the visit has begun.
bool VisitHouse(Ref<WarpContext> warpCtx) {
    if (!IsBusy())
        ChangeBehindCurtain(SceneTransitionMode::Wait_EnterBuilding, Jobs::VisitHouseJob(/*visitTown=*/false, warpCtx));
    return true;
}

bool VisitBuilding(InstanceID buildingID, Ref<WarpContext> warpCtx) {
    using enum IdentifierType;
    // The count is 0 or 1 and becomes a bool. A house is not in the list because VisitHouse
    // handles it; for other types nothing happens.
    bool hasDoor = std::ranges::count(std::array{Shop, Aquarium, BeautyShop, CraftShop}, buildingID.Type);
    if (hasDoor && !IsChangingScene())
        ChangeBehindCurtain(
            SceneTransitionMode::Wait_EnterBuilding, Jobs::VisitBuildingJob(buildingID, /*visitTown=*/false, warpCtx));
    return true;
}

void LeaveBuilding(Ref<WarpContext> warpCtx) {
    if (IsChangingScene()) return;
    // Read now, while the player is still inside, because houses and other buildings have
    // different jobs for leaving.
    bool isHouse = DataManager::Instance().GetWorldScene()->InteriorID.Type == IdentifierType::HouseInterior;
    ChangeBehindCurtain(SceneTransitionMode::Wait_LeaveBuilding,
        isHouse ? Jobs::LeaveHouseJob(warpCtx) : Jobs::LeaveBuildingJob(warpCtx));
}

// The curtain may still be falling when a visit fails, so the fade-in is queued behind the wait.
// The basic state returns when the fade-in has finished. The queue must be running for this to
// work.
void RollbackLoadingScreen() {
    if (auto me = DataManager::Instance().MyAvatar) me->WarpCtx = nullptr; // meant for the other town
    JobHelper::Push(Jobs::WaitFadeOutCompletion());
    JobHelper::Push(Action<>([] { GetSceneTransition()->FadeIn([] { UIManager::Instance().ChangeToBasicState(); }); }));
}

void BackToFrontendMenu() {
    LCon::Log("SCENE_BEFORE_CHANGING (@BackToFrontendMenu)");
    ZentroAdapter::TraceLogout();
    ZentroAdapter::EndGameServer();
    ZentroAdapter::LogoutUser();
    LeaveGame();
    GameFlow::Dispose();
    GameManager->Account->Reset();
    GameManager->LoadLevel("FrontendMenu");
}

void LoadDownloadScene() {
    // Remembered before LeaveGame unloads the game, and handed to the download scene below.
    auto from = GameManager->CurrentScene;
    LCon::Log("SCENE_BEFORE_CHANGING (@LoadDownloadScene)");
    GameFlow::DisposeVisitTown(); // otherwise a journey that has just begun would continue during or after the download
    LeaveGame();
    DownloadSceneMain::ComeFrom() = from;
    GameManager->LoadLevel("Download");
}

void LoadAvatarScene() { GameManager->LoadLevel("AvatarScene"); }

void LoadPrologueScene() { GameManager->LoadLevel("Prologue"); }

Ptr<UISceneTransition> GetSceneTransition() {
    if (auto transition = FindSceneTransition()) return transition;
    auto object = ResourceHelper::SpawnTemplate(E_BUNDLE_TYPE::UtilityObject, "UI Scene Transition", nullptr);
    // The tag is how FindSceneTransition recognizes the object. Without it, the next call would
    // create a second curtain.
    object->tag = transitionTag;
    return object->Get<UISceneTransition>();
}

Ptr<UISceneTransition> FindSceneTransition() {
    auto found = Scene::ObjectsWithTag(transitionTag);
    return found.empty() ? nullptr : found[0]->Get<UISceneTransition>();
}

void SwitchToSceneTransition() {
    InputManager::Instance().Enable2DInput();
    UIManager::Instance().ChangeState(New<UIStateTransition>());
    GetSceneTransition()->Show();
    // The curtain is already down, so a job in WaitFadeOutCompletion must not wait for a fade.
    WidgetManager::Instance().sceneFXState = SceneFXState::Idle;
}

// SavePosition comes first because prePos is then read from the avatar. PlaceAvatar later compares
// preScene with the scene at hand to decide whether prePos still applies.
void SaveWhereabouts(WarpContext& context) {
    auto& data = DataManager::Instance();
    data.MyAvatar->SavePosition(AvatarManager::Instance().GetPlayerCharacter(), data.GetWorldScene()->InteriorID);
    context.preScene = *data.GetWorldScene();
    context.prePos = data.MyAvatar->Position;
}
}
