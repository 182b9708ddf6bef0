/*
 * Measures the time until 200 path requests, all made before the first frame, are answered.
 */
#include "../tests/engine/grid_graph.h"
#include "bench.h"
#include "engine/object/scene.h"

namespace {
struct Walker : Component {};

// Returns 200 x 200 cells with a building of 6 x 6 on every plot of 10 x 10.
Ref<GridGraph> Town() {
    std::vector<std::string> rows(200, std::string(200, '.'));
    for (size_t z = 0; z < 200; ++z)
        for (size_t x = 0; x < 200; ++x)
            if (x % 10 > 3 && z % 10 > 3) rows[z][x] = '#';
    return New<GridGraph>(rows);
}
}

BENCHMARK_OF(path) {
    auto town = Town();
    std::vector<Ptr<Walker>> walkers;
    for (int i = 0; i < 200; ++i) walkers.push_back(SceneObject::Create("walker")->Add<Walker>());
    // Offsets 1 and 2 within a plot of ten are on a street, as buildings start at 4. crossing(7,
    // 3) is {71, 0, 32}.
    auto crossing = [](int x, int z) { return Vec3{float(x % 20 * 10 + 1), 0, float(z % 20 * 10 + 2)}; };
    double all = bench::Micros(1, [&] {
        // The callbacks hold a reference to this counter, so the lambda may only return after all
        // of them have run.
        int answered = 0;
        for (int i = 0; i < 200; ++i)
            PathFinder::Request(
                walkers[size_t(i)], town, crossing(i * 7, i * 3), crossing(i * 11, i * 13), [&](auto&) { ++answered; });
        while (answered < 200) Scene::RunFrame(1 / 60.f);
    });
    bench::ReportAtMost("200 paths through a town of 200 x 200 cells", all / 1000, 50, "ms");
}
