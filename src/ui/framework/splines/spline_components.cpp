/*
 * Lets templates define splines and supplies a component that rides along one. Awake copies the
 * loaded fields into the component's Spline and builds it. BezierSplineTest then takes an iterator
 * from that spline in Start and moves it each Update.
 */
#include "ui/framework/splines/spline_components.h"
#include "engine/object/component_type.h"

static void ReadField(BezierSplinePoint& v, std::string_view s, Loader& l) {
    if (!s.starts_with('[')) return ReadField(v.m_point, s, l); // a position alone is a smooth point
    ReadField(v.m_point, Loader::Next(s), l);
    ReadField(v.m_type, Loader::Next(s), l);
    ReadField(v.m_prevctrl, Loader::Next(s), l);
    ReadField(v.m_nextctrl, Loader::Next(s), l);
}

COMPONENT(BezierSplineComponent, Component, (m_points, WrapMode, ReparamType))
COMPONENT(UniSplineComponent, Component, (m_points, SplineType, WrapMode, ReparamType))
COMPONENT(BezierSplineTest, Component, (m_spline, m_speed, m_up))

template<class C> static void BuildFrom(const C& c) {
    // The spline gets its own copy, so a later change to the component's fields has no effect
    // until they are copied and built again.
    c.Spline->m_points = c.m_points;
    c.Spline->WrapMode = c.WrapMode;
    c.Spline->ReparamType = c.ReparamType;
    c.Spline->Build();
}

void BezierSplineComponent::Awake() {
    Component::Awake();
    BuildFrom(*this);
}

void UniSplineComponent::Awake() {
    Component::Awake();
    // Has to come before BuildFrom, because MakeSegment reads the type during the build.
    Spline->SplineType = SplineType;
    BuildFrom(*this);
}

void BezierSplineTest::Start() {
    Component::Start();
    m_iter = m_spline->Spline->GetIterator();
    // The points are local to the spline's object, while Update needs world positions.
    m_iter->m_transform = m_spline->object;
}

void BezierSplineTest::Update() {
    Component::Update();
    Vec3 before = object->WorldPosition();
    m_iter->Iterate(m_speed * Time::delta);
    object->SetWorldPosition(m_iter->GetPosition());
    object->SetWorldRotation(Quat::Looking(m_iter->GetTangent(), m_up));
    // A frame with no elapsed time keeps the last speed instead of dividing by zero.
    if (Time::delta > 0) m_curspeed = Length(object->WorldPosition() - before) / Time::delta;
}
