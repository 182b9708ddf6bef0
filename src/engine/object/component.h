#pragma once
#include "engine/object/disposable.h"
#include "engine/object/guard.h"
#include "engine/object/scene_object.h"
#include "engine/routine/running.h"
#include "engine/routine/wait.h"
#include "engine/time/time.h"

class Collider;

// A part of a scene object that gives it some behaviour. The object owns its components; everything else holds a Ptr.
// An override of a hook must call the base class's hook first. If a hook throws, the log names the type and the hook,
// and the component continues to work.
class Component : public Obj {
public:
    virtual void Awake() {} // called when the object first becomes active; the template's fields are already set
    virtual void OnEnable() {}
    virtual void Start() {}       // called once, before the first Update
    virtual void FixedUpdate() {} // called every Time::fixedDelta seconds of game time
    virtual void Update() {}
    virtual void AfterUpdate() {}
    virtual void OnDisable() {}
    virtual void OnDestroy() {} // called while the whole tree still exists

    virtual void OnBecameVisible() {}   // called when a camera begins to draw the object
    virtual void OnBecameInvisible() {} // called when no camera draws the object any more
    virtual void OnTriggerEnter(Ptr<Collider> /*other*/) {}
    virtual void OnTriggerStay(Ptr<Collider> /*other*/) {} // called in every later frame while `other` is inside
    virtual void OnTriggerExit(Ptr<Collider> /*other*/) {}
    virtual void OnContactBegin(Ptr<Collider> /*other*/) {}
    virtual void OnContact(Ptr<Collider> /*other*/) {} // called in every later frame while the contact lasts
    virtual void OnContactEnd(Ptr<Collider> /*other*/) {}
    virtual void OnApplicationFocus(bool /*gained*/) {}
    virtual void OnApplicationPause(bool /*begins*/) {}
    virtual void OnApplicationQuit() {}
    virtual void OnLowMemory() {}

    Ptr<SceneObject> object; // null once this is destroyed
    const char* TypeName() const;
    const ComponentType& Type() const { return *type_; }
    bool Enabled() const { return enabled_; }
    bool On() const { return on_; } // true: enabled, and the object is active
    void SetEnabled(bool on);
    void SetActive(bool on) const { object->SetActive(on); }
    template<class T> Ptr<T> Get() const { return object->Get<T>(); }
    template<class T> Ptr<T> GetOrAdd() const { return object->GetOrAdd<T>(); }
    Ptr<SceneObject> Find(std::string_view path) const { return object->Find(path); }

    // Runs the routine up to its first wait. It ends when the object is deactivated, this component is destroyed, or a
    // step throws. It never begins if the object is inactive. The returned Ptr becomes null when the routine has ended.
    Ptr<Running> StartRoutine(Routine r);
    // Like StartRoutine, but does nothing if `which` is running. Sets `which` before the first step.
    void StartUnlessRunning(Ptr<Running>& which, Routine r);
    void StopAllRoutines();
    void After(float sec, Action<> f); // calls `f` after `sec` seconds of game time, unless this component is destroyed
    void Own(Ref<Disposable> d);       // disposes `d` with this component; called by stream.Subscribe(this, ...)
    // Returns a bag that is disposed when On() becomes false. Use it in OnEnable: stream.Subscribe(WhileOn(), ...)
    Ref<Bag> WhileOn();

private:
    friend class SceneObject;
    friend class Scene;
    friend struct Loader;
    friend void DestroyNow(Ptr<Component>);
    std::vector<std::string> BindChildren(); // returns an error for each missing child
    void EndWhileOnSubscriptions();
    void UpdateOnState(); // updates On() and calls the hooks for the change
    bool Begin();         // calls Start before the first per-frame hook; false: Start has disabled this
    template<class... P> void Run(void (Component::*hook)(P...), const char* name, P... p) {
        try {
            (this->*hook)(p...);
        } catch (...) {
            LogHookFailure(name);
        }
    }
    void LogHookFailure(const char* hook) const noexcept;
    bool End(); // false: the component had already ended
    void Die();

    const ComponentType* type_ = nullptr;
    Ref<Bag> bag_, whileOn_;
    Running* routines_ = nullptr; // the running routines, as a linked list
    bool enabled_ = true, awake_ = false, started_ = false, on_ = false, ended_ = false;
};

template<class... P>
void SceneObject::Tell(const char* name, void (Component::*hook)(P...), std::type_identity_t<P>... p) {
    for (auto& c : std::vector(components_))
        if (c->awake_ && !c->ended_) c->Run(hook, name, p...);
}

// Runs a routine to its next wait, for code that steps routines itself. Logs exceptions. Returns false when the routine
// has ended or failed.
bool StepAndLogFailure(Routine r, const char* where);

// A pointer to a child object, or to a component on it. The child is found by its path when the component that has this
// field is added to its object. A wrong path causes an error that names the type and the path. The test that checks all
// templates finds such errors, except for components that are added in code.
//   Child<TextLabel> title{"Frame/Title"};  Child<SceneObject> badge{"NewIcon"};
//   Child<SpriteView> flash{"FX", optional};
enum Optional { optional };
namespace detail {
void RegisterChild(void* at, const char* path, bool needed, bool (*bind)(void* at, Ptr<SceneObject> o));
}

template<class T> class Child : public Ptr<T> {
public:
    explicit Child(const char* path) {
        if (FnBase::scanning) detail::RegisterChild(this, path, true, &Bind);
    }
    Child(const char* path, Optional) {
        if (FnBase::scanning) detail::RegisterChild(this, path, false, &Bind);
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
