/*
 * Takes a component through its hooks and releases what it owns at the end. UpdateOnState compares
 * the enabled flag and the object's state with on_, and calls Awake, OnEnable or OnDisable for the
 * difference. Start waits in Scene::starts until Begin is called. End calls the last hooks, stops
 * the routines and disposes the bag; Die then detaches the component and queues it in
 * Scene::destroyed.
 */
#include "engine/object/component.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "engine/rx/main_thread.h"

const char* Component::TypeName() const { return type_ ? type_->name.c_str() : "Component"; }

void Component::Own(Ref<Disposable> d) {
    if (!bag_) bag_ = New<Bag>();
    // A disposed bag disposes whatever is added, so anything owned after the end is released at
    // once.
    if (ended_) bag_->Dispose();
    bag_->Add(std::move(d));
}

void Component::LogHookFailure(const char* hook) const noexcept {
    LogCaught((std::string(TypeName()) + "." + hook).c_str());
}

Ref<Bag> Component::WhileOn() {
    if (!whileOn_) whileOn_ = New<Bag>();
    // Held here because EndWhileOnSubscriptions clears the field. While the component is off, the
    // caller gets a bag that is already disposed.
    auto bag = whileOn_;
    if (!on_) EndWhileOnSubscriptions();
    return bag;
}

void Component::After(float sec, Action<> f) { Own(MainThread::After(sec, std::move(f))); }

void Component::SetEnabled(bool on) {
    NestedCall nested;
    enabled_ = on;
    if (awake_) UpdateOnState();
}

void Component::EndWhileOnSubscriptions() {
    if (auto bag = std::exchange(whileOn_, nullptr)) bag->Dispose();
}

void Component::UpdateOnState() {
    if (ended_) return;
    if (!awake_ && object->on_) {
        awake_ = true;
        Run(&Component::Awake, "Awake");
        if (ended_) return;
    }
    bool want = enabled_ && object->on_; // read here, because Awake may have changed either of them
    if (!awake_ || on_ == want) return;
    on_ = want;
    // Switching off and on again before Begin queues this twice. The exchange in Begin still
    // limits Start to one call.
    if (want && !started_) Scene::starts.push_back(this);
    if (want) return Run(&Component::OnEnable, "OnEnable");
    EndWhileOnSubscriptions();
    Run(&Component::OnDisable, "OnDisable");
}

bool Component::Begin() {
    if (!std::exchange(started_, true)) Run(&Component::Start, "Start");
    return on_;
}

Ptr<Running> Component::StartRoutine(Routine r) {
    Ptr<Running> run;
    StartUnlessRunning(run, std::move(r));
    return run;
}

void Component::StartUnlessRunning(Ptr<Running>& which, Routine r) {
    if (Dead()) ThrowNull(TypeName());
    if (which || ended_ || !object->Active()) return;
    NestedCall nested;
    Scene::Started s{this, New<Running>(std::move(r), &routines_), Time::frame};
    which = s.run;
    Scene::routines.push_back(s);
    Scene::Step(s);
}

void Component::StopAllRoutines() {
    while (routines_) Ref<Running>(routines_)->Stop();
}

bool StepAndLogFailure(Routine r, const char* where) {
    bool on = false;
    Guard(where, [&] { on = r.Step(); });
    return on;
}

// Calls the last hooks. If a whole tree is destroyed, that happens from the top down, while all of it still exists.
bool Component::End() {
    // Die calls this again after DestroyNow has done so, and the second call stops here.
    if (std::exchange(ended_, true)) return false;
    EndWhileOnSubscriptions();
    if (std::exchange(on_, false)) Run(&Component::OnDisable, "OnDisable");
    if (awake_) Run(&Component::OnDestroy, "OnDestroy");
    StopAllRoutines();
    if (bag_) bag_->Dispose();
    return true;
}

void Component::Die() {
    if (!ended_) awake_ = on_ = false; // hooks have kept adding components or objects, so no more hooks are called
    End();
    Kill();
    object = nullptr;
    Scene::destroyed.push_back(this);
}

void Destroy(Ptr<Component> c) {
    if (c) Scene::doomed.push_back(c.get());
}

void DestroyNow(Ptr<Component> c) {
    if (!c) return;
    // Keeps the component's memory valid during the hooks and after the erase below, which drops
    // the object's own reference.
    Ref<Component> keep(c.get());
    c->End();
    if (!c) return; // a hook has destroyed the whole object
    std::erase(c->object->components_, keep);
    c->Die();
}
