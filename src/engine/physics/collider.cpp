/*
 * Registers the collider components and RigidBody, and ties colliders to the collision world. A
 * collider owns a PhysicsBody from OnEnable to OnDisable, so code that uses body_ has to check it
 * for null. The body looks up its RigidBody when it is created, and therefore a RigidBody that is
 * enabled later makes the colliders below it start over with new bodies.
 */
#include "engine/object/component_type.h"
#include "engine/physics/physics_world.h"
#include "engine/render/library.h"
#include "engine/render/mesh_renderer.h"

COMPONENT(Collider, Component, (center, isTrigger))
COMPONENT(BoxCollider, Collider, (size))
COMPONENT(SphereCollider, Collider, (radius))
COMPONENT(CapsuleCollider, Collider, (radius, height, axis))
COMPONENT(MeshCollider, Collider, (mesh))
COMPONENT(RigidBody, Component, (kinematic))

Collider::Collider() = default;

// Defined here because unique_ptr needs the complete PhysicsBody to delete it, and the header only
// declares that type.
Collider::~Collider() = default;

void Collider::OnEnable() {
    Component::OnEnable();
    body_ = std::make_unique<PhysicsBody>(*this);
}

void Collider::OnDisable() {
    Component::OnDisable();
    body_ = nullptr;
}

Bounds Collider::WorldBounds() {
    if (!body_) return {};
    body_->UpdateFromCollider();
    btVector3 min, max;
    body_->object.getCollisionShape()->getAabb(body_->object.getWorldTransform(), min, max);
    return {FromBullet(min), FromBullet(max)};
}

void MeshCollider::Awake() {
    Collider::Awake();
    if (auto shown = Get<MeshFilter>(); shown && !mesh) mesh = shown->mesh;
}

ColliderShape MeshCollider::Shape() const { return {ColliderShape::Surface, {}, 0, mesh, mesh ? mesh->stamp : 0}; }

void Collider::RecreateBody() {
    // An inactive collider has no body to replace: it gets one when it is enabled.
    if (body_) OnDisable(), OnEnable();
}

// Recreates the bodies of all colliders at or below the object, because a body looks for its RigidBody only once.
void RigidBody::OnEnable() {
    Component::OnEnable();
    std::vector<Ptr<SceneObject>> below{object};
    // The list grows inside the loop, so it is walked by index: push_back would invalidate
    // iterators.
    for (size_t i = 0; i < below.size(); ++i) {
        for (auto& c : below[i]->Components())
            if (auto collider = As<Collider>(c)) collider->RecreateBody();
        for (auto& child : below[i]->Children()) below.push_back(child);
    }
}
