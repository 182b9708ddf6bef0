// Questions to all colliders that are on, of the `layers` whose bits are set. Triggers are met as well; what a ray or sphere
// begins in is not. What moves is found at its new place from the next frame on; after a long Rest, when its turn comes.
#pragma once
#include "engine/physics/collider.h"
#include <span>

struct RayHit {
    Vec3 point, normal;
    float distance = 0; // how far the ray or the sphere's centre has gone
    Ptr<Collider> collider;
};

namespace Physics {
std::optional<RayHit> Raycast(const Ray& ray, float length, int layers); // the nearest
std::optional<RayHit> SphereCast(const Ray& ray, float radius, float length, int layers);
size_t RaycastAll(const Ray& ray, float length, int layers, std::span<RayHit> hits); // as many as fit, in any order
// One hit for each collider, the nearest first.
std::vector<RayHit> SphereCastAll(const Ray& ray, float radius, float length, int layers);
size_t OverlapSphere(Vec3 center, float radius, int layers, std::span<Ptr<Collider>> found);
void KeepApart(int layer); // its colliders meet only each other
}
