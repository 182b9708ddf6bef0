#pragma once
#include "engine/math/vec3.h"

// A local coordinate system: its axes and origin, in the coordinates of its parent. `m * point` converts a point from
// local to parent coordinates.
struct Matrix {
    Vec3 x{1, 0, 0}, y{0, 1, 0}, z{0, 0, 1}, origin;
    Vec3 Direction(Vec3 v) const { return x * v.x + y * v.y + z * v.z; }
    friend Vec3 operator*(const Matrix& m, Vec3 p) { return m.Direction(p) + m.origin; }
    friend Matrix operator*(const Matrix& a, const Matrix& b) {
        return {a.Direction(b.x), a.Direction(b.y), a.Direction(b.z), a * b.origin};
    }
};
inline Matrix Inverse(const Matrix& m) { // all 0 if there is no inverse, as for a matrix with an axis of length 0
    Vec3 a = Cross(m.y, m.z), b = Cross(m.z, m.x), c = Cross(m.x, m.y);
    float volume = Dot(m.x, a), f = volume ? 1 / volume : 0;
    Matrix r{{a.x * f, b.x * f, c.x * f}, {a.y * f, b.y * f, c.y * f}, {a.z * f, b.z * f, c.z * f}, {}};
    r.origin = -r.Direction(m.origin);
    return r;
}
