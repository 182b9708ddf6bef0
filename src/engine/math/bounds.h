/*
 * Grows boxes around points and carries them between coordinate systems. A new box is inside out,
 * with min above max, so the first point included replaces both corners as long as its coordinates
 * are within 1e9.
 */
#pragma once
#include "engine/math/matrix.h"
#include <algorithm>
#include <cmath>

// An axis-aligned box. It is empty until something is included.
struct Bounds {
    Vec3 min{1e9f, 1e9f, 1e9f}, max{-1e9f, -1e9f, -1e9f};
    // Include changes all axes together, so checking x is enough. A box around a single point has
    // size 0 but isn't empty.
    bool Empty() const { return max.x < min.x; }
    Vec3 Center() const { return Empty() ? Vec3{} : (min + max) * 0.5f; }
    Vec3 Size() const { return Empty() ? Vec3{} : max - min; }
    void Include(Vec3 p) {
        min = {std::min(min.x, p.x), std::min(min.y, p.y), std::min(min.z, p.z)};
        max = {std::max(max.x, p.x), std::max(max.y, p.y), std::max(max.z, p.z)};
    }
    void Include(const Bounds& b) {
        // The corners of an empty box are at 1e9 and -1e9 and would make this one huge.
        if (b.Empty()) return;
        Include(b.min);
        Include(b.max);
    }
    friend bool operator==(const Bounds&, const Bounds&) = default;
};
inline Bounds operator*(const Matrix& m, const Bounds& b) { // the bounds of the transformed box
    if (b.Empty()) return b;
    Vec3 half = b.Size() * 0.5f, at = m * b.Center();
    auto reach = [&](float x, float y, float z) {
        // Absolute values add up how far each half axis reaches, whatever its sign. A square with
        // half size 1, turned by 45 degrees, reaches 0.707 + 0.707 = 1.414.
        return std::abs(x) * half.x + std::abs(y) * half.y + std::abs(z) * half.z;
    };
    Vec3 r{reach(m.x.x, m.y.x, m.z.x), reach(m.x.y, m.y.y, m.z.y), reach(m.x.z, m.y.z, m.z.z)};
    return {at - r, at + r};
}
