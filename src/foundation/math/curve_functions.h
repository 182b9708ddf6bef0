// Curves in space. `pos` goes from 0 to 1, except where noted. Only the first `pointCount` points are used.
#pragma once
#include "engine/math/vec3.h"
#include "engine/tween/tween_curve.h"
#include <vector>

namespace MathFunctions {
using ::TweenCurve;

// Follows the straight lines between the points. A `pos` of 1.5 is midway from points[1] to points[2].
Vec3 CalculateSimpleWaypoint(const std::vector<Vec3>& points, int pointCount, float pos, bool loop);
Vec3 CalculateBSpline(const std::vector<Vec3>& points, int pointCount, float pos); // passes near the points, smoothly
Vec3 CalculateBezier(const std::vector<Vec3>& points, int pointCount, float pos);  // keeps the z of points[0]
Vec3 CalculateCatmullRomSpline(const std::vector<Vec3>& points, int pointCount, float pos); // passes through the points

Vec3 GetPointOnBezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, float t);
Vec3 GetPointOnBezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
Vec3 GetPointOnCatmullRomCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t); // the curve goes from p1 to p2
}
