/*
 * Measures ray casts, sphere casts and resting frames in a generated town. The counter n runs on
 * through all casts, so that successive ones start at different places.
 */
#include "bench.h"
#include "engine/object/scene.h"
#include "engine/physics/physics.h"
#include "engine/render/meshes/mesh.h"

namespace {
// Builds a town: 64 x 64 cells of uneven ground, with objects of all shapes.
void BuildTown(int things) {
    auto ground = New<Mesh>();
    // 64 cells need 65 vertices per side. Heights go from 0 to 0.6.
    for (int i = 0; i < 65 * 65; ++i) ground->vertices.push_back({float(i % 65), float(i % 7) / 10, float(i / 65)});
    for (uint32_t z = 0; z < 64; ++z)
        for (uint32_t i = z * 65; i < z * 65 + 64; ++i)
            for (uint32_t corner : {i, i + 65, i + 66, i, i + 66, i + 1}) ground->triangles[0].push_back(corner);
    ground->Apply();
    SceneObject::Create("Ground")->Add<MeshCollider>([&](auto& m) { m.mesh = ground; });
    auto town = SceneObject::Create("Town");
    // Starts at 1 because the ground is the first of the colliders.
    for (int i = 1; i < things; ++i) {
        auto o = SceneObject::Create("Thing", town);
        // Scatters the things in the same way in every run: i = 21 gives x = 777 % 640 / 10 = 13.7
        // and z = 2121 % 640 / 10 = 20.1.
        o->position = {float(i * 37 % 640) / 10, 0.5f, float(i * 101 % 640) / 10};
        o->SetAngles({0, float(i * 7), 0});
        if (i % 3 == 0)
            o->Add<BoxCollider>();
        else if (i % 3 == 1)
            o->Add<SphereCollider>();
        else
            o->Add<CapsuleCollider>();
    }
}
}

BENCHMARK_OF(physics) {
    BuildTown(3000);
    Scene::RunFrame(1 / 60.f);
    int n = 0;
    double down = bench::Micros(20000, [&] {
        ++n;
        Physics::Raycast({{float(n * 13 % 640) / 10, 35, float(n * 29 % 640) / 10}, {0, -1, 0}}, 40, -1);
    });
    bench::ReportAtLeast("ray casts down onto 3,000 colliders", 1e6 / down, 100'000, "/s");
    double across = bench::Micros(20000, [&] {
        ++n;
        Physics::Raycast({{float(n * 13 % 640) / 10, 30, -20}, Normalized({0.1f, -0.7f, 0.7f})}, 100, -1);
    });
    bench::ReportAtLeast("the same from a camera's view", 1e6 / across, 100'000, "/s");
    double sweep = bench::Micros(5000, [&] {
        ++n;
        Physics::SphereCast({{float(n * 13 % 640) / 10, 1.2f, float(n * 29 % 640) / 10}, {1, 0, 0}}, 0.4f, 0.5f, -1);
    });
    bench::Info("a walking step's sphere cast", sweep, "us");
    bench::Info("a frame in which nothing moves", bench::Micros(20, [] { Scene::RunFrame(1 / 60.f); }), "us");
}
