// Ways through points in space. `pos` goes from 0 to 1, except where noted; pointCount of the points are used.
#pragma once
#include "engine/math/vec3.h"
#include "engine/tween/tween_curve.h"
#include <vector>

namespace MathFunctions {
using ::TweenCurve;

Vec3 CalculateSimpleWaypoint(
    const std::vector<Vec3>& points, int pointCount, float pos, bool loop);        // pos counts points
Vec3 CalculateBSpline(const std::vector<Vec3>& points, int pointCount, float pos); // near them, without corners
Vec3 CalculateBezier(const std::vector<Vec3>& points, int pointCount, float pos);  // in the plane of the first one
Vec3 CalculateCatmullRomSpline(const std::vector<Vec3>& points, int pointCount, float pos); // through them all

Vec3 GetPointOnBezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, float t);
Vec3 GetPointOnBezierCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t);
Vec3 GetPointOnCatmullRomCurve(Vec3 p0, Vec3 p1, Vec3 p2, Vec3 p3, float t); // from p1 to p2
}
