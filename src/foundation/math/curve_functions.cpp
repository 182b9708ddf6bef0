/*
 * Computes points on curves through or near a list of control points. The spline functions scale
 * `pos` by the number of pieces, let Piece split it into an index and a fraction, and evaluate a
 * cubic polynomial there. Lists that are too short for a curve give their first point, or zero if
 * they are empty.
 */
#include "foundation/math/curve_functions.h"
#include <algorithm>
#include <cmath>

namespace {
Vec3 Between(Vec3 a, Vec3 b, float t) { return Lerp(a, b, std::clamp(t, 0.f, 1.f)); }

// The segment of a curve that contains `u`, and the position in it.
struct Piece {
    size_t first;
    float part;
    // With 4 pieces, 2.5 gives piece 2 and part 0.5. At 4 the index is held at 3, but the part is
    // 0.
    Piece(float u, int pieces) : first(size_t(std::clamp(int(u), 0, pieces - 1))), part(u - std::trunc(u)) {}
};

int ClampPointCount(const std::vector<Vec3>& points, int pointCount) {
    return std::clamp(pointCount, 0, int(points.size()));
}

Vec3 First(const std::vector<Vec3>& points) { return points.empty() ? Vec3{} : points[0]; }
}

namespace MathFunctions {
Vec3 CalculateSimpleWaypoint(const std::vector<Vec3>& points, int pointCount, float pos, bool loop) {
    int n = ClampPointCount(points, pointCount);
    if (n < 2) return First(points);
    if (loop) {
        // fmod keeps the sign, so with 4 points -0.5 stays -0.5 and then becomes 3.5, midway from
        // the last point to the first.
        pos = std::fmod(pos, float(n));
        if (pos < 0) pos += float(n);
    }
    // Adding n to a tiny negative value can round up to n itself, which would be an index past the
    // end.
    pos = std::clamp(pos, 0.f, loop ? std::nextafter(float(n), 0.f) : float(n - 1));
    auto i = size_t(pos);
    return Between(points[i], points[(i + 1) % size_t(n)], pos - float(i));
}

Vec3 CalculateBSpline(const std::vector<Vec3>& points, int pointCount, float pos) {
    int n = ClampPointCount(points, pointCount);
    if (n < 4) return First(points);
    Piece piece(float(n - 4) * pos, n - 3);
    // The index is at most n - 4, so p[3] is still one of the points used.
    auto* p = &points[piece.first];
    Vec3 a = p[3] - p[0] + 3 * (p[1] - p[2]), b = 3 * (p[0] + p[2]) - 6 * p[1], c = 3 * (p[2] - p[0]);
    float f = piece.part;
    return (((a * f + b) * f + c) * f + p[0] + 4 * p[1] + p[2]) / 6;
}

Vec3 CalculateBezier(const std::vector<Vec3>& points, int pointCount, float pos) {
    int n = ClampPointCount(points, pointCount);
    if (n < 4) return First(points);
    Piece piece(float(n - 3) * pos, n - 3);
    auto* p = &points[piece.first];
    Vec3 c = 3 * (p[1] - p[0]), b = 3 * (p[2] - p[1]) - c, a = p[3] - p[0] - c - b;
    // With 5 points and a `pos` of 1, the piece is held at 1, and f = 1 gives its end, points[4].
    float f = pos < 1 ? piece.part : 1; // otherwise the end of the last piece would be its start
    Vec3 at = ((a * f + b) * f + c) * f + p[0];
    return {at.x, at.y, points[0].z};
}

Vec3 CalculateCatmullRomSpline(const std::vector<Vec3>& points, int pointCount, float pos) {
    int n = ClampPointCount(points, pointCount);
    if (n < 2) return First(points);
    Piece piece(float(n) * pos, n);
    size_t i = piece.first, last = size_t(n - 1);
    // The ends have no neighbour on one side, so the end point stands in for it.
    return GetPointOnCatmullRomCurve(
        points[i ? i - 1 : 0], points[i], points[std::min(i + 1, last)], points[std::min(i + 2, last)], piece.part);
}

Vec3 GetPointOnBezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, float t) {
    return Between(Between(p0, p1, t), Between(p1, p2, t), t);
}

Vec3 GetPointOnBezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
    // Blends two quadratic curves over overlapping points. Between limits t, so values outside 0
    // to 1 give an end point.
    return Between(GetPointOnBezierCurve(p0, p1, p2, t), GetPointOnBezierCurve(p1, p2, p3, t), t);
}

Vec3 GetPointOnCatmullRomCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t) {
    Vec3 b = p2 - p0, c = 2 * p0 - 5 * p1 + 4 * p2 - p3, d = p3 - p0 + 3 * (p1 - p2);
    return ((d * t + c) * t + b) * t * 0.5f + p1;
}
}
