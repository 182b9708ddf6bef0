/*
 * Leads the client's managers through the life of a scene, a town and the whole game. Managers are
 * registered with a scope of scene types; Awake and Start call those of the current scene, Update
 * calls the updatable ones, and the unload functions go through them in reverse. CurrentScene and
 * TownScenePhase decide who takes part, so unloading changes CurrentScene only after the managers
 * have been called. Focus, pause and quit are passed on to the network, the hub and the scripts in
 * a fixed order.
 */
#include "core/game/game_manager.h"
#include "app/game_main.h"
#include "core/config/game_config.h"
#include "core/events/world_event_manager.h"
#include "core/game/manager_base.h"
#include "core/jobs/job_helper.h"
#include "core/log/logger_manager.h"
#include "core/resources/resource_helper.h"
#include "core/resources/resource_manager.h"
#include "engine/app/application.h"
#include "engine/object/component.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/path/path_finder.h"
#include "engine/time/local_clock.h"
#include "engine/tween/tween.h"
#include "features/settings/setting_widget.h"
#include "foundation/log/log_channels.h"
#include "jobs/session/scene_helper.h"
#include "net/network_manager.h"
#include "platform/console/protocol_logger.h"
#include "platform/eventlog/event_log_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/in_game_tools.h"
#include "platform/native/crash_reporter.h"
#include "platform/native/notice_net_client.h"
#include "protocol/table.h"
#include "protocol/town.h"
#include "requests/avatar/level_reward_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"
#include "state/session/connection_info.h"
#include "state/session/player_local_data.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/ui_state_idle.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include <ranges>

// Both times start out equal, so a first gain of focus with no loss before it counts the time
// since this object was created. applicationFocusedAt has to stay declared before
// applicationUnfocusedAt, which is initialized from it.
GameState::GameState()
    : Scene(New<CachedSceneObjects>()), AppStats(New<AppStatistics>()), Account(New<AccountInfo>()),
      Connection(New<ConnectionInfo>()), Logger(New<ProtocolLogger>()), applicationFocusedAt(LocalClock::Now()),
      applicationUnfocusedAt(applicationFocusedAt) {
    Debug::AddLogger(Logger);
}

GameState::~GameState() = default;

void GameState::RegisterManager(SceneType scope, IManager& manager) {
    // The cast gives null for a manager that isn't IUpdatable, and Update then skips it. Only the
    // address is kept, so a manager has to live as long as it is used here.
    mgrs.push_back({scope, &manager, dynamic_cast<IUpdatable*>(&manager)});
}

// Returns the managers that take part in the current scene. In a town, these are the indoor and the outdoor ones.
std::vector<IManager*> GameState::ManagersOfScene() const {
    // Widens a town scene to the whole Town mask, so a hook such as UnloadIndoor also reaches
    // managers registered for outdoors only.
    SceneType scene = IsTownScene() ? SceneType::Town : CurrentScene;
    std::vector<IManager*> managers;
    for (auto& slot : mgrs)
        if ((slot.scope & scene) != SceneType::None) managers.push_back(slot.manager);
    return managers;
}

// Calls a manager. If it fails, logs the error, so that the other managers are still called.
template<class M, class F> static void Tell(M& manager, const char* hook, F call) {
    try {
        call(manager);
    } catch (...) {
        LogCaught((ClassName(dynamic_cast<const Obj&>(manager)) + "." + hook).c_str());
    }
}

static SceneType TypeOfScene(const std::string& name) {
    struct {
        const char* start;
        SceneType type;
    } types[] = {{"Frontend", SceneType::FrontendMenu}, {"Download", SceneType::Download},
        {"Avatar", SceneType::Avatar}, {"Prologue", SceneType::Prologue}, {"Town", SceneType::TownIdle},
        {"MapTool", SceneType::MapTool}};
    // Compares only the beginning, so "Town2" would give TownIdle; SetCurrentScene later chooses
    // between Indoor and Outdoor. No entry is the beginning of another, so their order doesn't
    // matter.
    for (auto& t : types)
        if (name.starts_with(t.start)) return t.type;
    return SceneType::None;
}

// Creates the object if it doesn't exist yet. It is kept when the scene changes.
template<class T> static void EnsureTools(Ptr<T>& tools, const std::string& name, const char* log) {
    if (tools) return;
    auto object = Instantiate(LoadTemplate(name));
    object->name = name;
    Scene::KeepThroughLoads(object);
    tools = object->template Get<T>();
    LCon::Log(log);
}

void GameState::Awake(Ptr<Component> main) {
    SceneMain = main;
    CurrentScene = TypeOfScene(::Scene::Name());
    LCon::Log("----- GameManager.Awake @{0} -----", Name(CurrentScene));
    ResourceHelper::Initialize();
    ResourceManager::Instance().Activate();
    EnsureTools(GameMain, "Game Main", "\"Game Main\" Tools created"); // registers the managers
    EnsureTools(Tools, "In-Game Tools", "In-Game Tools created");
    // CurrentScene selects the managers, and creating Game Main registers them, so both steps have
    // to come before this loop.
    for (IManager* m : ManagersOfScene()) Tell(*m, "Awake", [](IManager& m) { m.Awake(); });
}

void GameState::Start() {
    LCon::Log("----- GameManager.Start @{0} -----", Name(CurrentScene));
    for (IManager* m : ManagersOfScene()) Tell(*m, "Start", [](IManager& m) { m.Start(); });
}

void GameState::Update() {
    // Goes by index and copies the slot, because a manager registered during an Update could move
    // the vector's elements.
    for (size_t i = 0; i < mgrs.size(); ++i) {
        auto [scope, manager, updatable] = mgrs[i];
        // True if the scope has a bit outside Town. If Town were 0b0110, a scope of 0b0100 would
        // leave 0, so that manager would wait for an active town, while 0b1100 would leave 0b1000
        // and be updated without one.
        bool everywhere = (int32_t(scope) & ~int32_t(SceneType::Town)) != 0;
        // Here the scope has to contain all bits of CurrentScene, so indoors a manager for
        // outdoors only isn't updated, although ManagersOfScene includes it. If CurrentScene is
        // None, 0 == 0 holds for any scope, and the rest of the condition decides.
        if (updatable && (scope & CurrentScene) == CurrentScene && (everywhere || IsTownActive()))
            Tell(*updatable, "Update", [](IUpdatable& u) { u.Update(); });
    }
}

bool GameState::IsTownJobReady() const { return bool(DataManager::Instance().Town); }

void GameState::RecordSceneEvent(std::string event) {
    EventLogManager::Instance().SetSceneData(EventKeys::SceneEvent, std::move(event));
}

void GameState::SetCurrentTownScenePhase(::TownScenePhase phase) {
    TownScenePhase = phase;
    EventLogManager::Instance().SetSceneData(EventKeys::TownScenePhase, Name(phase));
}

void GameState::SetTownConfigured() {
    // The phase is set first, so that listeners of TOWN_CONFIGURED already find IsTownActive true.
    // The flush then notifies them before the widget is shown.
    SetCurrentTownScenePhase(TownScenePhase::Loaded);
    WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::TOWN_CONFIGURED);
    WorldEventManager::Instance().FlushEvents();
    WidgetManager::Instance().Show("Screen Effect Widget");
    if (!DataManager::Instance().IsInMyTown()) return;
    auto avatar = DataManager::Instance().MyAvatar;
    // Unequal levels mean that rewards are still to be collected: with RewardLevel 10 and Level
    // 12, the request carries 10 and 12.
    if (avatar->Level != avatar->RewardLevel) NetworkHelper::SendLevelRewardCollect(avatar->RewardLevel, avatar->Level);
}

void GameState::SetCurrentSceneType(SceneType sceneType) {
    CurrentScene = sceneType;
    EventLogManager::Instance().SetSceneData(EventKeys::SceneType, Name(sceneType));
}

void GameState::SetCurrentScene(int64_t townID, int32_t townRefID, InstanceID buildingID, int32_t buildingRefID,
    InstanceID interiorID, int32_t interiorRefID, int64_t interiorOwnerID) {
    DataManager::Instance().SetCurrentScene(
        townID, townRefID, buildingID, buildingRefID, interiorID, interiorRefID, interiorOwnerID);
    // The map tool keeps its own scene type. Going on would set CurrentScene to Indoor or Outdoor,
    // and IsMapToolMode would become false.
    if (IsMapToolMode()) return;
    bool indoor = interiorID != InstanceID::InvalidID;
    SetIndoorMode(indoor);
    CurrentScene = indoor ? SceneType::Indoor : SceneType::Outdoor;
    Scene->CameraController->isOutdoor = !indoor;
}

void GameState::SetIndoorMode(bool indoorMode) { Scene->SetIndoorMode(indoorMode); }

void GameState::SetNetSync(NetSyncMode mode, bool sendEvent) {
    // Set before the event is sent, so listeners see the new mode. The event is only queued here,
    // not flushed.
    NetSync = mode;
    if (sendEvent) WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::GAME_MODE_CHANGED);
}

void GameState::OnSceneEvent(E_WORLD_EVENT ev, std::string log, Ref<Obj> args) {
    if (ev == E_WORLD_EVENT::SCENE_CHANGED) DataManager::Instance().SetSceneDataToBlackboard();
    RecordSceneEvent(std::move(log));
    WorldEventManager::Instance().SendEvent(ev, {args});
    WorldEventManager::Instance().FlushEvents();
}

void GameState::InitWorldScene() {
    ResourceHelper::Initialize();
    Scene->InitWorldScene();
}

// Loads the map, in the background if the settings allow that.
void GameState::PreloadWorldInObjectPool() {
    constexpr int32_t firstTownRef = 1; // where most players arrive
    auto town = Row<Blueprint::Town>(firstTownRef);
    if (!town) return;
    currentMapType = town->MapNo;
    Scene->PreloadWorldInObjectPool(currentMapType);
}

void GameState::RebuildWorldScene(int32_t mapType) {
    currentMapType = mapType;
    Scene->RebuildWorldScene(mapType);
}

void GameState::UnloadWorldScene() { Scene->UnloadWorldScene(); }

// Calls the managers in reverse order.
void GameState::Unload(const char* hook, Fn<void(IManager&)> call) {
    // The list is made before the first call, so a hook that changes CurrentScene doesn't change
    // which managers are still called.
    for (IManager* m : ManagersOfScene() | std::views::reverse) Tell(*m, hook, call);
}

void GameState::UnloadIndoor() {
    RecordSceneEvent("UnloadIndoor @" + Name(CurrentScene));
    Unload("UnloadIndoor", [](IManager& m) { m.UnloadIndoor(); });
    ResourceHelper::CompactObjectPool();
}

void GameState::UnloadOutdoor() {
    RecordSceneEvent("UnloadOutdoor @" + Name(CurrentScene));
    Unload("UnloadOutdoor", [](IManager& m) { m.UnloadOutdoor(); });
    ResourceHelper::CompactObjectPool();
}

void GameState::UnloadTown(bool switchTown) {
    // Makes IsTownActive false before anything is taken apart, so Update no longer calls managers
    // that are registered for town scenes only.
    SetCurrentTownScenePhase(TownScenePhase::Unactivated);
    PathFinder::ApplyChanges();
    if (DataManager::Instance().IsOutdoor())
        UnloadOutdoor();
    else
        UnloadIndoor();
    RecordSceneEvent("UnloadTown @" + Name(CurrentScene) + " SwitchTown=" + (switchTown ? "True" : "False"));
    Unload("UnloadTown", [=](IManager& m) { m.UnloadTown(switchTown); });
    UnloadWorldScene();
    CurrentScene = SceneType::TownIdle;
}

void GameState::UnloadGame() {
    UIManager::Instance().ChangeState(New<UIStateIdle>());
    if (IsTownScene()) {
        UnloadTown(/*switchTown=*/false);
        if (auto camera = Scene->CameraController) camera->DisableCamera(); // null: the town's scene was never set up
    }
    RecordSceneEvent("UnloadGame @" + Name(CurrentScene));
    Unload("UnloadGame", [](IManager& m) { m.UnloadGame(); });
    Tween::CancelAll();
    ResourceHelper::Uninitialize();
    // No scope overlaps None, so ManagersOfScene is empty until a scene type is set again, and a
    // second UnloadGame would call no manager.
    CurrentScene = SceneType::None;
}

void GameState::UnloadUnusedAssets(bool forced, bool emptyPool) {
    // The job may run after this function has returned, so it captures both flags by value.
    // emptyPool matters only if forced is true.
    JobHelper::Push([=] {
        if (forced)
            ResourceHelper::CompactObjectPool(emptyPool);
        else
            ResourceHelper::ScheduledCompactObjectPool();
        ResourceHelper::UnloadUnusedAssets(forced);
    });
}

void GameState::UnloadUnusedAssetsAfterUnloadWorld() {
    ResourceHelper::CompactObjectPool();
    ResourceHelper::UnloadUnusedAssets(/*forced=*/true);
}

void GameState::Quit() {
    LCon::Log("============================ GameManager.Quit ============================");
    Application::Quit();
}

void GameState::LoadLevel(std::string sceneName) {
    LCon::Log("LoadLevel {0}", sceneName);
    ::Scene::Load(sceneName);
}

static void DestroyDraggedCopies() {
    if (auto root = WidgetManager::Instance().GetUIDragRoot())
        for (auto& dragged : root->Children()) Destroy(Ptr<SceneObject>(dragged));
}

void GameState::OnApplicationFocus(bool focus) {
    DateTime now = LocalClock::Now();
    auto& network = NetworkManager::Instance();
    (focus ? applicationFocusedAt : applicationUnfocusedAt) = now;
    if (focus) {
        EventLogManager::Instance().SetSceneData(EventKeys::AppFocusTime, "");
        bool isOffline =
            network.GetConnectionState(TSocketType::TS) == ConnectionState::Disconnected && !network.GetAuthContext();
        if (IsTownScene() && isOffline) SceneHelper::BackToFrontendMenu();
    }
    QuillonHubMain::OnApplicationPause(!focus);
    network.OnApplicationFocus(focus);
    if (focus) {
        // applicationUnfocusedAt still holds the time of the last loss of focus, as only
        // applicationFocusedAt was set above. Focus lost at 12:00:00 and regained at 12:05:00
        // gives 300 seconds.
        double away = (now - applicationUnfocusedAt).Seconds();
        if (away > GameConfig::Network->UnfocusedTimeInSecToRestartGame) SceneHelper::BackToFrontendMenu();
    } else {
        if (IsTownActive()) DestroyDraggedCopies();
        NoticeNetClient::Close();
    }
    ScriptManager::OnApplicationFocus(focus);
}

void GameState::OnApplicationPause(bool pause) {
    if (!pause && IsTownActive())
        WidgetManager::Instance().TryWith<SettingWidget>([](auto widget) { widget->UpdatePushView(); });
    QuillonHubMain::OnApplicationPause(pause);
    ScriptManager::OnApplicationPause(pause);
}

void GameState::OnApplicationQuit() {
    LoggerManager::Instance().Shutdown();
    // From here on KeepsLog in game_main.cpp returns false, so what the unloading below logs isn't
    // sent to the LoggerManager, which has just been shut down.
    applicationQuitting = true;
    UIManager::Instance().ChangeState(New<UIStateIdle>());
    ResourceHelper::StopObjectPooling();
    NetworkManager::Instance().OnApplicationQuit();
    UnloadGame();
    QuillonHubMain::DisconnectHub();
    // Has to come before applicationQuitting is reset, or the subscription could pass lines to the
    // LoggerManager again.
    GameMain->UnregisterLogCallback();
    CrashReporter->catchesExceptions = false;
    applicationQuitting = false;
}

void GameState::Logout() { DataManager::Instance().Local->DeleteUserData(); }

// Remembers the reward that a tapped notification promises. Players get it when they enter their own town. If they are
// already there, they have to log in again.
void GameState::SetPushReward(std::string rewardKey) {
    using enum PlayerLocalData::Key;
    auto local = DataManager::Instance().Local;
    // Ignores an empty key and repeats. If PushReward_ID holds "A", another "A" ends here, while
    // "B" goes on and replaces it, since one key is kept at a time.
    if (rewardKey.empty() || rewardKey == local->Get(PushReward_Last_ID, "") ||
        rewardKey == local->Get(PushReward_ID, ""))
        return;
    // Stored before the connection is closed, so the key is still there at the next login.
    local->Set(PushReward_ID, rewardKey);
    if (!DataManager::Instance().IsInMyTown()) return;
    NetworkManager::Instance().CloseTownServer();
    SceneHelper::BackToFrontendMenu();
}
