#pragma once
#include "engine/object/arg.h"
#include "engine/object/fn.h"
#include "engine/object/matrix.h"
#include "engine/object/quat.h"
#include <string>
#include <vector>

class Component;
struct ComponentType;

namespace detail {
struct Hooks {
    bool update, afterUpdate;
};
template<class C> constexpr bool Overrides(void (C::*)()) { return !std::is_same_v<C, Component>; }
template<class T> constexpr Hooks HooksOf() {
    return {Overrides(&T::Update), Overrides(&T::AfterUpdate)};
} // only these cost anything
const ComponentType* BeginMake(const std::type_info& t, void* memory, size_t size);
void EndMake();
}

// A node of the scene: a place, components, children. The scene owns it; everybody else holds a Ptr.
class SceneObject final : public Obj {
public:
    static Ptr<SceneObject> Create(std::string name, Ptr<SceneObject> parent = nullptr);

    std::string name;
    int layer = 0;

    // The place within the parent. The world's values follow from it and are kept until something on the way changes.
    Vec3 position, scale{1, 1, 1};
    Quat rotation;
    Vec3 Angles() const { return rotation.Angles(); }
    void SetAngles(Vec3 degrees) { rotation = Quat::Of(degrees); }

    Vec3 WorldPosition() const { return World().matrix.origin; }
    Quat WorldRotation() const { return World().rotation; }
    Vec3 WorldAngles() const { return WorldRotation().Angles(); }
    Vec3 WorldScale() const; // as near as a slanted space allows
    void SetWorldPosition(Vec3 p);
    void SetWorldRotation(Quat q);
    void SetWorldAngles(Vec3 degrees) { SetWorldRotation(Quat::Of(degrees)); }
    Vec3 Right() const { return WorldRotation() * Vec3{1, 0, 0}; }
    Vec3 Up() const { return WorldRotation() * Vec3{0, 1, 0}; }
    Vec3 Forward() const { return WorldRotation() * Vec3{0, 0, 1}; }
    void SetRight(Vec3 direction) { SetWorldRotation(Quat::Between({1, 0, 0}, direction)); }
    void SetUp(Vec3 direction) { SetWorldRotation(Quat::Between({0, 1, 0}, direction)); }
    void SetForward(Vec3 direction) { SetWorldRotation(Quat::Looking(direction)); }
    void LookAt(Vec3 worldPoint, Vec3 up = {0, 1, 0});
    void Rotate(Vec3 ownAxis, float degrees) { rotation = rotation * Quat::About(ownAxis, degrees); }
    void RotateAround(Vec3 worldPoint, Vec3 worldAxis, float degrees);
    Vec3 ToWorld(Vec3 point) const { return World().matrix * point; }
    Vec3 ToLocal(Vec3 worldPoint) const { return Inverse(World().matrix) * worldPoint; }
    Vec3 DirectionToWorld(Vec3 v) const { return WorldRotation() * v; } // keeps its length
    Vec3 DirectionToLocal(Vec3 v) const { return Inverse(WorldRotation()) * v; }
    const Matrix& WorldMatrix() const { return World().matrix; }
    uint64_t MoveStamp() const { return World().stamp; } // another one whenever the place in the world has changed

    bool ActiveSelf() const { return active_; }
    bool Active() const { return on_; } // with all objects above
    void SetActive(bool on);
    Ptr<SceneObject> Parent() const { return parent_; }
    void SetParent(Ptr<SceneObject> parent);        // with the same values within the new parent
    void SetParentInPlace(Ptr<SceneObject> parent); // stays where it is in the world
    const std::vector<Ref<SceneObject>>& Children() const { return children_; }
    const std::vector<Ref<Component>>& Components() const { return components_; }
    Ptr<SceneObject> Find(std::string_view path); // "" is the object itself; null when missing

    // By class, base class or interface; null when there is none.
    template<class T> Ptr<T> Get() const {
        for (auto& c : components_)
            if (T* t = dynamic_cast<T*>(c.get())) return Ptr<T>::Of(t, c.get());
        return nullptr;
    }
    template<class T> Ptr<T> GetInParents() const { // here or above
        for (const SceneObject* o = this; o; o = o->parent_.get())
            if (auto c = o->Get<T>()) return c;
        return nullptr;
    }
    template<class T> Ptr<T> GetInChildren() const { // here or below
        if (auto c = Get<T>()) return c;
        for (auto& o : children_)
            if (auto c = o->GetInChildren<T>()) return c;
        return nullptr;
    }
    template<class T> Ptr<T> GetOrAdd() {
        auto c = Get<T>();
        return c ? c : Add<T>();
    }
    // Awake may run at once: what it needs is set by `init`, as in Add<FarmObject>([&](auto& farm) { farm.modelID = id; })
    template<class T, class... Init> Ptr<T> Add(Init... init) {
        void* memory = ::operator new(sizeof(T));
        auto* type = detail::BeginMake(typeid(T), memory, sizeof(T));
        auto c = Ref<T>::Adopt(new (memory) T);
        detail::EndMake();
        (init(*c), ...);
        Attach(c, type, detail::HooksOf<T>());
        return c;
    }
    Ptr<Component> Add(std::string_view typeName); // null when no such type is registered

    void Send(std::string_view method, const Arg& a = {});      // to every component here that has it
    void Broadcast(std::string_view method, const Arg& a = {}); // and below
    // For the engine: runs a hook of every component here, those that are off too.
    //   object->Tell("OnTriggerEnter", &Component::OnTriggerEnter, other);
    template<class... P> void Tell(const char* name, void (Component::*hook)(P...), std::type_identity_t<P>... p);

private:
    friend class Component;
    friend class Scene;
    friend struct Loader;
    friend void DestroyNow(Ptr<SceneObject>);
    friend void DestroyNow(Ptr<Component>);
    struct Placed {
        Vec3 position, scale{1, 1, 1}; // what the rest was computed from
        Quat local;
        uint64_t parentStamp = 0, stamp = 0;
        Quat rotation;
        Matrix matrix;
    };
    const Placed& World() const;
    void Attach(Ref<Component> c, const ComponentType* type, detail::Hooks hooks);
    void Wake(); // after a change of this or of a parent
    Ref<SceneObject> Detach();
    void End();
    void Die();

    static inline int loading_ = 0; // templates wake their objects when all fields are set
    bool active_ = true, on_ = false, dying_ = false, kept_ = false;
    mutable Placed placed_;
    Ptr<SceneObject> parent_;
    std::vector<Ref<SceneObject>> children_;
    std::vector<Ref<Component>> components_;
};

void Destroy(Ptr<SceneObject> o); // at the end of the frame
void Destroy(Ptr<Component> c);
void DestroyNow(Ptr<SceneObject> o); // every Ptr to it is false at once; the memory goes at the frame's end
void DestroyNow(Ptr<Component> c);
