// Finds active colliders on the `layers` whose bits are set. This includes triggers, but not boxes, spheres or capsules
// that the ray or the moving sphere starts in. A collider that moves is found at its new position no later than the
// next frame. If it was at rest before, this can take a few more frames (see Rest).
#pragma once
#include "engine/physics/collider.h"
#include <span>

struct RayHit {
    Vec3 point, normal;
    float distance = 0; // how far the ray or the sphere's centre travels to the hit
    Ptr<Collider> collider;
};

namespace Physics {
std::optional<RayHit> Raycast(const Ray& ray, float length, int layers); // the nearest hit
std::optional<RayHit> SphereCast(const Ray& ray, float radius, float length, int layers);
// Fills in as many hits as fit, in any order, and returns how many.
size_t RaycastAll(const Ray& ray, float length, int layers, std::span<RayHit> hits);
// Returns one hit for each collider, nearest first.
std::vector<RayHit> SphereCastAll(const Ray& ray, float radius, float length, int layers);
size_t OverlapSphere(Vec3 center, float radius, int layers, std::span<Ptr<Collider>> found);
void IsolateLayer(int layer); // the layer's colliders only collide with each other
}
