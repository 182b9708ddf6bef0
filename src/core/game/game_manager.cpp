#include "core/game/game_manager.h"
#include "core/events/world_event_manager.h"
#include "core/game/game_main.h"
#include "core/game/in_game_tools.h"
#include "core/game/manager_base.h"
#include "engine/object/component.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/time/local_clock.h"
#include "platform/console/log_channels.h"
#include "state/account_info.h"
#include "state/connection_info.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"

GameState::GameState()
    : Scene(New<CachedSceneObjects>()), Account(New<AccountInfo>()), Connection(New<ConnectionInfo>()),
      applicationFocusedAt(LocalClock::Now()), applicationUnfocusedAt(applicationFocusedAt) {}

GameState::~GameState() = default;

void GameState::RegisterManager(SceneType scope, IManager& manager) {
    mgrs.push_back({scope, &manager, dynamic_cast<IUpdatable*>(&manager)});
}

// A scene's own kind; any kind of town scene counts as all of them.
SceneType GameState::ScopeMask() const { return IsTownScene() ? SceneType::Town : CurrentScene; }

static SceneType TypeOfScene(const std::string& name) {
    struct {
        const char* start;
        SceneType type;
    } types[] = {{"Frontend", SceneType::FrontendMenu}, {"Download", SceneType::Download},
        {"Avatar", SceneType::Avatar}, {"Prologue", SceneType::Prologue}, {"Town", SceneType::TownIdle},
        {"MapTool", SceneType::MapTool}};
    for (auto& t : types)
        if (name.starts_with(t.start)) return t.type;
    return SceneType::None;
}

// An object that outlasts all scenes, made by the first one.
template<class T> static void EnsureTools(Ptr<T>& tools, const std::string& name, const char* log) {
    if (tools) return;
    auto object = Instantiate(LoadTemplate(name));
    object->name = name;
    Scene::Keep(object);
    tools = object->template Get<T>();
    LCon::Log(log);
}

void GameState::Awake(Ptr<Component> main) {
    SceneMain = main;
    CurrentScene = TypeOfScene(::Scene::Name());
    LCon::Log("----- GameManager.Awake @{0} -----", Name(CurrentScene));
    EnsureTools(GameMain, "Game Main", "\"Game Main\" Tools created"); // fills the registry
    EnsureTools(Tools, "In-Game Tools", "In-Game Tools created");
    for (size_t i = 0; i < mgrs.size(); ++i) {
        if (TakesPart(mgrs[i])) Guard("GameManager.Awake", [&] { mgrs[i].manager->Awake(); });
    }
}

void GameState::Start() {
    LCon::Log("----- GameManager.Start @{0} -----", Name(CurrentScene));
    for (size_t i = 0; i < mgrs.size(); ++i) {
        if (TakesPart(mgrs[i])) Guard("GameManager.Start", [&] { mgrs[i].manager->Start(); });
    }
}

void GameState::Update() {
    for (size_t i = 0; i < mgrs.size(); ++i) {
        auto [scope, manager, updatable] = mgrs[i];
        bool everywhere = (int32_t(scope) & ~int32_t(SceneType::Town)) != 0;
        if (updatable && (scope & CurrentScene) == CurrentScene && (everywhere || IsTownActive()))
            Guard("GameManager.Update", [&] { updatable->Update(); });
    }
}

bool GameState::IsTownJobReady() const { return bool(DataManager::Instance().Town); }

void GameState::SetCurrentTownScenePhase(::TownScenePhase phase) { TownScenePhase = phase; }

void GameState::SetCurrentSceneType(SceneType sceneType) { CurrentScene = sceneType; }

void GameState::SetSingleMode(bool sendEvent) {
    NetSync = NetSyncMode::Single;
    if (sendEvent) WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::GAME_MODE_CHANGED);
}

void GameState::SetMultiMode(bool sendEvent) {
    NetSync = NetSyncMode::Multi;
    if (sendEvent) WorldEventManager::Instance().SendEvent(E_WORLD_EVENT::GAME_MODE_CHANGED);
}

// TODO the world, unloading, the application's events
