#pragma once
#include "engine/object/disposable.h"
#include "engine/object/guard.h"
#include "engine/object/scene_object.h"
#include "engine/routine/running.h"
#include "engine/routine/wait.h"
#include "engine/time/time.h"

class Collider;

// What a scene object can do. Its object owns it; everybody else holds a Ptr. An override of a hook calls the base's first.
// What a hook throws is a line in the log, which names the type and the hook; the component goes on.
class Component : public Obj {
public:
    virtual void Awake() {} // once, when the object is first active; fields of the template stand
    virtual void OnEnable() {}
    virtual void Start() {}       // once, before the first Update
    virtual void FixedUpdate() {} // every Time::fixedDelta seconds of game time
    virtual void Update() {}
    virtual void AfterUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {} // the whole tree still stands

    virtual void OnBecameVisible() {}   // a camera begins to draw it
    virtual void OnBecameInvisible() {} // no camera draws it any more
    virtual void OnTriggerEnter(Ptr<Collider> /*other*/) {}
    virtual void OnTriggerStay(Ptr<Collider> /*other*/) {} // every later frame while it is inside
    virtual void OnTriggerExit(Ptr<Collider> /*other*/) {}
    virtual void OnContactBegin(Ptr<Collider> /*other*/) {}
    virtual void OnContact(Ptr<Collider> /*other*/) {} // every frame while it lasts
    virtual void OnContactEnd(Ptr<Collider> /*other*/) {}
    virtual void OnApplicationFocus(bool /*gained*/) {}
    virtual void OnApplicationPause(bool /*begins*/) {}
    virtual void OnApplicationQuit() {}
    virtual void OnLowMemory() {}

    Ptr<SceneObject> object; // false once destroyed
    const char* TypeName() const;
    const ComponentType& Type() const { return *type_; }
    bool Enabled() const { return enabled_; }
    bool On() const { return on_; } // enabled, and the object active
    void SetEnabled(bool on);
    void SetActive(bool on) const { object->SetActive(on); }
    template<class T> Ptr<T> Get() const { return object->Get<T>(); }
    template<class T> Ptr<T> GetOrAdd() const { return object->GetOrAdd<T>(); }
    Ptr<SceneObject> Find(std::string_view path) const { return object->Find(path); }

    // It runs to its first wait now, and ends when the object goes off or is destroyed, or when a step throws. On an object
    // that is off it never begins. The result is false as soon as it has ended.
    Ptr<Running> StartRoutine(Routine r);
    void StartOnce(Ptr<Running>& which, Routine r); // unless `which` still runs; set before the first step
    void StopAllRoutines();
    void After(float sec, Action<> f); // of game time; not any more when this is destroyed
    void Own(Ref<Disposable> d);       // disposed with this component: stream.Subscribe(this, ...)
    Ref<Bag> WhileOn();                // disposed when this goes off: stream.Subscribe(WhileOn(), ...) in OnEnable
private:
    friend class SceneObject;
    friend class Scene;
    friend struct Loader;
    friend void DestroyNow(Ptr<Component>);
    std::vector<std::string> BindChildren(); // what is missing
    void DropWhileOn();
    void Turn();  // on or off, as the object and the own switch say
    bool Begin(); // Start comes before every per-frame hook
    template<class... P> void Run(void (Component::*hook)(P...), const char* name, P... p) {
        try {
            (this->*hook)(p...);
        } catch (...) {
            Failed(name);
        }
    }
    void Failed(const char* hook) const noexcept;
    bool End(); // false: it had ended
    void Die();

    const ComponentType* type_ = nullptr;
    Ref<Bag> bag_, whileOn_;
    Running* routines_ = nullptr; // under way
    bool enabled_ = true, awake_ = false, started_ = false, on_ = false, ended_ = false;
};

template<class... P>
void SceneObject::Tell(const char* name, void (Component::*hook)(P...), std::type_identity_t<P>... p) {
    for (auto& c : std::vector(components_))
        if (c->awake_ && !c->ended_) c->Run(hook, name, p...);
}

bool StepLogged(Routine r, const char* where); // for code that steps routines itself: false when ended or failed

// A child object that a component works with, or a component on it, found by its path when the component joins its object.
// A wrong path is an error that names the type and the path; the test that checks every template finds them all.
//   Child<TextLabel> title{"Frame/Title"};   Child<SceneObject> badge{"NewIcon"};   Child<SpriteView> flash{"FX", optional};
enum Optional { optional };
namespace detail {
void FoundChild(void* at, const char* path, bool needed, bool (*bind)(void* at, Ptr<SceneObject> o));
}

template<class T> class Child : public Ptr<T> {
public:
    explicit Child(const char* path) {
        if (FnBase::scanning) detail::FoundChild(this, path, true, &Bind);
    }
    Child(const char* path, Optional) {
        if (FnBase::scanning) detail::FoundChild(this, path, false, &Bind);
    }

private:
    static bool Bind(void* at, Ptr<SceneObject> o) {
        Ptr<T>& me = *static_cast<Child*>(at);
        if constexpr (std::is_same_v<T, SceneObject>)
            me = o;
        else if (o)
            me = o->template Get<T>();
        return bool(me);
    }
};
