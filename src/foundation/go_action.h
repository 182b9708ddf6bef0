#pragma once
#include "engine/object/scene_object.h"

// A callback bound to a scene object: GOAction<>::New(object)->OnLive([SELF] { Close(); })->OnDead(...)->OnAlways(...)
// Whoever knows the outcome calls Do. One without an object counts as dead.
template<class... A> class GOAction : public Obj {
public:
    explicit GOAction(Ptr<SceneObject> target) : target(target) {}
    static Ref<GOAction> New(Ptr<SceneObject> target = nullptr) { return ::New<GOAction>(target); }
    Ref<GOAction> OnLive(Action<A...> f) {
        onLive = std::move(f);
        return this;
    }
    Ref<GOAction> OnDead(Action<A...> f) {
        onDead = std::move(f);
        return this;
    }
    Ref<GOAction> OnAlways(Action<A...> f) {
        onAlways = std::move(f);
        return this;
    }
    Ptr<SceneObject> Target() const { return target; }
    bool IsAlive() const { return bool(target); }
    void Do(A... a) {
        Call(target ? onLive : onDead, a...);
        Call(onAlways, a...);
    }
    Action<A...> ToAction() { // for whoever takes a plain callback
        return [SELF](A... a) { Do(a...); };
    }

protected:
    GOAction() = default;

private:
    Ptr<SceneObject> target;
    Action<A...> onLive, onDead, onAlways;
};
