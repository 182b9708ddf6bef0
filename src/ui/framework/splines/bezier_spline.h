#pragma once
#include "ui/framework/splines/base_spline.h"

// A point has no handles, those that its neighbours suggest, one free handle that is mirrored, or two free ones.
NAMED_ENUM(SplinePointType, Corner, Smooth, Bezier, BezierCorner)

struct BezierSplinePoint {
    Vec3 m_point;
    SplinePointType m_type = SplinePointType::Smooth;
    Vec3 m_prevctrl, m_nextctrl; // handles that pull the curve before and after it, as seen from the point
};

// A spline that the handles of its points shape.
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
