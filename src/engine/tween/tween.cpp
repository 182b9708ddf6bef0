/*
 * Keeps the tweens in one list, which Run walks once per frame, and turns each kind of property
 * change into a step action for Value. Callers hold only IDs, which Find resolves, so an option or
 * a cancellation for a tween that has ended does nothing. A tween ends when its `on` becomes null,
 * but its entry stays in the list until Run has finished its walk. Callbacks may therefore add or
 * cancel tweens during the walk, as long as the code uses indexes and fetches entries again after
 * a callback.
 */
#include "engine/tween/tween.h"
#include "engine/object/guard.h"
#include "engine/object/per_game.h"
#include "engine/time/time.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include <cmath>
#include <optional>

namespace {
struct RunningTween {
    int id;
    // Null once the tween has ended or its object is gone; Run then erases the entry.
    Ptr<SceneObject> on;
    float from, to, sec, at = 0, delay = 0;
    Ease ease;
    Action<float> step = {};
    Action<> done = {}, start = {};
    int plays = 1; // how many more times it plays; -1: endlessly
    bool returns = false, realTime = false;
};

struct Tweens final : Obj {
    std::vector<RunningTween> all;
    int lastId = 0;

    RunningTween* Find(int id) {
        for (auto& t : all)
            if (t.id == id && t.on) return &t;
        return nullptr;
    }
};
PerGame<Tweens> tweens;
}

Tween::Handle Tween::Value(
    Ptr<SceneObject> on, float from, float to, float sec, Ease ease, Action<float> step, Action<> done) {
    // Nothing is applied yet: the first step comes with Run, so options chained to the returned
    // handle are in place by then.
    RunningTween t{.id = ++tweens->lastId, .on = on, .from = from, .to = to, .sec = sec, .ease = std::move(ease)};
    t.step = std::move(step);
    t.done = std::move(done);
    tweens->all.push_back(std::move(t));
    return Handle(tweens->lastId);
}

// ---- options
Tween::Handle Tween::Handle::Delay(float sec) {
    if (auto* t = tweens->Find(id_)) t->delay = sec;
    return *this;
}

Tween::Handle Tween::Handle::Loop(int times) {
    if (auto* t = tweens->Find(id_)) t->plays = times;
    return *this;
}

Tween::Handle Tween::Handle::PingPong(int times) {
    if (auto* t = tweens->Find(id_)) {
        // Each direction counts as one play, so PingPong(3) makes 6 plays and ends where it began.
        t->plays = times < 0 ? -1 : 2 * times;
        t->returns = true;
    }
    return *this;
}

Tween::Handle Tween::Handle::RealTime() {
    if (auto* t = tweens->Find(id_)) t->realTime = true;
    return *this;
}

Tween::Handle Tween::Handle::OnStart(Action<> f) {
    if (auto* t = tweens->Find(id_)) t->start = std::move(f);
    return *this;
}

// ---- tweens of an object's properties

// Tweens a value from what it is after the delay, because other code may change it during the delay.
template<class T, class Value>
static Tween::Handle TweenValue(Ptr<SceneObject> on, T to, float sec, Ease ease, Action<> done, Value value) {
    // The start value is stored in the action at its first step, so repeated plays begin from the
    // same value. Step calls a copy of the action, so copies have to share this state.
    auto step = [=, from = std::optional<T>()](float part) mutable {
        if (!from) from = value();
        if constexpr (std::is_same_v<T, Color>)
            value() = Lerp(*from, to, part);
        else
            value() = *from + (to - *from) * part;
    };
    return Tween::Value(on, 0, 1, sec, std::move(ease), step, std::move(done));
}

Tween::Handle Tween::Scale(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease, Action<> done) {
    return TweenValue(on, to, sec, ease, done, [on]() -> Vec3& { return on->scale; });
}

Tween::Handle Tween::Move(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease, Action<> done) {
    return TweenValue(on, to, sec, ease, done, [on]() -> Vec3& { return on->position; });
}

Tween::Handle Tween::MoveX(Ptr<SceneObject> on, float to, float sec, Ease ease, Action<> done) {
    return TweenValue(on, to, sec, ease, done, [on]() -> float& { return on->position.x; });
}

Tween::Handle Tween::MoveY(Ptr<SceneObject> on, float to, float sec, Ease ease, Action<> done) {
    return TweenValue(on, to, sec, ease, done, [on]() -> float& { return on->position.y; });
}

Tween::Handle Tween::Rotate(Ptr<SceneObject> on, Vec3 axis, float degrees, float sec, Ease ease, Action<> done) {
    // The angle is tweened, not the rotation, so 360 degrees make a full turn. Each step starts
    // from the stored rotation, so rounding errors don't add up.
    auto step = [=, from = std::optional<Quat>()](float turned) mutable {
        if (!from) from = on->rotation;
        on->rotation = *from * Quat::About(axis, turned);
    };
    return Value(on, 0, degrees, sec, ease, step, done);
}

Tween::Handle Tween::Alpha(Ptr<SceneObject> on, float to, float sec, Ease ease, Action<> done) {
    // A panel takes precedence over a widget. The component is looked up now, not after the delay.
    if (auto panel = on->Get<LayerPanel>())
        return TweenValue(on, to, sec, ease, done, [panel]() -> float& { return panel->alpha; });
    return TweenValue(on, to, sec, ease, done, [widget = on->Get<Element>()]() -> float& { return widget->color.a; });
}

Tween::Handle Tween::Tint(Ptr<SceneObject> on, Color to, float sec, Ease ease, Action<> done) {
    return TweenValue(on, to, sec, ease, done, [widget = on->Get<Element>()]() -> Color& { return widget->color; });
}

Tween::Handle Tween::Size(Ptr<SceneObject> on, Vec3 to, float sec, Ease ease, Action<> done) {
    return TweenValue(on, to, sec, ease, done, [widget = on->Get<Element>()]() -> Vec3& { return widget->size; });
}

Tween::Handle Tween::MoveAlong(Ptr<SceneObject> on, std::vector<Vec3> points, float sec, Ease ease, Action<> done) {
    auto place = [=](float part) {
        // Every curve gets the same share of the time, whatever its length. With 8 points and a
        // part of 0.75, `at` is 1.5, so the curve starts at point 4 and `t` is 0.5.
        float at = part * float(points.size() / 4);
        // At a part of 1, `at` equals the number of curves, so the index is limited to the last
        // curve, whose `t` is then 1. There must be at least four points. An easing that
        // overshoots extends the first or last curve.
        size_t curve = std::min(size_t(std::max(at, 0.f)), points.size() / 4 - 1) * 4;
        float t = at - float(curve / 4), s = 1 - t;
        on->position = points[curve] * (s * s * s) + points[curve + 1] * (3 * s * s * t) +
                       points[curve + 2] * (3 * s * t * t) + points[curve + 3] * (t * t * t);
    };
    return Value(on, 0, 1, sec, ease, place, done);
}

Tween::Handle Tween::After(Ptr<SceneObject> on, float sec, Action<> done) {
    // The waiting time is the tween's duration, so a Delay comes on top of it.
    return Value(on, 0, 1, sec, {}, [](float) {}, std::move(done));
}

// ---- ending and updating tweens
static void End(RunningTween& t, bool completes) {
    // `on` is cleared before `done` runs, so `done` finds the tween already ended and can't be
    // called twice by cancelling it again.
    if (!std::exchange(t.on, nullptr) || !completes) return;
    // Calls a copy, because `done` may add tweens and so move the entry that `t` refers to.
    Guard("tween", [done = t.done] { Call(done); });
}

void Tween::Cancel(int id, bool completes) {
    if (auto* t = tweens->Find(id)) End(*t, completes);
}

void Tween::CancelAll(Ptr<SceneObject> on, bool completes) {
    // The count is taken first, so tweens that a `done` adds to the same object keep running.
    for (size_t i = 0, count = tweens->all.size(); i < count; ++i)
        if (tweens->all[i].on == on) End(tweens->all[i], completes);
}

void Tween::CancelAll() {
    // No `done` is called. The entries aren't erased here, because a callback may call this while
    // Run walks the list.
    for (auto& t : tweens->all) t.on = nullptr;
}

bool Tween::IsRunning(int id) { return tweens->Find(id); }

bool Tween::IsTweening(Ptr<SceneObject> on) {
    // Ended entries have a null `on`, so without the first check a null object would match them.
    return on && std::ranges::any_of(tweens->all, [&](auto& t) { return t.on == on; });
}

// Advances a tween. Returns false if it has ended. Callbacks can start and cancel other tweens.
static bool Step(size_t i, float dt) {
    // Works on a copy, because callbacks may add tweens and reallocate the list.
    RunningTween t = tweens->all[i];
    if (!t.on) return false;
    if (t.delay > 0) {
        // A delay of 0.05 s in a frame of 0.1 s leaves 0.05 s for the tween itself. The stored
        // delay drops to zero or below, so it isn't waited for again.
        tweens->all[i].delay = t.delay - dt;
        if (t.delay > dt) return true;
        dt -= t.delay;
    }
    if (t.start) {
        // Cleared before the call, so further plays don't call it again.
        tweens->all[i].start = nullptr;
        Guard("tween", [&] { t.start(); });
    }
    t.at += dt;
    bool over = t.at >= t.sec;
    float part = over || t.sec <= 0 ? 1 : t.at / t.sec;
    if (!Guard("tween", [&] { t.step(t.from + (t.to - t.from) * t.ease(part)); })) {
        tweens->all[i].on = nullptr;
        return false;
    }
    // Fetched only after the callbacks, which may have moved the entry.
    auto& now = tweens->all[i];
    now.at = t.at;
    if (!over) return true;
    // -1 isn't counted down, so it can't reach 0. A count of 0 ends after one play, just like 1.
    if (now.plays > 0) --now.plays;
    if (!now.plays) {
        End(now, true);
        return false;
    }
    // Time beyond the end goes to the next play: at 0.5 s per play, 0.6 becomes 0.1. One frame
    // finishes at most one play.
    now.at = t.sec > 0 ? std::fmod(t.at, t.sec) : 0;
    if (now.returns) std::swap(now.from, now.to);
    return true;
}

void Tween::Run() {
    if (!tweens) return;
    for (size_t i = 0, count = tweens->all.size(); i < count; ++i) // tweens added meanwhile begin in the next frame
        Step(i, tweens->all[i].realTime ? Time::unscaledDelta : Time::delta);
    std::erase_if(tweens->all, [](auto& t) { return !t.on; });
}
