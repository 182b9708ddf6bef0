#pragma once
#include "core/game/instance_id.h"
#include "core/game/scene_type.h"
#include "engine/object/date_time.h"
#include "engine/object/per_game.h"
#include "engine/rx/value.h"
#include <vector>

class Component;
class GameMain;
class InGameTools;
class EntryMetaInfo;
struct AccountInfo;
struct AppStatistics;
struct CachedSceneObjects;
struct ConnectionInfo;
struct IManager;
struct IUpdatable;
class ProtocolLogger;
enum class E_WORLD_EVENT : int32_t;

// The client's central object: holds shared objects and registers and updates the managers.
//   GameManager->Scene->FXGroup      if (GameManager->IsTownActive()) ...
class GameState final : public Obj {
public:
    GameState();
    ~GameState() override;

    Ptr<::GameMain> GameMain;
    Ptr<Component> SceneMain;
    Ptr<InGameTools> Tools;
    Ref<CachedSceneObjects> Scene;
    Ref<AppStatistics> AppStats;
    Ref<EntryMetaInfo> EntryMeta;
    DateTime EntryMetaUpdatedAt;
    Ref<AccountInfo> Account;
    Ref<ConnectionInfo> Connection;
    Ref<ProtocolLogger> Logger;
    DateTime applicationFocusedAt, applicationUnfocusedAt;
    bool applicationQuitting = false;

    SceneType CurrentScene = SceneType::None;
    Value<::TownScenePhase> TownScenePhase;
    Value<NetSyncMode> NetSync;

    void RegisterManager(SceneType scope, IManager& manager);
    // The main component of each scene calls these three.
    void Awake(Ptr<Component> main);
    void Start();
    void Update();

    bool IsMapToolMode() const { return CurrentScene == SceneType::MapTool; }
    bool IsTownScene() const { return (CurrentScene & SceneType::Town) != SceneType::None; }
    bool IsTownActive() const { return TownScenePhase.Get() == TownScenePhase::Loaded; }
    bool IsTownJobReady() const; // true: a town's data is loaded, and jobs can change it
    int32_t GetMapType() const { return currentMapType; }

    void SetCurrentTownScenePhase(::TownScenePhase phase);
    void SetTownConfigured();
    void SetCurrentSceneType(SceneType sceneType);
    void SetCurrentScene(int64_t townID, int32_t townRefID, InstanceID buildingID, int32_t buildingRefID,
        InstanceID interiorID, int32_t interiorRefID, int64_t interiorOwnerID);
    void SetIndoorMode(bool indoorMode);
    void SetSingleMode(bool sendEvent) { SetNetSync(NetSyncMode::Single, sendEvent); }
    void SetMultiMode(bool sendEvent) { SetNetSync(NetSyncMode::Multi, sendEvent); }
    // Sends the event, and returns when all listeners have been notified.
    void OnSceneEvent(E_WORLD_EVENT ev, std::string log, Ref<Obj> args);

    void InitWorldScene();
    void PreloadWorldInObjectPool();
    void RebuildWorldScene(int32_t mapType);
    void UnloadWorldScene();

    void UnloadIndoor();
    void UnloadOutdoor();
    void UnloadTown(bool switchTown);
    void UnloadGame();
    void UnloadUnusedAssets(bool forced, bool emptyPool);
    void UnloadUnusedAssetsAfterUnloadWorld();

    void OnApplicationFocus(bool focus);
    void OnApplicationPause(bool pause);
    void OnApplicationQuit();
    void Quit();
    void LoadLevel(std::string sceneName);
    void Logout();
    void SetPushReward(std::string rewardKey);

private:
    struct ManagerSlot {
        SceneType scope;
        IManager* manager;
        IUpdatable* updatable; // null: isn't updated every frame
    };
    void SetNetSync(NetSyncMode mode, bool sendEvent);
    void RecordSceneEvent(std::string event);
    std::vector<IManager*> ManagersOfScene() const; // the managers that take part in the current scene
    void Unload(const char* hook, Fn<void(IManager&)> call);

    std::vector<ManagerSlot> mgrs; // in the order they are updated
    int32_t currentMapType = 0;
};
inline PerGame<GameState> GameManager;
