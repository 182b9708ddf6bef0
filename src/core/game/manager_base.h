#pragma once
#include "engine/object/disposable.h"
#include "engine/object/per_game.h"

struct IManager {
    virtual ~IManager() = default;
    // These two are called on every scene load.
    virtual void Awake() {}
    virtual void Start() {}
    virtual void UnloadIndoor() {}
    virtual void UnloadOutdoor() {}
    virtual void UnloadTown(bool /*switchTown*/) {}
    virtual void UnloadGame() {}
};

// A manager that is updated every frame.
struct IUpdatable {
    virtual ~IUpdatable() = default;
    virtual void Update() = 0;
};

// Base class of all managers. Derive a manager from ManagerBase instead, which adds Instance().
class Manager : public Obj, public IManager {
public:
    // Disposes `d` together with this manager. Used by stream.Subscribe(this, ...).
    void Own(Ref<Disposable> d) { owned.Add(std::move(d)); }

private:
    Bag owned;
};

// Base class of the game's managers. FarmManager::Instance() is created on first use, and destroyed with the game.
// `Base` can be a class that several managers share, such as JobQueue.
template<class T, class Base = Manager> class ManagerBase : public Base {
public:
    static T& Instance() { return *instance; }

protected:
    using Base::Base;

private:
    static inline PerGame<T> instance;
};
