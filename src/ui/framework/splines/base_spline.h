// Curves through space that know their length. Water, swarms and rafts follow them. After a change to a spline's points
// or settings, call Build. A SplineIterator can then move along it:
//   auto way = spline->GetIterator();  way.m_transform = river;  way.Iterate(speed * Time::delta);  way.GetPosition()
#pragma once
#include "engine/object/enum_type.h"
#include "engine/object/scene_object.h"

class SplineIterator;

class BaseSpline : public Obj {
public:
    NESTED_ENUM(SplineWrapMode, Once, Repeat, PingPong, Loop) // Loop: the last point leads back to the first
    NESTED_ENUM(SplineReparamType, None, Simple, RungeKutta)  // how positions are spaced evenly along the curve

    SplineWrapMode WrapMode = SplineWrapMode::Once;
    SplineReparamType ReparamType = SplineReparamType::None;
    int StepCount() const { return m_stepcount; } // how many steps are used to measure a segment's length
    void SetStepCount(int steps);                 // at least 2
    float Length() const { return m_length; }
    int BuildNum() const { return m_buildnum; } // changes with each build

    void Build();
    virtual int GetPointCount() const = 0;
    int GetSegmentCount() const { return int(m_segments.size()); } // 0 with fewer than two points
    float GetSegmentStartLength(int segidx) const { return At(segidx).startlen; }
    float GetSegmentEndLength(int segidx) const { return At(segidx).endlen; }
    float GetSegmentLength(int segidx) const { return At(segidx).Length(); }
    int FindSegment(float offset) const;

    Vec3 GetPosition(int segidx, float segpos) const { return At(segidx).Position(GetReparam(segidx, segpos)); }
    Vec3 GetTangent(int segidx, float segpos) const { return At(segidx).Tangent(GetReparam(segidx, segpos)); }
    Vec3 GetNormal(int segidx, float segpos) const { return At(segidx).Normal(GetReparam(segidx, segpos)); }
    Vec3 GetDrawPosition(int segidx, float t) const { return At(segidx).Position(t); } // t from 0 to 1
    std::vector<Vec3> GenerateDrawPoints(int steps) const;                             // `steps` points per segment

    SplineIterator GetIterator() const;
    SplineIterator GetReverseIterator() const;
    SplineIterator GetPartialIterator(int startidx, int endidx) const; // excludes endidx
    SplineIterator GetPartialReverseIterator(int startidx, int endidx) const;

protected:
    // The curve between two points: a t³ + b t² + c t + d, for t from 0 to 1.
    struct Segment {
        Vec3 a, b, c, d;
        float startlen = 0, endlen = 0;                // distances from the start of the whole spline
        std::vector<float> precomps = {}, params = {}; // fractions of the length, and the t for each of them

        float Length() const { return endlen - startlen; }
        Vec3 Position(float t) const { return ((a * t + b) * t + c) * t + d; }
        Vec3 Tangent(float t) const { return (a * (3 * t) + b * 2) * t + c; }
        Vec3 Normal(float t) const { return a * (6 * t) + b * 2; }
    };
    virtual Segment MakeSegment(int previous, int start, int end, int next) = 0; // takes the indexes of points

private:
    const Segment& At(int segidx) const { return m_segments.at(size_t(segidx)); }
    float GetReparam(int segidx, float segpos) const;
    void Measure(Segment& s) const;
    float GetReparamRungeKutta(const Segment& s, float distance) const;

    std::vector<Segment> m_segments;
    float m_length = 0;
    int m_stepcount = 8, m_buildnum = 0;
};

// A position on a spline that moves by distance. It uses the segments of the latest build. If a build has fewer
// segments than before, create a new iterator.
class SplineIterator {
public:
    SplineIterator(Ref<const BaseSpline> spline, bool reverse, int startidx, int endidx);

    Ptr<SceneObject> m_transform; // the spline is in this object's local space; null: in world space

    void Iterate(float distance);
    bool IsOnceOut() const { return m_onceout; } // true: the iterator has reached an end and stopped there
    void Reset();
    void SetToStart();
    void SetToEnd();
    void SetSegmentIndex(int segidx);
    void SetOffset(float offset); // distance from the start of the whole spline
    float GetOffset() const { return m_spline->GetSegmentStartLength(m_segidx) + m_segpos; }
    void SetOffsetPercent(float percent); // 0 to 1
    float GetOffsetPercent() const;

    Vec3 GetPosition() const;
    Vec3 GetTangent() const; // in the direction of movement, except on PingPong's way back
    Vec3 GetNormal() const;

private:
    float Length() const; // the total length of the iterator's segments
    void Forward(float distance);
    void Backward(float distance);
    bool Wraps() const;
    void StopOrTurnBack();
    Vec3 DirectionToWorld(Vec3 direction) const;

    Ref<const BaseSpline> m_spline;
    int m_startidx, m_endidx, m_segidx = 0;
    float m_segpos = 0;
    bool m_reverse, m_back = false, m_onceout = false; // m_back: on PingPong's way back
};

namespace SplineUtil {
int ClampIndex(int i, int n);
int WrapIndex(int i, int n);
float WrapPosition(BaseSpline::SplineWrapMode mode, float pos, float len);
}
