#pragma once
#include "engine/math/bounds.h"
#include "engine/math/vec2.h"
#include <array>

// The space that a camera sees.
struct Frustum {
    struct Plane {
        Vec3 normal; // points inwards
        float distance;
    };
    std::array<Plane, 6> planes;
    Vec2 shadowFall;                   // from the Atmosphere; an object outside may cast its shadow into the frustum
    bool Sees(const Bounds& b) const { // true if a part is inside, and sometimes if it is just outside
        Vec3 center = b.Center(), half = b.Size() * 0.5f;
        for (auto& p : planes) {
            float reach = std::abs(p.normal.x) * half.x + std::abs(p.normal.y) * half.y + std::abs(p.normal.z) * half.z;
            reach += std::max(p.normal.x * shadowFall.x + p.normal.z * shadowFall.y, 0.f) * b.Size().y;
            if (Dot(p.normal, center) + p.distance < -reach) return false;
        }
        return true;
    }
};
