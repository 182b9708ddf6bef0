#pragma once
#include "ui/framework/splines/base_spline.h"

// The handles of a point: none, derived from its neighbours, one free handle that is mirrored, or two free ones.
NAMED_ENUM(SplinePointType, Corner, Smooth, Bezier, BezierCorner)

struct BezierSplinePoint {
    Vec3 m_point;
    SplinePointType m_type = SplinePointType::Smooth;
    Vec3 m_prevctrl, m_nextctrl; // handles that shape the curve before and after the point, relative to the point
};

// A spline shaped by the handles of its points.
class BezierSpline final : public BaseSpline {
public:
    std::vector<BezierSplinePoint> m_points;

    void AppendPoint(Vec3 pos, SplinePointType type, Vec3 cp1 = {}, Vec3 cp2 = {});
    void InsertPoint(int idx, Vec3 pos, SplinePointType type, Vec3 cp1 = {}, Vec3 cp2 = {});
    void RemoveLastPoint();
    void RemoveAllPoints() { m_points.clear(); }
    void ReversePoints();
    int GetPointCount() const override { return int(m_points.size()); }

protected:
    Segment MakeSegment(int previous, int start, int end, int next) override;

private:
    void Prepare(int previous, int point, int next);
};
