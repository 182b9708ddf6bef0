/*
 * Times the main map: loading it, finding paths, changing and testing its grid, and drawing it.
 * The map has to be loaded first, because the other measurements use the grid system and the
 * scene's camera. Paths are requested through the game's own path finder and answered while frames
 * run, so the cost of a frame is measured separately and subtracted.
 */
#include "app/sample_game.h"
#include "app/sample_map.h"
#include "bench.h"
#include "core/game/game_manager.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/display.h"
#include "protocol/town.h"
#include "world/cached_scene_objects.h"
#include "world/camera/camera_controller.h"
#include "world/graph/t_grid_graph.h"
#include "world/grid/grid_system.h"
#include "world/grid/prop_grids.h"

static double MillisOfWay(Vec3 from, Vec3 to) {
    auto walker = SceneObject::Create("Walker")->Add<PropGrids>();
    // These frames are the baseline. One of them is subtracted from each search, so if an answer
    // takes two frames, the second one still counts.
    double frame = bench::Micros(20, [] { Scene::RunFrame(0); });
    double withSearch = bench::Micros(20, [&] {
        bool answered = false;
        // The request answers through its callback, so the loop runs frames of zero length until
        // the flag is set.
        PathFinder::Request(
            walker, GridSystem::Instance().PathGraphOf(true), from, to, [&](auto&) { answered = true; });
        while (!answered) Scene::RunFrame(0);
    });
    return (withSearch - frame) / 1000;
}

static void MeasureGrid() {
    auto& grids = GridSystem::Instance();
    bench::ReportAtMost("a path across the map, guild to far beach", MillisOfWay({-58, 0, -36}, {60, 0, 58}), 2, "ms");
    bench::ReportAtMost("a path across the map, beach to pond", MillisOfWay({-60, 0, 58}, {18, 0, -33}), 2, "ms");

    auto house = Instantiate(ParseTemplate("House -30,0,30  @PropGrids cells=########*8 gridOccupant=PathObstacle"));
    double placed = bench::Micros(200, [&] { grids.SetOccupied(true, house->Get<PropGrids>()); });
    bench::ReportAtMost("updating the cells and the graph for an object of 8 x 8", placed / 1000, 0.2, "ms");
    // The placement test below uses the same spot, -30, 30, which must be free again by then.
    grids.UnsetOccupied(true, house->Get<PropGrids>());

    auto area = New<Orvo::GrSize>();
    area->Width = area->Height = 8;
    bool fits = true;
    double test =
        bench::Micros(10'000, [&] { fits &= grids.IsPlaceable(true, -30, 30, Blueprint::Direction::East, area); });
    bench::ReportAtMost("placement test of 8 x 8 free cells", fits ? test : 1e9, 5, "us");
}

static void MeasurePictures() {
    gfx::Display display(/*headless=*/true);
    auto camera = GameManager->Scene->CameraController;
    auto draw = [&] {
        display.Draw();
        // Reading the picture back belongs to the timed work.
        display.Read();
    };
    camera->SetLookAtGround({-27, 0, -10});
    camera->FlushCamera();
    // Measured alone, so that what only the first frame has to do doesn't raise the average below.
    bench::Info("first frame of the map", bench::MicrosOnce(draw) / 1000, "ms");
    bench::Info("a frame of the square", bench::Micros(10, draw) / 1000, "ms");
    camera->ApplyPreset(E_CAMERA_STATE::BirdsEye);
    camera->FlushCamera();
    bench::Info("a frame from the bird's-eye view", bench::Micros(10, draw) / 1000, "ms");
}

BENCHMARK_OF(map) {
    StartSampleGame();
    bench::Info("loading the main map", bench::MicrosOnce([] { ShowSampleMap(1, /*ownerLevel=*/100); }) / 1000, "ms");
    MeasureGrid();
    MeasurePictures();
}
