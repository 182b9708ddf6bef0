#include "engine/object/scene_object.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"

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
    auto me = Detach();
    parent_ = parent;
    (parent ? parent->children_ : Scene::roots).push_back(me);
    if (!loading_) Wake();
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
