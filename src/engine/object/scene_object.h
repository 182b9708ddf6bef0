#pragma once
#include "engine/object/arg.h"
#include "engine/object/fn.h"
#include "engine/object/transform.h"
#include <string>
#include <vector>

class Component;
struct Disposable;
struct Template;
struct ComponentType;

namespace detail {
struct Hooks {
    bool fixedUpdate, update, afterUpdate;
};
template<class C> constexpr bool Overrides(void (C::*)()) { return !std::is_same_v<C, Component>; }
// Returns which of the per-frame hooks T overrides, because only those are called.
template<class T> constexpr Hooks HooksOf() {
    return {Overrides(&T::FixedUpdate), Overrides(&T::Update), Overrides(&T::AfterUpdate)};
}
// Exists while a component is being constructed. For the first component of each type, finds out where the type has its
// callbacks and children.
struct Making {
    Making(const std::type_info& t, size_t size);
    ~Making();
    ComponentType* const type;
    void* const memory;
    const size_t size;
    Making* const outer;
    const bool scans;
    bool done = false;
};
}

// A node of the scene, with a transform, components and children. The scene owns all objects; everything else holds a
// Ptr, which becomes false when the object is destroyed. Only for the main thread.
//   auto lamp = SceneObject::Create("Lamp", street);  lamp->Add<Light>();  Destroy(lamp);
class SceneObject final : public Obj, public Transform {
public:
    // Creates an active object, the last among its siblings. Without a parent, it is one of the scene's roots.
    static Ptr<SceneObject> Create(std::string name, Ptr<SceneObject> parent = nullptr);

    std::string name, tag;
    int layer = 0;            // such as Layers::Number("Water")
    std::string Path() const; // such as "Root/Panel/Button"

    bool ActiveSelf() const { return active_; }
    bool Active() const { return on_; } // whether this object and all its parents are active
    void SetActive(bool on);
    Ptr<SceneObject> Parent() const { return parent_; }
    // Null makes this object a root. Throws if `parent` is this object or below it. Has no effect while this object is
    // being destroyed.
    void SetParent(Ptr<SceneObject> parent);        // keeps the local transform
    void SetParentInPlace(Ptr<SceneObject> parent); // keeps the world transform
    const std::vector<Ref<SceneObject>>& Children() const { return children_; }
    size_t SiblingIndex() const;
    void SetSiblingIndex(size_t i); // 0: first. Too high: last
    void SortChildren(Fn<bool(const SceneObject&, const SceneObject&)> before);
    const std::vector<Ref<Component>>& Components() const { return components_; }
    Ptr<SceneObject> Find(std::string_view path); // "" is the object itself; null: not found
    // These two visit this object and all below it, parents before children, including inactive ones. `First` returns
    // the first object that fits:
    //   model->First([](auto& o) { return o.name.ends_with("_root"); })
    template<class F> Ptr<SceneObject> First(F fits) {
        if (fits(*this)) return this;
        for (size_t i = 0; i < children_.size(); ++i)
            if (auto found = Ref(children_[i])->First(fits)) return found;
        return nullptr;
    }
    template<class F> void ForEach(F f) { // `f` may change the tree
        std::vector<Ptr<SceneObject>> all;
        First([&](SceneObject& o) {
            all.push_back(&o);
            return false;
        });
        for (auto& o : all)
            if (o) f(*o);
    }

    // These find components by class, base class or interface, in the order they were added. Null: none found.
    template<class T> Ptr<T> Get() const {
        for (auto& c : components_)
            if (T* t = dynamic_cast<T*>(c.get())) return Ptr<T>::Of(t, c.get());
        return nullptr;
    }
    template<class T> std::vector<Ptr<T>> GetAll() const {
        std::vector<Ptr<T>> all;
        Collect(all);
        return all;
    }
    template<class T> Ptr<T> GetInParents(bool activeOnly = false) const { // on this object or a parent
        for (const SceneObject* o = this; o; o = o->parent_.get())
            if (auto c = o->on_ || !activeOnly ? o->Get<T>() : nullptr) return c;
        return nullptr;
    }
    template<class T> Ptr<T> GetInChildren(bool activeOnly = false) const { // on this object or anything below it
        if (activeOnly && !on_) return nullptr;
        if (auto c = Get<T>()) return c;
        for (auto& o : children_)
            if (auto c = o->GetInChildren<T>(activeOnly)) return c;
        return nullptr;
    }
    template<class T> std::vector<Ptr<T>> GetAllInChildren(bool activeOnly = false) const {
        std::vector<Ptr<T>> all;
        CollectBelow(all, activeOnly);
        return all;
    }
    template<class T> Ptr<T> GetOrAdd() {
        auto c = Get<T>();
        return c ? c : Add<T>();
    }
    // Adds a component. May call Awake immediately, so use `init` to set what Awake needs:
    //   Add<MeshCollider>([&](auto& ground) { ground.mesh = mesh; })
    template<class T, class... Init> Ptr<T> Add(Init... init) {
        Ref<T> c;
        const ComponentType* type;
        {
            detail::Making making(typeid(T), sizeof(T));
            c = Ref<T>::Adopt(new (making.memory) T);
            type = making.type;
            making.done = true;
        }
        (init(*c), ...);
        Attach(c, type, detail::HooksOf<T>());
        return c;
    }
    Ptr<Component> Add(std::string_view typeName); // null if the type isn't registered or is abstract

    void Own(Ref<Disposable> d); // disposes `d` with this object; called by stream.Subscribe(object, ...)

    // These call a method by its name. If it throws, the exception is logged, and the other receivers are still called.
    bool Send(std::string_view method, const Arg& a = {});         // calls this object's components; false: none has it
    void SendRequired(std::string_view method, const Arg& a = {}); // logs an error if no component has it
    void Broadcast(std::string_view method, const Arg& a = {});    // calls this object and all objects below it
    // Calls a hook of every component on this object, including disabled ones.
    //   object->Tell("OnTriggerEnter", &Component::OnTriggerEnter, other);
    template<class... P> void Tell(const char* name, void (Component::*hook)(P...), std::type_identity_t<P>... p);

private:
    friend class Component;
    friend class Scene;
    friend struct Loader;
    friend Ptr<SceneObject> Instantiate(Ref<Template> t, Ptr<SceneObject> parent);
    friend void DestroyNow(Ptr<SceneObject>);
    friend void DestroyNow(Ptr<Component>);
    template<class T> void Collect(std::vector<Ptr<T>>& all) const {
        for (auto& c : components_)
            if (T* t = dynamic_cast<T*>(c.get())) all.push_back(Ptr<T>::Of(t, c.get()));
    }
    template<class T> void CollectBelow(std::vector<Ptr<T>>& all, bool activeOnly) const {
        if (activeOnly && !on_) return;
        Collect(all);
        for (auto& o : children_) o->CollectBelow(all, activeOnly);
    }
    void Attach(Ref<Component> c, const ComponentType* type, detail::Hooks hooks);
    void UpdateActive(); // updates Active() after a change to this object or a parent
    Ref<SceneObject> Detach();
    bool End(); // false: all components had already ended
    void Die();

    static inline int loading_ = 0; // above 0: objects don't wake yet, because their fields aren't set
    bool active_ = true, on_ = false, dying_ = false, kept_ = false;
    Ptr<SceneObject> parent_;
    std::vector<Ref<SceneObject>> children_;
    std::vector<Ref<Component>> components_;
};

// Destroys a component, or an object with everything below it. OnDisable and OnDestroy are called first, while
// everything still exists. Null is ignored.
void Destroy(Ptr<SceneObject> o);            // takes effect at the end of the frame
void Destroy(Ptr<SceneObject> o, float sec); // takes effect after `sec` seconds of game time
void Destroy(Ptr<Component> c);
void DestroyNow(Ptr<SceneObject> o); // every Ptr becomes false immediately; the memory is freed at the end of the frame
void DestroyNow(Ptr<Component> c);
