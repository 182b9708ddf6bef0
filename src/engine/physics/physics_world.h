#pragma once
#include "engine/object/per_game.h"
#include "engine/physics/physics.h"
#include "engine/time/rest.h"
#include <btBulletCollisionCommon.h>
#include <map>
#include <unordered_map>

inline btVector3 ToBullet(Vec3 v) { return {v.x, v.y, v.z}; }
inline btTransform ToBullet(Vec3 at, Quat turn) {
    return btTransform(btQuaternion(turn.x, turn.y, turn.z, turn.w), ToBullet(at));
}
inline Vec3 FromBullet(const btVector3& v) { return {v.x(), v.y(), v.z()}; }

// The triangles of a mesh, in a search tree.
struct MeshTriangles final : Obj {
    MeshTriangles(Ref<Mesh> mesh, std::vector<uint32_t> corners);
    const Ref<Mesh> mesh;
    const uint32_t stamp;
    std::vector<Vec3> vertices; // copies, because the mesh may change
    std::vector<uint32_t> indices;
    btTriangleIndexVertexArray triangles;
    std::unique_ptr<btBvhTriangleMeshShape> shape;
};

// A collider's counterpart in the collision world.
struct PhysicsBody {
    explicit PhysicsBody(Collider& collider);
    ~PhysicsBody();
    bool UpdateFromCollider();               // applies the collider's changes; true if there were any
    bool IsInLayers(uint32_t layers) const { // true if the collider is in one of them now, or was when last updated
        return (layers >> (layer_ & 31) | layers >> (collider.object->layer & 31)) & 1;
    }
    static PhysicsBody& Of(const btCollisionObject* o) { return *static_cast<PhysicsBody*>(o->getUserPointer()); }
    static PhysicsBody& Of(const btBroadphaseProxy* p) {
        return Of(static_cast<btCollisionObject*>(p->m_clientObject));
    }

    Collider& collider;
    const uint64_t number; // never reused
    const int since = Time::frame;
    const Ptr<RigidBody> mover;
    btCollisionObject object;
    Rest rest;            // whether the body is at rest; ignored if there is a mover
    bool isLively = true; // true: the body is in PhysicsWorld::lively

private:
    void MakeShape(Vec3 scale);
    ColliderShape wanted_{};
    Vec3 center_, scale_;
    uint64_t place_ = 0;
    int layer_ = 0;
    std::unique_ptr<btCollisionShape> shape_;
    Ref<MeshTriangles> triangles_;
};

// All active colliders. Objects don't report when they move, so each query looks for changes first. The first query in
// a frame checks the colliders that aren't at rest, and a few of the others (see Rest). Later queries check only
// colliders that have changed in this frame or are new. Rays also check resting colliders along their way, so that they
// never hit one at its old position. But they may miss one that has just been moved into their way from far away.
struct PhysicsWorld final : Obj, private btOverlapFilterCallback {
    PhysicsWorld();
    // Looks for changes, even among resting colliders in this area. Colliders outside `layers` may stay out of date.
    void RefreshAround(const Bounds& area, uint32_t layers);
    void RefreshAll(); // looks for changes; only the first call in a frame checks all colliders
    Ref<MeshTriangles> TrianglesOf(Ref<Mesh> mesh);

    btDefaultCollisionConfiguration configuration;
    btCollisionDispatcher dispatcher{&configuration};
    btDbvtBroadphase broadphase;
    btCollisionWorld world{&dispatcher, &broadphase, &configuration};
    std::vector<PhysicsBody*> lively, moving; // lively: not at rest; moving: changed in this frame
    uint32_t isolatedLayers = 0;              // layers whose colliders only collide with each other

private:
    struct Contact {
        Ptr<Collider> a, b;
        bool passes;
    };
    using Contacts = std::map<std::pair<uint64_t, uint64_t>, Contact>;
    bool needBroadphaseCollision(btBroadphaseProxy* a, btBroadphaseProxy* b) const override;
    void Refresh(uint32_t layers = ~0u);
    void RefreshBody(PhysicsBody& body);
    Contacts FindContacts();
    void SendContactEvents();
    int refreshedIn_ = -1, allRefreshedIn_ = -1; // the frames of the last refreshes
    Contacts contacts_;
    std::unordered_map<const Mesh*, Ptr<MeshTriangles>> triangles_;
    Ref<Disposable> everyFrame_;
};
inline PerGame<PhysicsWorld> Collisions;
