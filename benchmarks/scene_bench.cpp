#include "bench.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "engine/object/template.h"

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

struct Slot : Component {
    Ptr<SceneObject> icon;
    Action<> onClick;
    std::string text;
    int count = 0;
    float width = 0;
    Child<SceneObject> label{"Label"};

    void Pick(int) {}
};
COMPONENT(Busy, Component)
COMPONENT(Slot, Component, (icon, onClick, text, count, width), (Pick))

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

BENCHMARK_OF(template) {
    std::string text = "Root\n"; // 40 objects: 13 slots with two children each
    for (int i = 0; i < 13; ++i)
        text += "  Slot" + std::to_string(i) + " 10,20 @Slot icon=Slot" + std::to_string(i) +
                "/Icon onClick=Slot0:Pick(3) text=\"Sell all\" count=5 width=20.5\n    Icon 1,2 @Busy\n    Label 0,-5 "
                "@Busy\n";
    auto t = ParseTemplate(text);
    double each = bench::Micros(200, [&] {
        DestroyNow(Instantiate(t));
        Frame();
    });
    bench::AtLeast("templates of 40 objects made and destroyed", 1e6 / each, 20000, "/s");
}

BENCHMARK_OF(pointer) {
    std::vector<Ptr<Busy>> watched;
    std::vector<Busy*> raw;
    for (int i = 0; i < 1000; ++i) {
        watched.push_back(SceneObject::Create("x")->Add<Busy>());
        raw.push_back(watched.back().get());
    }
    auto touch = [](auto& all) {
        return [&] {
            for (int round = 0; round < 100; ++round)
                for (auto& p : all) p->n += round;
        };
    };
    double plain = bench::Micros(20, touch(raw));
    bench::AtMost(
        "a checked dereference, as many times a raw one", bench::Micros(20, touch(watched)) / plain, 1.5, "x");
}
