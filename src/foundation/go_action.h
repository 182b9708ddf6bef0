#pragma once
#include "engine/object/scene_object.h"

// A callback bound to a scene object: GOAction<>::New(object)->OnLive([SELF] { Close(); })->OnDead(...)->OnAlways(...)
// Do calls the OnLive function if the object exists, otherwise the OnDead function, and then the OnAlways function.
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
    Action<A...> ToAction() { // for functions that take a plain callback
        return [SELF](A... a) { Do(a...); };
    }

protected:
    GOAction() = default;

private:
    Ptr<SceneObject> target;
    Action<A...> onLive, onDead, onAlways;
};
