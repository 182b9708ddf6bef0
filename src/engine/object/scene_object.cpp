#include "engine/object/scene_object.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include <stdexcept>

Ptr<SceneObject> SceneObject::Create(std::string name, Ptr<SceneObject> parent) {
    auto o = New<SceneObject>();
    o->name = std::move(name);
    o->parent_ = parent;
    o->on_ = !loading_ && (!parent || parent->on_);
    (parent ? parent->children_ : Scene::roots).push_back(o);
    return o;
}

void SceneObject::SetActive(bool on) {
    active_ = on;
    if (!loading_) Wake();
}

void SceneObject::Wake() { // hooks may call it again
    bool on = active_ && (!parent_ || parent_->on_);
    if (on == on_) return;
    on_ = on;
    for (size_t i = 0; i < components_.size(); ++i) {
        Ref<Component> c = components_[i];
        c->Turn();
        if (!on_) c->StopAllRoutines();
    }
    for (size_t i = 0; i < children_.size(); ++i) Ref<SceneObject>(children_[i])->Wake();
}

Ref<SceneObject> SceneObject::Detach() {
    Ref<SceneObject> me(this);
    std::erase(parent_ ? parent_->children_ : Scene::roots, me);
    parent_ = nullptr;
    return me;
}

void SceneObject::SetParent(Ptr<SceneObject> parent) {
    if (dying_) return;
    for (auto* o = parent.get(); o; o = o->parent_.get())
        if (o == this) throw std::invalid_argument(name + " cannot stand below itself");
    auto me = Detach();
    parent_ = parent;
    (parent ? parent->children_ : Scene::roots).push_back(me);
    if (!loading_) Wake();
}

void SceneObject::SetParentInPlace(Ptr<SceneObject> parent) {
    Vec3 at = WorldPosition(), size = WorldScale();
    Quat turn = WorldRotation();
    SetParent(parent);
    SetWorldPosition(at);
    SetWorldRotation(turn);
    Vec3 outer = parent ? parent->WorldScale() : Vec3{1, 1, 1};
    auto part = [](float whole, float outer) { return outer ? whole / outer : 0; };
    scale = {part(size.x, outer.x), part(size.y, outer.y), part(size.z, outer.z)};
}

const SceneObject::Placed& SceneObject::World() const {
    static uint64_t lastStamp = 0;
    const Placed* outer = parent_ ? &parent_->World() : nullptr;
    Placed& p = placed_;
    uint64_t parentStamp = outer ? outer->stamp : 0;
    if (p.stamp && p.parentStamp == parentStamp && p.position == position && p.local == rotation && p.scale == scale)
        return p;
    Matrix own{
        rotation * Vec3{scale.x, 0, 0}, rotation * Vec3{0, scale.y, 0}, rotation * Vec3{0, 0, scale.z}, position};
    return p = {position, scale, rotation, parentStamp, ++lastStamp, outer ? outer->rotation * rotation : rotation,
               outer ? outer->matrix * own : own};
}

Vec3 SceneObject::WorldScale() const {
    auto& placed = World();
    Quat back = Inverse(placed.rotation);
    return {(back * placed.matrix.x).x, (back * placed.matrix.y).y, (back * placed.matrix.z).z};
}

void SceneObject::SetWorldPosition(Vec3 p) { position = parent_ ? parent_->ToLocal(p) : p; }

void SceneObject::SetWorldRotation(Quat q) { rotation = parent_ ? Inverse(parent_->WorldRotation()) * q : q; }

void SceneObject::LookAt(Vec3 worldPoint, Vec3 up) {
    SetWorldRotation(Quat::Looking(worldPoint - WorldPosition(), up));
}

void SceneObject::RotateAround(Vec3 worldPoint, Vec3 worldAxis, float degrees) {
    Quat turn = Quat::About(worldAxis, degrees);
    SetWorldPosition(worldPoint + turn * (WorldPosition() - worldPoint));
    SetWorldRotation(turn * WorldRotation());
}

Ptr<SceneObject> SceneObject::Find(std::string_view path) {
    SceneObject* o = this;
    while (!path.empty()) {
        size_t slash = path.find('/');
        auto part = path.substr(0, slash);
        SceneObject* next = nullptr;
        for (auto& c : o->children_)
            if (c->name == part) {
                next = c.get();
                break;
            }
        if (!next) return nullptr;
        o = next;
        path = slash == path.npos ? "" : path.substr(slash + 1);
    }
    return o;
}

void SceneObject::Attach(Ref<Component> c, const ComponentType* type, detail::Hooks hooks) {
    c->object = this;
    c->type_ = type;
    components_.push_back(c);
    if (hooks.update) Scene::updates.push_back(c);
    if (hooks.afterUpdate) Scene::lateUpdates.push_back(c);
    if (loading_) return; // the loader binds when the whole tree stands
    c->BindChildren();
    c->Turn();
}

Ptr<Component> SceneObject::Add(std::string_view typeName) {
    auto* t = FindComponentType(typeName);
    return t && t->add ? t->add(*this) : nullptr;
}

void SceneObject::Send(std::string_view method, const Arg& a) {
    for (size_t i = 0; i < components_.size(); ++i) {
        Ref<Component> c = components_[i];
        if (auto* m = c->type_->FindMethod(method)) Guard(m->name, [&] { m->call(c.get(), a); });
    }
}

void SceneObject::Broadcast(std::string_view method, const Arg& a) {
    Send(method, a);
    for (size_t i = 0; i < children_.size(); ++i) Ref<SceneObject>(children_[i])->Broadcast(method, a);
}

void SceneObject::End() {
    dying_ = true; // hooks may still ask for another parent
    for (size_t i = 0; i < components_.size(); ++i) Ref<Component>(components_[i])->End();
    for (size_t i = 0; i < children_.size(); ++i) Ref<SceneObject>(children_[i])->End();
}

void SceneObject::Die() {
    for (auto& o : children_) o->Die();
    for (auto& c : components_) c->Die();
    Kill();
    children_.clear();
    components_.clear();
    Scene::grave.push_back(this);
}

void Destroy(Ptr<SceneObject> o) {
    if (o) Scene::doomed.push_back(o.get());
}

void DestroyNow(Ptr<SceneObject> o) {
    if (!o || o->dying_) return;
    auto me = o->Detach();
    me->End();
    me->Die();
}
