#pragma once
#include "engine/object/disposable.h"
#include "engine/object/per_game.h"

struct IManager {
    virtual ~IManager() = default;
    virtual void Awake() {}
    virtual void Start() {} // every scene load
    virtual void UnloadIndoor() {}
    virtual void UnloadOutdoor() {}
    virtual void UnloadTown(bool /*switchTown*/) {}
    virtual void UnloadGame() {}
};

// A manager with work in every frame.
struct IUpdatable {
    virtual ~IUpdatable() = default;
    virtual void Update() = 0;
};

// What several managers share derives from this; each of them then says ManagerBase<JobManager, JobQueue>.
class Manager : public Obj, public IManager {
public:
    void Own(Ref<Disposable> d) { owned.Add(std::move(d)); } // stream.Subscribe(this, ...)
private:
    Bag owned;
};

// Base of the game's managers: FarmManager::Instance() is made at its first use and ends with the game.
template<class T, class Base = Manager> class ManagerBase : public Base {
public:
    static T& Instance() { return *instance; }

protected:
    using Base::Base;

private:
    static inline PerGame<T> instance;
};
