/*
 * Builds a town map in one blocking call, without the usual loading jobs. The sample player and
 * town must exist already, since the town's ID is read here. The old map is unloaded before the
 * new one is built, and the grid is filled last because it reads the new terrain.
 */
#include "app/sample_map.h"
#include "app/sample_data.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "engine/object/scene.h"
#include "state/data_manager.h"
#include "state/town/resident_data.h"
#include "state/town/town_data.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/environment/sky_manager.h"
#include "world/grid/grid_system.h"
#include "world/terrain/map_plan.h"
#include "world/terrain/terrain.h"

void ShowSampleMap(int mapType, int ownerLevel) {
    auto& data = DataManager::Instance();
    auto& scene = *GameManager->Scene;
    LoadSampleScripts();
    if (!data.Resident) {
        data.Resident = New<ResidentData>();
        data.Resident->Nickname = "Farmer";
    }
    // Set before the map is rebuilt, because what stands on it depends on this level.
    data.Resident->Level = ownerLevel;
    if (!scene.TownCamera) GameManager->InitWorldScene();
    if (scene.Ground) GameManager->UnloadWorldScene();

    GameManager->SetCurrentScene(data.Town->ID, mapType, InstanceID::InvalidID, 0, InstanceID::InvalidID, 0, 0);
    // A reference to the shared setting, so the old value has to be put back after the rebuild.
    auto& loadsInBackground = GameConfig::CurrentSetting->AsyncLoading;
    bool didBefore = loadsInBackground;
    loadsInBackground = false; // the managers don't run here, so loading in the background would never finish
    GameManager->RebuildWorldScene(mapType);
    loadsInBackground = didBefore;
    GridSystem::Instance().LoadOutdoor(scene.Ground->GetInChildren<Terrain>()->Plan().Files());
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
    SkyManager::Instance().ChangeSky(E_SKY_STATE::Outdoor_ClearDay, 0);

    constexpr int untilFixturesStand = 3;
    // These frames have a length of zero, so objects get their updates without time passing.
    for (int frame = 0; frame < untilFixturesStand; ++frame) Scene::RunFrame(0);
    scene.CameraController->FlushCamera();
}
