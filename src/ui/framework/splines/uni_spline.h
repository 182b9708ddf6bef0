#pragma once
#include "ui/framework/splines/base_spline.h"
#include <algorithm>

// A spline defined by its points alone, without handles.
class UniSpline final : public BaseSpline {
public:
    NESTED_ENUM(UniSplineType, CatmullRom, Hermite, KochanekBartels)

    UniSplineType SplineType = UniSplineType::CatmullRom;
    std::vector<Vec3> m_points;

    // Bias, tension and continuity are from -1 to 1. Bias and tension shape Hermite and KochanekBartels splines,
    // continuity only KochanekBartels splines.
    float Bias() const { return m_bias; }
    float Tension() const { return m_tension; }
    float Continuity() const { return m_continuity; }
    void SetBias(float v) { m_bias = std::clamp(v, -1.f, 1.f); }
    void SetTension(float v) { m_tension = std::clamp(v, -1.f, 1.f); }
    void SetContinuity(float v) { m_continuity = std::clamp(v, -1.f, 1.f); }

    void AppendPoint(Vec3 pos) { m_points.push_back(pos); }
    void InsertPoint(int idx, Vec3 pos);
    void RemoveLastPoint();
    void RemoveAllPoints() { m_points.clear(); }
    void ReversePoints() { std::ranges::reverse(m_points); }
    int GetPointCount() const override { return int(m_points.size()); }

protected:
    Segment MakeSegment(int previous, int start, int end, int next) override;

private:
    float m_bias = 0, m_tension = 0, m_continuity = 0;
};
