/*
 * Keeps the tree of objects and passes activity, messages and destruction down it. A parent's
 * list, or the scene's roots, owns an object through a Ref, while the way up is a Ptr, so moving
 * an object means changing both sides. Hooks called from here may change the same lists, so loops
 * go over copies, or by index with a Ref in hand. DestroyNow detaches an object, repeats End until
 * nothing is left to end or the rounds run out, and then Die marks the whole tree dead.
 */
#include "engine/object/scene_object.h"
#include "engine/app/log.h"
#include "engine/object/component_type.h"
#include "engine/object/scene.h"
#include "engine/rx/main_thread.h"
#include <algorithm>
#include <stdexcept>

Ptr<SceneObject> SceneObject::Create(std::string name, Ptr<SceneObject> parent) {
    auto o = New<SceneObject>();
    o->name = std::move(name);
    o->parent_ = parent;
    o->outer_ = parent.get();
    // While a tree is being loaded, objects start as inactive, so that a later UpdateActive sees a
    // change and wakes them.
    o->on_ = !loading_ && (!parent || parent->on_);
    (parent ? parent->children_ : Scene::roots).push_back(o);
    return o;
}

void SceneObject::SetActive(bool on) {
    active_ = on;
    if (!loading_) UpdateActive();
}

void SceneObject::UpdateActive() { // the hooks may call this again
    if (Dead()) return;
    bool on = active_ && (!parent_ || parent_->on_);
    if (on == on_) return;
    NestedCall nested;
    // Set before the hooks run, so a nested call compares with the new state and doesn't repeat
    // the change.
    on_ = on;
    for (auto& c : std::vector(components_)) { // a copy, because hooks may remove any of them
        c->UpdateOnState();
        if (!on_) c->StopAllRoutines();
    }
    for (auto& o : std::vector(children_)) o->UpdateActive();
}

Ref<SceneObject> SceneObject::Detach() {
    // The list may hold the last reference, so this one keeps the object alive after the erase.
    Ref<SceneObject> me(this);
    std::erase(parent_ ? parent_->children_ : Scene::roots, me);
    parent_ = nullptr;
    outer_ = nullptr;
    return me;
}

void SceneObject::SetParent(Ptr<SceneObject> parent) {
    if (dying_) return;
    for (auto* o = parent.get(); o; o = o->parent_.get())
        if (o == this) throw std::invalid_argument(name + " can't be a descendant of itself");
    auto me = Detach();
    parent_ = parent;
    outer_ = parent.get();
    (parent ? parent->children_ : Scene::roots).push_back(me);
    if (!loading_) UpdateActive();
}

void SceneObject::SetParentInPlace(Ptr<SceneObject> parent) {
    Vec3 at = WorldPosition(), size = WorldScale();
    Quat turn = WorldRotation();
    SetParent(parent);
    SetWorldPosition(at);
    SetWorldRotation(turn);
    Vec3 outer = parent ? parent->WorldScale() : Vec3{1, 1, 1};
    // A world size of 6 under a parent of 2 gives 3; a parent of 0 gives 0 instead of a division
    // by zero.
    auto part = [](float whole, float outer) { return outer ? whole / outer : 0; };
    scale = {part(size.x, outer.x), part(size.y, outer.y), part(size.z, outer.z)};
}

std::string SceneObject::Path() const { return parent_ ? parent_->Path() + "/" + name : name; }

static size_t IndexOf(const std::vector<Ref<SceneObject>>& all, const SceneObject* o) {
    return size_t(std::ranges::find(all, o, [](auto& r) { return r.get(); }) - all.begin());
}

size_t SceneObject::SiblingIndex() const { return IndexOf(parent_ ? parent_->children_ : Scene::roots, this); }

void SceneObject::SetSiblingIndex(size_t i) {
    auto& all = parent_ ? parent_->children_ : Scene::roots;
    size_t now = IndexOf(all, this);
    if (now == all.size()) return; // this object is being destroyed
    auto from = all.begin() + long(now), to = all.begin() + long(std::min(i, all.size() - 1));
    // Moving index 3 of A B C D to 1 gives A D B C; moving 0 to 2 gives B C A D.
    if (to < from)
        std::rotate(to, from, from + 1);
    else
        std::rotate(from, from + 1, to + 1);
}

void SceneObject::SortChildren(Fn<bool(const SceneObject&, const SceneObject&)> before) {
    auto sorted = children_;
    std::stable_sort(sorted.begin(), sorted.end(), [&](auto& a, auto& b) { return before(*a, *b); });
    children_ = std::move(sorted);
}

Ptr<SceneObject> SceneObject::Find(std::string_view path) {
    SceneObject* o = this;
    while (!path.empty()) {
        size_t slash = path.find('/');
        auto part = path.substr(0, slash);
        SceneObject* next = nullptr;
        // Takes the first child of that name and never goes back: if two are called Panel,
        // "Panel/Button" looks only in the first.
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
    NestedCall nested;
    c->object = this;
    c->type_ = type;
    // In the list before its hooks run, so they can find it with Get.
    components_.push_back(c);
    if (hooks.fixedUpdate) Scene::fixedUpdates.push_back(c);
    if (hooks.update) Scene::updates.push_back(c);
    if (hooks.afterUpdate) Scene::afterUpdates.push_back(c);
    if (loading_) return; // the loader binds the children when the whole tree exists
    for (auto& missing : c->BindChildren()) LogException(c->TypeName(), missing.c_str());
    c->UpdateOnState();
}

Ptr<Component> SceneObject::Add(std::string_view typeName) {
    auto* t = FindComponentType(typeName);
    return t && t->add ? t->add(*this) : nullptr;
}

namespace {
struct Possessions final : Component {};
}

void SceneObject::Own(Ref<Disposable> d) { GetOrAdd<Possessions>()->Own(std::move(d)); }

bool SceneObject::Send(std::string_view method, const Arg& a) {
    NestedCall nested;
    bool received = false;
    for (auto& c : std::vector(components_)) {
        // An earlier receiver may have destroyed this one.
        if (c->Dead()) continue;
        auto* m = c->type_->FindMethod(method);
        if (!m) continue;
        received = true;
        Guard(m->name, [&] { m->call(c.get(), a); });
    }
    return received;
}

void SceneObject::SendRequired(std::string_view method, const Arg& a) {
    if (!Send(method, a)) Log::Error(Path() + " has no receiver for " + std::string(method));
}

void SceneObject::Broadcast(std::string_view method, const Arg& a) {
    Send(method, a);
    for (auto& o : std::vector(children_)) o->Broadcast(method, a);
}

bool SceneObject::End() {
    dying_ = true; // from now on, SetParent has no effect, even if hooks call it
    bool any = false;
    // The size is read each time, so components that hooks add are ended too, and the Ref holds
    // each one while the vector may move.
    for (size_t i = 0; i < components_.size(); ++i) any |= Ref<Component>(components_[i])->End();
    for (size_t i = 0; i < children_.size(); ++i) any |= Ref<SceneObject>(children_[i])->End();
    return any;
}

void SceneObject::Die() {
    Kill();
    outer_ = nullptr;
    // Keeps the memory until FreeDestroyed, for code that is still running in this object.
    Scene::destroyed.push_back(this);
    for (auto& o : std::exchange(children_, {})) o->Die();
    for (auto& c : std::exchange(components_, {})) c->Die();
}

void Destroy(Ptr<SceneObject> o) {
    if (o) Scene::doomed.push_back(o.get());
}

void Destroy(Ptr<SceneObject> o, float sec) {
    // If the object is gone by then, the Ptr is null and nothing happens.
    MainThread::After(sec, [o] { Destroy(o); });
}

void DestroyNow(Ptr<SceneObject> o) {
    // A hook may call this again for an object that is already ending.
    if (!o || o->dying_) return;
    auto me = o->Detach();
    for (int round = 0; round < Scene::mostRounds && me->End(); ++round) {}
    me->Die();
}
