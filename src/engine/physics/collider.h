// Shapes that rays and other colliders can hit: boxes, spheres, capsules and meshes. A collider follows its object, and
// can only be hit while it is active. If one of two colliders belongs to a RigidBody, hooks of Component report their
// triggers and contacts.
#pragma once
#include "engine/math/bounds.h"
#include "engine/math/ray.h"
#include "engine/object/component.h"
#include <memory>
#include <optional>

class Mesh;

struct ColliderShape {
    enum Kind { Box, Sphere, Capsule, Surface } kind;
    Vec3 size; // sphere: radius; capsule: radius and height
    int axis = 1;
    Ref<Mesh> mesh = {};
    uint32_t meshStamp = 0; // changes whenever the mesh changes
    bool operator==(const ColliderShape&) const = default;
};

struct RayHit;
struct PhysicsBody;

class Collider : public Component {
public:
    Collider();
    ~Collider() override;
    Vec3 center;
    bool isTrigger = false; // true: causes triggers instead of contacts

    Bounds WorldBounds();                                        // empty while the collider is inactive
    std::optional<RayHit> Raycast(const Ray& ray, float length); // tests only this collider

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual ColliderShape Shape() const = 0;

private:
    friend struct PhysicsBody;
    friend class RigidBody;
    void RecreateBody();
    std::unique_ptr<PhysicsBody> body_; // null while the collider is inactive
};

class BoxCollider : public Collider {
public:
    Vec3 size{1, 1, 1};

protected:
    ColliderShape Shape() const override { return {ColliderShape::Box, size}; }
};

class SphereCollider : public Collider {
public:
    float radius = 0.5f;

protected:
    ColliderShape Shape() const override { return {ColliderShape::Sphere, {radius}}; }
};

class CapsuleCollider : public Collider {
public:
    float radius = 0.5f, height = 1; // height: including both caps
    int axis = 1;                    // 0: it lies along x, 1: along y, 2: along z

protected:
    ColliderShape Shape() const override { return {ColliderShape::Capsule, {radius, height}, axis}; }
};

class MeshCollider : public Collider { // has the shape of a mesh, except for the part that is a shadow
public:
    Ref<Mesh> mesh; // if null, Awake sets it to the mesh of the object's MeshFilter

protected:
    void Awake() override;
    ColliderShape Shape() const override;
};

// Marks an object that moves, and so can set off triggers: a character, a train, a raft. Only the game moves it:
// nothing makes it fall or bounce.
class RigidBody : public Component {
public:
    bool kinematic = false; // true: causes no contacts, only triggers

protected:
    void OnEnable() override;
};
