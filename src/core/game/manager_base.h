#pragma once
#include "engine/object/disposable.h"
#include "engine/object/per_game.h"

struct IManager {
    virtual ~IManager() = default;
    virtual void Awake() {}
    virtual void Start() {} // called on every scene load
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

// Base of classes that several managers share, such as JobQueue. These managers then derive from
// ManagerBase<JobManager, JobQueue>.
class Manager : public Obj, public IManager {
public:
    void Own(Ref<Disposable> d) { owned.Add(std::move(d)); } // disposed with this manager: stream.Subscribe(this, ...)
private:
    Bag owned;
};

// Base of the game's managers. FarmManager::Instance() is created when it is first used, and destroyed with the game.
template<class T, class Base = Manager> class ManagerBase : public Base {
public:
    static T& Instance() { return *instance; }

protected:
    using Base::Base;

private:
    static inline PerGame<T> instance;
};
