/*
 * Answers ray, sphere and overlap queries with Bullet's collision world. The functions of Physics
 * first bring bodies up to date, then run a Bullet test whose callback turns results into hits,
 * and get from a Bullet object to its collider through PhysicsBody::Of. In ray and sweep tests,
 * the value that a callback returns steers Bullet: a smaller fraction shortens the rest of the
 * test, while an unchanged one lets it go on. Collider::Raycast leaves out the world and tests a
 * single body.
 */
#include "engine/physics/physics.h"
#include "engine/physics/physics_world.h"
#include <algorithm>

namespace {
// Returns a length that Bullet accepts: neither 0 nor infinite.
float ClampLength(float length) { return std::clamp(length, 0.001f, 10'000.f); }

// Refreshes the bodies in a box around the whole way. Both ends are widened by the radius: a
// sphere of radius 1 that goes from x = 0 to x = 10 needs the box from -1 to 11.
void RefreshAlong(const Ray& ray, float length, int layers, float radius = 0) {
    Bounds way;
    for (Vec3 end : {ray.origin, ray.At(ClampLength(length))}) {
        way.Include(end - Vec3{radius, radius, radius});
        way.Include(end + Vec3{radius, radius, radius});
    }
    Collisions->RefreshAround(way, layers);
}

struct RayCallback : btCollisionWorld::RayResultCallback {
    RayCallback(const Ray& ray, float length, int layers)
        : from(ToBullet(ray.origin)), to(ToBullet(ray.At(ClampLength(length)))), ray(ray), length(ClampLength(length)) {
        // Bullet compares groups and masks in both directions. With all group bits set, only the
        // mask, which holds the layers, decides what is hit.
        m_collisionFilterGroup = -1;
        m_collisionFilterMask = layers;
    }

    RayHit HitOf(const btCollisionWorld::LocalRayResult& r, bool normalInWorldSpace) const {
        btVector3 normal = r.m_hitNormalLocal;
        // Bullet may give the normal in the body's own space. Only the rotation is applied,
        // because a direction has no position.
        if (!normalInWorldSpace) normal = r.m_collisionObject->getWorldTransform().getBasis() * normal;
        // The fraction runs from 0 to 1 along the clamped length: 0.25 on a ray of length 20 is a
        // distance of 5.
        float distance = r.m_hitFraction * length;
        return {ray.At(distance), FromBullet(normal), distance, &PhysicsBody::Of(r.m_collisionObject).collider};
    }

    const btVector3 from, to;
    const Ray& ray;
    const float length;
};

// Each hit shortens the ray to its own fraction, so a later call can only bring a nearer one. The
// last hit stored is thus the nearest.
struct NearestHit final : RayCallback {
    using RayCallback::RayCallback;

    btScalar addSingleResult(btCollisionWorld::LocalRayResult& r, bool normalInWorldSpace) override {
        hit = HitOf(r, normalInWorldSpace);
        m_collisionObject = r.m_collisionObject; // tells Bullet that there is a hit
        return m_closestHitFraction = r.m_hitFraction;
    }

    std::optional<RayHit> hit;
};

struct AllHits final : RayCallback {
    AllHits(const Ray& ray, float length, int layers, std::span<RayHit> hits)
        : RayCallback(ray, length, layers), hits(hits) {}

    // Keeps one hit for each collider. Once the span is full, new colliders are dropped, but the
    // hit of a known one can still be replaced by a nearer one.
    btScalar addSingleResult(btCollisionWorld::LocalRayResult& r, bool normalInWorldSpace) override {
        RayHit hit = HitOf(r, normalInWorldSpace);
        auto end = hits.begin() + long(count),
             known = std::ranges::find(hits.begin(), end, hit.collider, &RayHit::collider);
        if (known == end && count < hits.size())
            hits[count++] = hit;
        else if (known != end && hit.distance < known->distance) // another triangle of the same mesh
            *known = hit;
        return m_closestHitFraction; // continues to the end of the ray
    }

    std::span<RayHit> hits;
    size_t count = 0;
};

struct SweepHit final : btCollisionWorld::ClosestConvexResultCallback {
    using ClosestConvexResultCallback::ClosestConvexResultCallback;

    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& r, bool normalInWorldSpace) override {
        // A sphere that touches something at the start gets fraction 0. Accepting that would
        // shorten the sweep to nothing and hide whatever lies ahead.
        bool beginsInside = r.m_hitFraction <= 0;
        // The base class expects fractions no larger than the closest one so far, so larger ones
        // must not reach it.
        if (beginsInside || r.m_hitFraction > m_closestHitFraction) return m_closestHitFraction;
        return ClosestConvexResultCallback::addSingleResult(r, normalInWorldSpace);
    }
};

struct AllSweepHits final : btCollisionWorld::ConvexResultCallback {
    explicit AllSweepHits(float length) : length(length) {}

    btScalar addSingleResult(btCollisionWorld::LocalConvexResult& r, bool normalInWorldSpace) override {
        bool beginsInside = r.m_hitFraction <= 0;
        if (beginsInside) return m_closestHitFraction;
        btVector3 normal = r.m_hitNormalLocal;
        if (!normalInWorldSpace) normal = r.m_hitCollisionObject->getWorldTransform().getBasis() * normal;
        RayHit hit{FromBullet(r.m_hitPointLocal), FromBullet(normal), r.m_hitFraction * length,
            &PhysicsBody::Of(r.m_hitCollisionObject).collider}; // m_hitPointLocal is in world coordinates
        auto known = std::ranges::find(hits, hit.collider, &RayHit::collider);
        if (known == hits.end())
            hits.push_back(hit);
        else if (hit.distance < known->distance) // another triangle of the same mesh
            *known = hit;
        return m_closestHitFraction; // continues to the end of the sweep
    }

    const float length;
    std::vector<RayHit> hits;
};

// The length must already be clamped, because the end point is computed from it as it is. Callers
// also multiply the resulting fractions by this same length.
void Sweep(const Ray& ray, float radius, float length, int layers, btCollisionWorld::ConvexResultCallback& found) {
    RefreshAlong(ray, length, layers, radius);
    found.m_collisionFilterGroup = -1;
    found.m_collisionFilterMask = layers;
    btSphereShape sphere(radius);
    Collisions->world.convexSweepTest(&sphere, ToBullet(ray.origin, {}), ToBullet(ray.At(length), {}), found);
}

struct Overlaps final : btCollisionWorld::ContactResultCallback {
    explicit Overlaps(std::span<Ptr<Collider>> found) : found(found) {}

    btScalar addSingleResult(btManifoldPoint& point, const btCollisionObjectWrapper* a, int, int,
        const btCollisionObjectWrapper* b, int, int) override {
        auto* other = a->getCollisionObject()->getUserPointer() ? a : b; // the test sphere has no user pointer
        Ptr<Collider> collider = &PhysicsBody::Of(other->getCollisionObject()).collider;
        bool isNew = std::ranges::find(found.first(count), collider) == found.first(count).end();
        // A positive distance means that there is still a gap. Several points can belong to one
        // collider, hence the search, and colliders that no longer fit are left out.
        if (point.getDistance() <= 0 && isNew && count < found.size()) found[count++] = collider;
        return 0;
    }

    std::span<Ptr<Collider>> found;
    size_t count = 0;
};
}

std::optional<RayHit> Physics::Raycast(const Ray& ray, float length, int layers) {
    // This has to come before the test, since Bullet only knows the places that bodies had when
    // they were last updated.
    RefreshAlong(ray, length, layers);
    NearestHit nearest(ray, length, layers);
    Collisions->world.rayTest(nearest.from, nearest.to, nearest);
    return nearest.hit;
}

size_t Physics::RaycastAll(const Ray& ray, float length, int layers, std::span<RayHit> hits) {
    RefreshAlong(ray, length, layers);
    AllHits all(ray, length, layers, hits);
    Collisions->world.rayTest(all.from, all.to, all);
    return all.count;
}

std::optional<RayHit> Physics::SphereCast(const Ray& ray, float radius, float length, int layers) {
    length = ClampLength(length);
    SweepHit nearest(ToBullet(ray.origin), ToBullet(ray.At(length)));
    Sweep(ray, radius, length, layers, nearest);
    if (!nearest.hasHit()) return std::nullopt;
    return RayHit{FromBullet(nearest.m_hitPointWorld), FromBullet(nearest.m_hitNormalWorld),
        nearest.m_closestHitFraction * length, &PhysicsBody::Of(nearest.m_hitCollisionObject).collider};
}

std::vector<RayHit> Physics::SphereCastAll(const Ray& ray, float radius, float length, int layers) {
    AllSweepHits all(ClampLength(length));
    Sweep(ray, radius, all.length, layers, all);
    // Bullet reports hits in the order of its search tree, not by distance.
    std::ranges::sort(all.hits, {}, &RayHit::distance);
    return std::move(all.hits);
}

size_t Physics::OverlapSphere(Vec3 center, float radius, int layers, std::span<Ptr<Collider>> found) {
    Collisions->RefreshAll(); // also updates resting colliders, because the path graph keeps these results
    btSphereShape sphere(radius);
    btCollisionObject probe;
    // The probe is never added to the world: contactTest only needs its shape and its place.
    probe.setCollisionShape(&sphere);
    probe.setWorldTransform(ToBullet(center, {}));
    Overlaps overlaps(found);
    overlaps.m_collisionFilterGroup = -1;
    overlaps.m_collisionFilterMask = layers;
    Collisions->world.contactTest(&probe, overlaps);
    return overlaps.count;
}

// Layers wrap around at 32, as they do for bodies: layer 33 sets the same bit as layer 1.
void Physics::IsolateLayer(int layer) { Collisions->isolatedLayers |= 1u << (layer & 31); }

std::optional<RayHit> Collider::Raycast(const Ray& ray, float length) {
    if (!body_) return std::nullopt;
    // Only this body is tested, so it is enough to update it alone.
    body_->UpdateFromCollider();
    NearestHit nearest(ray, length, -1);
    btCollisionWorld::rayTestSingle(ToBullet(ray.origin, {}), ToBullet(ray.At(nearest.length), {}), &body_->object,
        body_->object.getCollisionShape(), body_->object.getWorldTransform(), nearest);
    return nearest.hit;
}
