#pragma once
#include "app/sample_map.h"
#include "core/game/game_manager.h"
#include "screen_test.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"

// A player in the main town, on its real map but without buildings: ground, colliders, cells, graph, camera and sky. If
// a few cells without ground are enough, drawn_map.h is faster.
class TownMapTest : public ScreenTest {
protected:
    static constexpr int MainMap = 1, Newcomer = 1, Veteran = 30; // for a veteran, crossing and bridges are open

    explicit TownMapTest(int ownerLevel = Newcomer) { ShowSampleMap(MainMap, ownerLevel); }

    GridSystem& grids = GridSystem::Instance();
    CachedSceneObjects& scene = *GameManager->Scene;
};
