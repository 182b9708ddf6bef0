#include "engine/tween/tween.h"
#include "engine/object/guard.h"
#include <cmath>

float EaseInCubic(float t) { return t * t * t; }

float EaseOutCubic(float t) { return 1 - EaseInCubic(1 - t); }

float EaseOutExpo(float t) { return t >= 1 ? 1 : 1 - std::exp2(-10 * t); }

namespace {
struct RunningTween {
    int id;
    Ptr<SceneObject> on;
    float from, to, sec, at;
    Ease ease;
    Action<float> step;
    Action<> done;
};

std::vector<RunningTween> tweens;
int lastId;
}

int Tween::Value(Ptr<SceneObject> on, float from, float to, float sec, Ease ease, Action<float> step, Action<> done) {
    tweens.push_back({++lastId, on, from, to, sec, 0, std::move(ease), std::move(step), std::move(done)});
    return lastId;
}

int Tween::Scale(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease, Action<> done) {
    Vec3 from = on->scale;
    return Value(
        on, 0, 1, sec, std::move(ease), [=](float v) { on->scale = from + (to - from) * v; }, std::move(done));
}

void Tween::Cancel(int id) {
    for (auto& t : tweens)
        if (t.id == id) t.on = nullptr;
}

void Tween::CancelAll() {
    for (auto& t : tweens) t.on = nullptr;
}

void Tween::Run(float dt) {
    size_t count = tweens.size(); // those started on the way begin in the next frame
    for (size_t i = 0; i < count; ++i) {
        RunningTween t = tweens[i];
        if (!t.on) continue;
        tweens[i].at = t.at += dt;
        float part = t.at < t.sec ? t.at / t.sec : 1;
        bool fine = Guard("tween", [&] { t.step(t.from + (t.to - t.from) * (t.ease ? t.ease(part) : part)); });
        if (fine && part < 1) continue;
        bool live = bool(tweens[i].on);
        tweens[i].on = nullptr;
        if (live) Guard("tween", [&] { Call(t.done); });
    }
    std::erase_if(tweens, [](auto& t) { return !t.on; });
}
