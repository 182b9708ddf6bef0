// What rays hit and others run into: boxes, spheres, capsules and meshes. A collider follows its object, and is there
// while it is on. Hooks of Component tell of triggers and contacts between two colliders when one belongs to a RigidBody.
#pragma once
#include "engine/math/bounds.h"
#include "engine/math/ray.h"
#include "engine/object/component.h"
#include <memory>
#include <optional>

class Mesh;

struct ColliderShape {
    enum Kind { Box, Sphere, Capsule, Surface } kind;
    Vec3 size; // of a sphere the radius, of a capsule radius and height
    int axis = 1;
    Ref<Mesh> mesh = {};
    uint32_t meshStamp = 0; // tells a mesh that has changed from the same one before
    bool operator==(const ColliderShape&) const = default;
};

struct RayHit;
struct PhysicsBody;

class Collider : public Component {
public:
    Collider();
    ~Collider() override;
    Vec3 center;
    bool isTrigger = false; // others pass through it

    Bounds WorldBounds();                                        // empty while it is off
    std::optional<RayHit> Raycast(const Ray& ray, float length); // against this one alone

protected:
    void OnEnable() override;
    void OnDisable() override;
    virtual ColliderShape Shape() const = 0;

private:
    friend struct PhysicsBody;
    friend class RigidBody;
    void Renew();
    std::unique_ptr<PhysicsBody> body_; // while it is on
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
    float radius = 0.5f, height = 1; // height: with both caps
    int axis = 1;                    // 0: it lies along x, 1: along y, 2: along z

protected:
    ColliderShape Shape() const override { return {ColliderShape::Capsule, {radius, height}, axis}; }
};

class MeshCollider : public Collider { // without the mesh's shadow
public:
    Ref<Mesh> mesh; // none: that of the MeshFilter beside it

protected:
    void Awake() override;
    ColliderShape Shape() const override;
};

// Marks what moves by itself, and so sets triggers off: characters, trains, rafts. The game moves it: nothing falls or
// bounces here.
class RigidBody : public Component {
public:
    bool kinematic = false; // it causes no contacts, only triggers

protected:
    void OnEnable() override;
};
