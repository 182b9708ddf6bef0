#pragma once
#include "ui/framework/components/base_spline.h"

NAMED_ENUM(
    SplinePointType, Corner, Smooth, Bezier, BezierCorner) // without, with own, with one and with two free handles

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
