#pragma once
#include "engine/object/component.h"

class StateManager;

// One visit of a state machine's state: Enter, Update every frame, Leave.
class StateBase : public Obj {
public:
    explicit StateBase(int id = 0) : ID(id) {}
    virtual void Enter() {}
    virtual void Leave() {} // however it ends: what must happen then stands here
    virtual void Update() {}

    float StateTime() const { return float(Time::now - stateBeginAt); }
    void ResetTime() { stateBeginAt = Time::now; }
    void SetManager(Ptr<StateManager> owner) { manager = owner; }
    void AddDisposableOnRelease(Ref<Disposable> d) { disposablesOnRelease.Add(std::move(d)); } // after it: at once
    void Own(Ref<Disposable> d) { AddDisposableOnRelease(std::move(d)); } // stream.Subscribe(this, ...)
    void Release() { disposablesOnRelease.Dispose(); }

    int ID;
    bool Invalid = false; // left, or dropped before it could enter

protected:
    double stateBeginAt = 0;
    Ptr<StateManager> manager;

private:
    Bag disposablesOnRelease;
};

// Ends a subscription with the state; without one, at once.
template<class T> Ref<T> AddTo(Ref<T> disposable, Ptr<StateBase> state) {
    if (state)
        state->AddDisposableOnRelease(disposable);
    else
        disposable->Dispose();
    return disposable;
}

// One that runs a routine instead of Update. It rests when the routine has ended.
class StateBaseEx : public StateBase {
public:
    using StateBase::StateBase;
    virtual int GetTag() { return 0; }
    virtual Routine Run() { return nullptr; }
};

// What a state's routine waits for. The time in which the owner is disabled does not count.
[[nodiscard]] inline Ref<Wait> StateWaitForSeconds(float sec) { return WaitForSeconds(sec); }
[[nodiscard]] inline Ref<Wait> StateWaitForRealTimeSeconds(float sec) { return WaitForRealSeconds(sec); }
