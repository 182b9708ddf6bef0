/*
 * Advances the game by one frame at a time and does the work that has to wait for a fixed point in
 * it. RunFrame moves the clocks, swaps in a requested scene, calls hooks and routines, and finally
 * destroys what was doomed. Code called on the way may add to the static lists, so the loops take
 * a list away or note its size first. Destruction has two steps: doomed objects die, then
 * FreeDestroyed lets go of them or watches components that are still referenced.
 */
#include "engine/object/scene.h"
#include "engine/animation/clip_player.h"
#include "engine/app/log.h"
#include "engine/input/input.h"
#include "engine/object/component_type.h"
#include "engine/object/loader.h"
#include "engine/object/per_game.h"
#include "engine/object/template.h"
#include "engine/render/renderer.h"
#include "engine/rx/main_thread.h"
#include "engine/rx/subject.h"
#include "engine/tween/tween.h"
#include "engine/ui/ui_touches.h"
#include <algorithm>
#include <stdexcept>

namespace {
struct SceneWait final : Wait {
    bool done = false;
    std::string error; // not empty: ends the waiting routines with this error

    bool Done() override { return error.empty() ? done : throw std::runtime_error(error); }
};

struct Loads final : Obj {
    std::string name;
    Ref<Template> next;
    Ref<SceneWait> wait;
    Subject<std::string> loaded;
};

PerGame<Loads> loads;
}

Ref<Wait> Scene::Load(const std::string& name) {
    auto t = LoadTemplate(name);
    if (!t) throw std::runtime_error("there is no scene " + name);
    return Load(t);
}

Ref<Wait> Scene::Load(Ref<Template> t) {
    loads->next = t;
    if (!loads->wait) loads->wait = New<SceneWait>(); // if there are several loads in a frame, only the last one counts
    return loads->wait;
}

void Scene::LoadNextScene() {
    if (!loads || !loads->next) return;
    // Both are taken out before anything is built, so a Load called by a hook during this one
    // starts a new request with its own wait.
    auto next = std::exchange(loads->next, nullptr);
    auto wait = std::exchange(loads->wait, nullptr);
    std::vector<std::string> errors;
    auto fresh = Loader::Build(*next, nullptr, errors);
    if (!errors.empty()) { // keeps the old scene
        DestroyNow(fresh);
        for (auto& e : errors) Log::Error(e);
        wait->error = "the scene " + next->root.name + " has errors";
        return;
    }
    loads->name = next->root.name;
    // The new root already stands among the roots, so it is marked as kept while the others are
    // destroyed. The mark goes afterwards, or the next load would spare it.
    fresh->kept_ = true;
    DestroyRoots(true);
    fresh->kept_ = false;
    fresh->UpdateActive();
    wait->done = true;
    Guard("scene loaded", [&] { loads->loaded.OnNext(next->root.name); });
}

void Scene::KeepThroughLoads(Ptr<SceneObject> o) {
    // Loads look for the mark only on roots, so a child has to become one.
    if (o->Parent()) o->SetParentInPlace(nullptr);
    o->kept_ = true;
}

const std::string& Scene::Name() { return loads->name; }

Stream<std::string> Scene::Loaded() { return loads->loaded.AsStream(); }

void Scene::RunHooks(std::vector<Ptr<Component>>& list, void (Component::*hook)(), const char* name) {
    size_t count = list.size(), out = 0; // components added by these hooks are first called next time
    for (size_t i = 0; i < count; ++i) {
        Ptr<Component> p = list[i];
        if (!p) continue;
        list[out++] = p;
        Component* c = p.get(); // remains valid until the end of the frame, even if destroyed
        if (c->On() && c->Begin()) c->Run(hook, name);
    }
    // Entries of destroyed components were skipped, so the rest moved up. With 5 entries, 2 of
    // them null, and 1 added by a hook, indices 3 and 4 go and the new one moves from 5 to 3.
    list.erase(list.begin() + long(out), list.begin() + long(count));
}

bool Scene::Step(const Started& s) {
    Ref<Running> run = s.run; // a copy, because `s` may move when routines are added
    Ptr<Component> owner = s.owner;
    if (!owner) {
        run->Stop();
        return false;
    }
    try {
        return run->Step();
    } catch (...) { // the exception has ended the routine
        LogCaught(owner ? owner->TypeName() : "routine");
        return false;
    }
}

void Scene::RunRoutines() {
    size_t count = routines.size(), out = 0;
    for (size_t i = 0; i < count; ++i) {
        // A routine stamped with this frame is kept but not stepped until a later one, unless it
        // is already dead.
        bool isNew = routines[i].frame == Time::frame && !routines[i].run->Dead();
        if (!isNew && !Step(routines[i])) continue;
        if (out != i) routines[out] = std::move(routines[i]);
        ++out;
    }
    routines.erase(routines.begin() + long(out), routines.begin() + long(count));
}

std::vector<Ptr<Component>> Scene::ActiveComponents() {
    std::vector<Ptr<Component>> all;
    auto collect = [&](auto& self, const SceneObject& o) -> void {
        for (auto& c : o.Components())
            if (c->On()) all.push_back(c);
        for (auto& child : o.Children()) self(self, *child);
    };
    for (auto& root : roots) collect(collect, *root);
    return all;
}

static bool frameEnds;

namespace {
struct EndOfFrame final : Wait {
    bool Done() override { return frameEnds; }
};
}

static const Ref<Wait>& endOfFrame = *new Ref<Wait>(New<EndOfFrame>()); // shared by all routines that wait for it

Ref<Wait> WaitForEndOfFrame() { return endOfFrame; }

void Scene::RunEndOfFrameRoutines() {
    // With one reference left, which is the static one, no routine is waiting.
    if (endOfFrame->Refs() == 1) return;
    frameEnds = true;
    for (size_t i = 0, count = routines.size(); i < count; ++i)
        if (routines[i].run->CurrentWait() == endOfFrame.get()) Step(routines[i]);
    frameEnds = false;
}

void Scene::DestroyDoomed() {
    for (int round = 0; round < mostRounds && !doomed.empty(); ++round)
        for (auto& o : std::exchange(doomed, {})) {
            // An object can be doomed twice, or together with its parent, and is then already
            // dead.
            if (o->Dead()) continue;
            if (auto object = As<SceneObject>(o))
                DestroyNow(Ptr<SceneObject>(object));
            else
                DestroyNow(Ptr<Component>(As<Component>(o)));
        }
}

void Scene::FreeDestroyed() {
    // The list itself holds one reference, so more than one means that something else still has
    // the component. Destroyed scene objects aren't watched, only components.
    for (auto& o : std::exchange(destroyed, {}))
        if (o->Refs() > 1)
            if (auto c = As<Component>(o)) heldDestroyed.push_back({c, Time::unscaled, false});
    for (auto& k : heldDestroyed) {
        // Uses unscaled time, so a paused game counts too. With holdSeconds at 60, a component
        // destroyed at 100 is cut at 160, and only once.
        if (k.cut || k.component->Refs() == 1 || Time::unscaled - k.since < holdSeconds) continue;
        k.cut = true;
        // The type lists the byte offsets of its callbacks. Resetting them releases what they
        // captured, which breaks a cycle back to the component.
        for (uint32_t at : k.component->type_->callbacks)
            reinterpret_cast<FnBase*>(reinterpret_cast<char*>(k.component.get()) + at)->Reset();
        LogException(k.component->TypeName(), k.component->Refs() == 1
                                                  ? "kept itself alive through one of its callbacks"
                                                  : "still referenced long after it was destroyed");
    }
    std::erase_if(heldDestroyed, [](HeldComponent& k) { return k.component->Refs() == 1; });
    detail::FreeRetired();
}

void Scene::RunFixedSteps() {
    constexpr double mostBehind = 1 / 3.; // seconds; skips older steps, so that a long frame doesn't prolong the next
    Time::fixed = std::max(Time::fixed, Time::now - mostBehind);
    // The tolerance keeps rounding from delaying a step that is due. If fixedDelta is 0.02, a
    // first frame of 0.05 runs two steps, and the remaining 0.01 carries over.
    for (; Time::fixed + Time::fixedDelta < Time::now + 1e-6; Time::fixed += Time::fixedDelta)
        RunHooks(fixedUpdates, &Component::FixedUpdate, "FixedUpdate");
}

Ptr<SceneObject> Scene::Find(std::string_view name) {
    for (auto& root : roots)
        if (auto found = root->First([&](auto& o) { return o.on_ && o.name == name; })) return found;
    return nullptr;
}

std::vector<Ptr<SceneObject>> Scene::ObjectsWithTag(std::string_view tag) {
    std::vector<Ptr<SceneObject>> all;
    for (auto& root : roots)
        root->ForEach([&](auto& o) {
            if (o.on_ && o.tag == tag) all.push_back(&o);
        });
    return all;
}

void Scene::RunFrame(float dt) {
    Time::unscaledDelta = dt;
    Time::unscaled += dt;
    Time::delta = dt * Time::scale;
    Time::now += Time::delta;
    ++Time::frame;
    Guard("scene load", LoadNextScene);
    if (Input) // null until something has used it
        Guard("input", [] {
            Input->NextFrame();
            UITouches->Run();
        });
    RunFixedSteps();
    auto runStarts = [] {
        // A Start may create more objects, whose own Start then runs in the next round. After 10
        // rounds the rest stays in the list for the next call.
        for (int round = 0; round < mostRounds && !starts.empty(); ++round)
            for (auto& c : std::exchange(starts, {}))
                if (c && c->On()) c->Begin();
    };
    runStarts();
    MainThread::Run();
    RunHooks(updates, &Component::Update, "Update");
    RunRoutines();
    Guard("tweens", [] { Tween::Run(); });
    Guard("animations", [] { ClipPlayer::AdvanceAll(); });
    RunHooks(afterUpdates, &Component::AfterUpdate, "AfterUpdate");
    Guard("visibility", [] { Renderer::UpdateVisibility(); });
    RunEndOfFrameRoutines();
    // Destroying before the Starts spares doomed objects their Start; the second pass destroys
    // what those Starts have doomed.
    DestroyDoomed();
    runStarts(); // so that new objects aren't drawn before their Start
    DestroyDoomed();
    FreeDestroyed();
}

void Scene::DestroyRoots(bool exceptKept) {
    auto doomedOnes = [&] {
        auto all = roots;
        if (exceptKept) std::erase_if(all, [](auto& o) { return o->kept_; });
        return all;
    };
    // Hooks of dying objects may create new roots, so the list is read again each round.
    for (int round = 0; round < mostRounds; ++round)
        for (auto& o : doomedOnes()) DestroyNow(o);
    for (auto& o : doomedOnes()) {
        Log::Error(o->name + " is created again whenever it is destroyed, so it is removed without calling its hooks");
        o->Detach()->Die();
    }
}

void Scene::Clear() {
    // Otherwise RunFrame would load the requested scene right after the old one is destroyed.
    if (loads) loads->next = nullptr;
    DestroyRoots(false);
    RunFrame(0);
}
