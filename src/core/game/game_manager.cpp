#include "core/game/game_manager.h"
#include "core/events/local_clock.h"
#include "core/events/world_event_manager.h"
#include "core/game/manager_base.h"
#include "engine/object/component.h"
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

void GameState::Start() {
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

// TODO the scene's life: Awake, the world, unloading, the application's events
