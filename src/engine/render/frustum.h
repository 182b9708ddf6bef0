#pragma once
#include "engine/math/bounds.h"
#include <array>

// The space that a camera sees.
struct Frustum {
    struct Plane {
        Vec3 normal; // inwards
        float distance;
    };
    std::array<Plane, 6> planes;
    bool Sees(const Bounds& b) const { // at least a part of it, or a little beside it
        Vec3 center = b.Center(), half = b.Size() * 0.5f;
        for (auto& p : planes) {
            float reach = std::abs(p.normal.x) * half.x + std::abs(p.normal.y) * half.y + std::abs(p.normal.z) * half.z;
            if (Dot(p.normal, center) + p.distance < -reach) return false;
        }
        return true;
    }
};
