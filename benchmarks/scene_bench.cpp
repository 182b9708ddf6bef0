#include "bench.h"
#include "engine/object/scene.h"

namespace {
struct Busy : Component {
    int n = 0;

    void Update() override { ++n; }

    Routine Tick() {
        for (;;) {
            ++n;
            YIELD();
        }
    }

    Routine Blink() {
        for (;;) {
            ++n;
            YIELD(WaitForSeconds(0.05f));
        }
    }
};

void Frame() { Scene::Frame(1 / 60.f); }
}

BENCHMARK_OF(scene) {
    auto root = SceneObject::Create("root");
    std::vector<Ptr<Busy>> all;
    for (int i = 0; i < 10000; ++i)
        all.push_back(SceneObject::Create("x", i % 10 ? all[size_t(i - i % 10)]->object : root)->Add<Busy>());
    Frame();
    double hooks = bench::Micros(20, Frame);
    bench::AtMost("frame, 10,000 components with a per-frame hook", hooks, 100, "us");
    for (size_t i = 0; i < 1000; ++i) all[i]->StartRoutine(i % 2 ? all[i]->Tick() : all[i]->Blink());
    bench::AtMost("1,000 routines under way, on top of that", bench::Micros(20, Frame) - hooks, 20, "us");
}

BENCHMARK_OF(transform) { // what a picture of 3,000 things asks for, with and without movement
    std::vector<Ptr<SceneObject>> all;
    for (size_t i = 0; i < 3000; ++i)
        all.push_back(SceneObject::Create("x", i % 5 ? all[i - 1] : nullptr)); // trees of five levels
    float sum = 0;
    auto read = [&] {
        for (auto& o : all) sum += o->WorldMatrix().origin.x;
    };
    bench::AtMost("3,000 world matrices, nothing moved", bench::Micros(100, read), 100, "us");
    bench::AtMost("3,000 world matrices, all moved",
        bench::Micros(100,
            [&] {
                for (auto& o : all) o->position.x += 1;
                read();
            }),
        300, "us");
}
