/*
 * Computes cubic segments from four neighbouring points, with p1 and p2 as the ends and p0 and p3
 * shaping the tangents. CatmullRom has a fixed formula, and the other types weight their tangents
 * by the settings.
 */
#include "ui/framework/splines/uni_spline.h"

void UniSpline::InsertPoint(int idx, Vec3 pos) {
    if (idx >= 0 && idx <= GetPointCount()) m_points.insert(m_points.begin() + idx, pos);
}

void UniSpline::RemoveLastPoint() {
    if (!m_points.empty()) m_points.pop_back();
}

BaseSpline::Segment UniSpline::MakeSegment(int previous, int start, int end, int next) {
    Vec3 p0 = m_points[size_t(previous)], p1 = m_points[size_t(start)], p2 = m_points[size_t(end)],
         p3 = m_points[size_t(next)];
    if (SplineType == UniSplineType::CatmullRom)
        return {(p1 * 3 - p0 - p2 * 3 + p3) * 0.5f, (p0 * 2 - p1 * 5 + p2 * 4 - p3) * 0.5f, (p2 - p0) * 0.5f, p1};
    // With all settings at 0, before and after are both 0.5 and the curve equals CatmullRom.
    // Tension 1 makes pull 0, which leaves a straight line.
    float c = SplineType == UniSplineType::KochanekBartels ? m_continuity : 0, pull = (1 - m_tension) / 2;
    float before = pull * (1 + m_bias), after = pull * (1 - m_bias);
    Vec3 leaves = (p1 - p0) * (before * (1 + c)) + (p2 - p1) * (after * (1 - c));
    Vec3 arrives = (p2 - p1) * (before * (1 - c)) + (p3 - p2) * (after * (1 + c));
    return {(p1 - p2) * 2 + leaves + arrives, (p2 - p1) * 3 - leaves * 2 - arrives, leaves, p1};
}
