/*
 * Times the object system without drawing: per-frame hooks, routines, world matrices, templates
 * and checked pointers. Each benchmark builds its own objects and reports its result against a
 * fixed limit. Where frames are needed, a helper advances the scene by a sixtieth of a second. The
 * components do next to nothing themselves, so that the engine's share dominates the measured
 * time.
 */
#include "bench.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"
#include <random>

namespace {
struct Busy : Component {
    int n = 0;

    void Update() override { ++n; }
};

struct Lively : Component {
    int n = 0;

    Routine Tick() {
        for (;;) {
            ++n;
            YIELD();
        }
    }

    // At 60 frames per second, 0.05 seconds are three frames, so this routine is waiting in most
    // frames, while Tick goes on in every one.
    Routine Blink() {
        for (;;) {
            ++n;
            YIELD(WaitForSeconds(0.05f));
        }
    }
};

// Its members cover the kinds of values that the template benchmark sets from text: a reference, a
// handler, a text, an integer and a float.
struct Slot : Component {
    Ptr<SceneObject> icon;
    Action<> onClick;
    std::string text;
    int count = 0;
    float width = 0;
    Child<SceneObject> label{"Label"};

    void Pick(int) {}
};
// The names registered here are those that the template text uses, such as icon= and Pick in
// onClick=Slot0:Pick(3).
COMPONENT(Busy, Component)
COMPONENT(Slot, Component, (icon, onClick, text, count, width), (Pick))

void Frame() { Scene::RunFrame(1 / 60.f); }
}

BENCHMARK_OF(scene) {
    auto root = SceneObject::Create("root");
    std::vector<Ptr<Busy>> all;
    // Every tenth object hangs on the root and is the parent of the nine that follow it: object
    // 4327 becomes a child of object 4320.
    for (int i = 0; i < 10000; ++i)
        all.push_back(SceneObject::Create("x", i % 10 ? all[size_t(i - i % 10)]->object : root)->Add<Busy>());
    // Whatever the new components need in their first frame stays out of the measurement.
    Frame();
    bench::ReportAtMost("a frame of 10,000 components with a per-frame hook", bench::Micros(20, Frame), 100, "us");
}

BENCHMARK_OF(routine) {
    for (int i = 0; i < 1000; ++i) {
        auto c = SceneObject::Create("x")->Add<Lively>();
        c->StartRoutine(i % 2 ? c->Tick() : c->Blink());
    }
    bench::ReportAtMost(
        "a frame of 1,000 routines, half of them waiting for a time", bench::Micros(2000, Frame), 20, "us");
}

BENCHMARK_OF(transform) { // what a frame with 3,000 objects costs, with and without movement
    std::vector<Ptr<SceneObject>> all;
    // Creates trees of five levels.
    for (size_t i = 0; i < 3000; ++i) all.push_back(SceneObject::Create("x", i % 5 ? all[i - 1] : nullptr));
    float sum = 0;
    auto read = [&] {
        for (auto& o : all) sum += o->WorldMatrix().origin.x;
    };
    bench::ReportAtMost("3,000 world matrices, nothing moved", bench::Micros(100, read), 100, "us");
    bench::ReportAtMost("3,000 world matrices, all moved",
        bench::Micros(100,
            [&] {
                // Parents move as well as children, so an object at the fifth level is affected by
                // five changes.
                for (auto& o : all) o->position.x += 1;
                read();
            }),
        300, "us");
}

BENCHMARK_OF(template) {
    std::string text = "Root\n"; // 40 objects: 13 slots with two children each
    for (int i = 0; i < 13; ++i)
        text += "  Slot" + std::to_string(i) + " 10,20 @Slot icon=Slot" + std::to_string(i) +
                "/Icon onClick=Slot0:Pick(3) text=\"Sell all\" count=5 width=20.5\n    Icon 1,2 @Busy\n    Label 0,-5 "
                "@Busy\n";
    auto t = ParseTemplate(text);
    double each = bench::Micros(200, [&] {
        // The frame after it is part of the cost, so work that a destruction leaves for the next
        // frame is counted too.
        DestroyNow(Instantiate(t));
        Frame();
    });
    bench::ReportAtLeast("templates of 40 objects made and destroyed", 1e6 / each, 20000, "/s");
}

// Changes every object 100 times per run. It is a template so that raw and checked pointers go
// through exactly the same loop.
template<class Pointer> static double Touch(std::vector<Pointer>& all) {
    return bench::Micros(2, [&] {
        for (int round = 0; round < 100; ++round)
            for (auto& p : all) p->n += round;
    });
}

BENCHMARK_OF(pointer) {
    std::vector<Ptr<Busy>> watched;
    for (int i = 0; i < 1000; ++i) watched.push_back(SceneObject::Create("x")->Add<Busy>());
    std::shuffle(watched.begin(), watched.end(), std::minstd_rand(1)); // a game uses them in any order
    std::vector<Busy*> raw;
    // Copied after the shuffle, so both lists visit the same objects in the same order and differ
    // only in the kind of pointer.
    for (auto& p : watched) raw.push_back(p.get());
    double plain = 1e9, checked = 1e9;
    for (int round = 0; round < 200; ++round) { // alternately, so that other programs disturb both equally
        // The fastest of 200 rounds counts for each kind, as a disturbance can only make a round
        // slower.
        plain = std::min(plain, Touch(raw));
        checked = std::min(checked, Touch(watched));
    }
    // The ratio would be 2.1 if each dereference looked its object up twice.
    bench::ReportAtMost("a checked dereference against a raw one", checked / plain, 1.7, "x");
}
