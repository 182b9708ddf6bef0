/*
 * Measures how long the renderer takes for a scene of 3,000 houses and trees with the sample town
 * and the HUD added, seen from two camera places. A single frame function advances the scene,
 * draws it and waits for OpenGL, and each measurement moves the camera before running it. The
 * visible objects are counted right after each measurement, while the camera is still in its
 * place.
 */
#include "app/sample_data.h"
#include "bench.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include "engine/render/camera.h"
#include "engine/render/display.h"
#include "engine/render/library.h"
#include "engine/render/light.h"
#include "engine/render/mesh_renderer.h"
#include "ui/framework/widget_manager.h"

static Ptr<Camera> BuildTown(int count) { // rows of houses and trees
    const char* kinds[] = {"House", "Tree", "Tree"};
    int side = int(std::ceil(std::sqrt(count)));
    for (int i = 0; i < count; ++i) {
        auto o = SceneObject::Create("x");
        // For 3,000 objects side is 55, so x runs from -108 to 108 and z from 0 to 216.
        o->position = {float(i % side - side / 2) * 4, 0, float(i / side) * 4};
        o->SetAngles({0, float(i * 90 % 360), 0});
        o->Add<MeshFilter>([&](auto& f) { f.mesh = Library::Model(kinds[i % 3]); });
        o->Add<MeshRenderer>();
    }
    SceneObject::Create("Sun")->Add<Light>()->object->SetAngles({50, 20, 0});
    auto o = SceneObject::Create("Camera");
    o->SetAngles({45, 0, 0});
    return o->Add<Camera>();
}

BENCHMARK_OF(render) {
    gfx::Display display(true);
    auto camera = BuildTown(3000);
    CreateSamplePlayerAndTown();
    WidgetManager::Instance().Start();
    WidgetManager::Instance().Show("Main HUD Widget");
    auto frame = [&] {
        Scene::RunFrame(1 / 60.f);
        display.Draw();
        glFinish();
    };
    auto measure = [&](Vec3 place) {
        camera->object->position = place;
        // This frame isn't timed, so the first one after the camera's jump doesn't count.
        frame();
        return bench::Micros(10, frame) / 1000;
    };
    auto inSight = [] { return double(std::ranges::count_if(Renderer::All(), &Renderer::IsVisible)); };
    bench::ReportAtMost(
        "a frame of 3,000 town objects and the HUD, from the player's height", measure({0, 20, 60}), 16, "ms");
    bench::Info("  objects in sight", inSight(), "");
    bench::ReportAtMost("the same from high above", measure({0, 160, -60}), 16, "ms");
    bench::ReportAtLeast("  objects in sight", inSight(), 3000, "");
}
