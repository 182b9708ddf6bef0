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
    void Own(Ref<Disposable> d) { disposablesOnRelease.Add(std::move(d)); } // stream.Subscribe(this, ...)
    void Release() { disposablesOnRelease.Dispose(); }

    const int ID;
    bool Invalid = false; // left, or dropped before it could enter
protected:
    friend class StateManager;
    double stateBeginAt = 0;
    Ptr<StateManager> manager;

private:
    Bag disposablesOnRelease;
};

// One that runs a routine instead of Update. It rests when the routine has ended.
class StateBaseEx : public StateBase {
public:
    using StateBase::StateBase;
    virtual int GetTag() { return 0; }
    virtual Routine Run() { return nullptr; }
};
