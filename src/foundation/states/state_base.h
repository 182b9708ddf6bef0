#pragma once
#include "engine/object/component.h"

class StateManager;

// A state of a state machine. Each object is used only once: Enter, then Update every frame, then Leave.
class StateBase : public Obj {
public:
    explicit StateBase(int id = 0) : ID(id) {}
    virtual void Enter() {}
    virtual void Leave() {} // called whenever the state ends, except by StateManager::ClearState
    virtual void Update() {}

    float StateTime() const { return float(Time::now - stateBeginAt); }
    void ResetTime() { stateBeginAt = Time::now; }
    void SetManager(Ptr<StateManager> owner) { manager = owner; }
    // Disposes `d` when the state ends, or immediately if Release was already called.
    void AddDisposableOnRelease(Ref<Disposable> d) { disposablesOnRelease.Add(std::move(d)); }
    void Own(Ref<Disposable> d) { AddDisposableOnRelease(std::move(d)); } // called by stream.Subscribe(this, ...)
    void Release() { disposablesOnRelease.Dispose(); }

    int ID;
    bool Invalid = false; // true once the state is being left

protected:
    double stateBeginAt = 0;
    Ptr<StateManager> manager;

private:
    Bag disposablesOnRelease;
};

// Disposes a subscription when the state ends, or immediately if `state` is null.
template<class T> Ref<T> AddTo(Ref<T> disposable, Ptr<StateBase> state) {
    if (state)
        state->AddDisposableOnRelease(disposable);
    else
        disposable->Dispose();
    return disposable;
}

// A state that can run a routine. If it does, Update is never called, not even after the routine has ended.
class StateBaseEx : public StateBase {
public:
    using StateBase::StateBase;
    virtual int GetTag() { return 0; }
    virtual Routine Run() { return nullptr; }
};

// For waiting in a state's routine. Time during which the state manager is disabled doesn't count.
[[nodiscard]] inline Ref<Wait> StateWaitForSeconds(float sec) { return WaitForSeconds(sec); }
[[nodiscard]] inline Ref<Wait> StateWaitForRealTimeSeconds(float sec) { return WaitForRealSeconds(sec); }
