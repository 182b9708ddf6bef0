// Splines for use in templates:
//   River  @BezierSplineComponent m_points=[0,0,0],[4,0,2],[[8,0,0],Corner] ReparamType=Simple
//   Raft   @UniSplineComponent m_points=[0,0,0],[4,0,2],[8,0,0]
#pragma once
#include "engine/object/component.h"
#include "ui/framework/splines/bezier_spline.h"
#include "ui/framework/splines/uni_spline.h"
#include <optional>

class BezierSplineComponent : public Component {
public:
    std::vector<BezierSplinePoint> m_points;
    BaseSpline::SplineWrapMode WrapMode = BaseSpline::SplineWrapMode::Once;
    BaseSpline::SplineReparamType ReparamType = BaseSpline::SplineReparamType::None;

    const Ref<BezierSpline> Spline = New<BezierSpline>(); // in the object's local space
    void Awake() override;
};

class UniSplineComponent : public Component {
public:
    std::vector<Vec3> m_points;
    UniSpline::UniSplineType SplineType = UniSpline::UniSplineType::CatmullRom;
    BaseSpline::SplineWrapMode WrapMode = BaseSpline::SplineWrapMode::Once;
    BaseSpline::SplineReparamType ReparamType = BaseSpline::SplineReparamType::None;

    const Ref<UniSpline> Spline = New<UniSpline>();
    void Awake() override;
};

// Moves its object along a spline, to try it out.
class BezierSplineTest : public Component {
public:
    Ptr<BezierSplineComponent> m_spline;
    float m_speed = 1; // units per second
    Vec3 m_up{0, 1, 0};
    float m_curspeed = 0; // the measured speed

    void Start() override;
    void Update() override;

private:
    std::optional<SplineIterator> m_iter;
};
