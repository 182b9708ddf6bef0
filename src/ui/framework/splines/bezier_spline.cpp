/*
 * Turns points with handles into the cubic coefficients that BaseSpline evaluates. The editing
 * methods only change m_points, and the curve follows at the next Build. For each segment,
 * MakeSegment first has Prepare settle the handles at both ends, which writes them back into
 * m_points.
 */
#include "ui/framework/splines/bezier_spline.h"
#include <algorithm>

void BezierSpline::AppendPoint(Vec3 pos, SplinePointType type, Vec3 cp1, Vec3 cp2) {
    m_points.push_back({pos, type, cp1, cp2});
}

void BezierSpline::InsertPoint(int idx, Vec3 pos, SplinePointType type, Vec3 cp1, Vec3 cp2) {
    if (idx >= 0 && idx <= GetPointCount()) m_points.insert(m_points.begin() + idx, {pos, type, cp1, cp2});
}

void BezierSpline::RemoveLastPoint() {
    if (!m_points.empty()) m_points.pop_back();
}

void BezierSpline::ReversePoints() {
    std::ranges::reverse(m_points);
    // Travelled backwards, the curve enters a point where it used to leave it, so the handles swap
    // too.
    for (auto& p : m_points) std::swap(p.m_prevctrl, p.m_nextctrl);
}

// Sets the handles determined by the point's type.
void BezierSpline::Prepare(int previous, int point, int next) {
    auto& p = m_points[size_t(point)];
    switch (p.m_type) {
    case SplinePointType::Corner: p.m_prevctrl = p.m_nextctrl = {}; break;
    case SplinePointType::Smooth:
        // Neighbours at x = 0 and x = 8 give handles of +2 and -2.
        p.m_nextctrl = (m_points[size_t(next)].m_point - m_points[size_t(previous)].m_point) * 0.25f;
        p.m_prevctrl = -p.m_nextctrl;
        break;
    case SplinePointType::Bezier: p.m_nextctrl = -p.m_prevctrl; break;
    case SplinePointType::BezierCorner: break;
    }
}

BaseSpline::Segment BezierSpline::MakeSegment(int previous, int start, int end, int next) {
    Prepare(previous, start, end);
    Prepare(start, end, next);
    auto &from = m_points[size_t(start)], &to = m_points[size_t(end)];
    Vec3 p0 = from.m_point, p1 = to.m_point;
    // The general formula would give the same line, but with zero speed at both ends because c
    // would be 0.
    if (from.m_type == SplinePointType::Corner && to.m_type == SplinePointType::Corner) return {{}, {}, p1 - p0, p0};
    Vec3 c0 = p0 + from.m_nextctrl, c1 = p1 + to.m_prevctrl;
    return {p1 - p0 + (c0 - c1) * 3, (p0 - c0 * 2 + c1) * 3, (c0 - p0) * 3, p0};
}
