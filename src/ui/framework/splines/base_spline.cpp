/*
 * Builds a curve out of segments between control points, and moves iterators along it by distance.
 * Build must run after the points or settings change: it measures each segment and notes where it
 * starts and ends on the whole curve. With reparametrization, a segment also gets a table from
 * distance to t, so that equal distances give even steps on the curve. An iterator holds a segment
 * index and a distance within that segment, and asks the spline for the position there. WrapMode
 * decides what happens at the ends.
 */
#include "ui/framework/splines/base_spline.h"
#include <algorithm>
#include <cmath>

int SplineUtil::ClampIndex(int i, int n) { return std::clamp(i, 0, n - 1); }

// The second modulo is for negative numbers: with n = 4, -1 % 4 is -1, and (-1 + 4) % 4 gives 3.
int SplineUtil::WrapIndex(int i, int n) { return (i % n + n) % n; }

float SplineUtil::WrapPosition(BaseSpline::SplineWrapMode mode, float pos, float len) {
    if (len <= 0) return 0;
    if (mode == BaseSpline::SplineWrapMode::Once) return std::clamp(pos, 0.f, len);
    // With len 10, pos 13 is in round 1 with rest 3: Repeat gives 3, PingPong gives 7. For pos -3
    // the round is -1 and the rest 7, so PingPong gives 3. The remainder of a negative odd round
    // is -1, hence the test for != 0.
    float round = std::floor(pos / len), rest = pos - round * len;
    bool back = mode == BaseSpline::SplineWrapMode::PingPong && std::fmod(round, 2.f) != 0;
    return back ? len - rest : rest;
}

// ---- building
void BaseSpline::SetStepCount(int steps) {
    if (steps >= 2) m_stepcount = steps;
}

void BaseSpline::Build() {
    m_segments.clear();
    m_length = 0;
    // Counted even if there are too few points, as the old segments are gone in that case too.
    ++m_buildnum;
    int points = GetPointCount();
    if (points < 2) return;
    bool loops = WrapMode == SplineWrapMode::Loop;
    // Neighbours beyond an end: a loop takes them from the other end, an open curve repeats its
    // end point. With 4 points, the last segment of a loop gets 2, 3, 0, 1 and the last one of an
    // open curve 1, 2, 3, 3.
    auto number = [&](int i) { return loops ? SplineUtil::WrapIndex(i, points) : SplineUtil::ClampIndex(i, points); };
    for (int i = 0; i < (loops ? points : points - 1); ++i) {
        auto& segment = m_segments.emplace_back(MakeSegment(number(i - 1), i, number(i + 1), number(i + 2)));
        // Must be set before Measure, which adds the segment's length to it to get endlen.
        segment.startlen = m_length;
        Measure(segment);
        m_length = segment.endlen;
    }
}

void BaseSpline::Measure(Segment& s) const {
    std::vector<float> reached{0};
    for (int k = 1; k <= m_stepcount; ++k) {
        float t = float(k) / float(m_stepcount), before = float(k - 1) / float(m_stepcount);
        // Adds up straight lines between the steps, so more steps bring the length closer to the
        // true curve.
        reached.push_back(reached.back() + ::Length(s.Position(t) - s.Position(before)));
    }
    float length = reached.back();
    s.endlen = s.startlen + length;
    if (ReparamType == SplineReparamType::None || length <= 0) return;
    for (int k = 0; k <= m_stepcount; ++k) {
        float part = float(k) / float(m_stepcount);
        bool simple = ReparamType == SplineReparamType::Simple;
        // Both tables have m_stepcount + 1 entries that map a part of the length to a t. Simple
        // takes even steps of t and notes the length reached: with pieces of 3 and 1, the parts 0,
        // 0.75, 1 map to t 0, 0.5, 1. Runge-Kutta takes even parts of the length and computes t
        // for each, which costs time with the square of the step count.
        s.precomps.push_back(simple ? reached[size_t(k)] / length : part);
        s.params.push_back(simple ? part : GetReparamRungeKutta(s, part * length));
    }
    // Removes rounding errors, so that GetReparam finds an entry above any part below 1.
    s.params.back() = s.precomps.back() = 1;
}

// Returns the t at this distance from the segment's start, by integrating dt/ds = 1 / |tangent|.
float BaseSpline::GetReparamRungeKutta(const Segment& s, float distance) const {
    float h = distance / float(m_stepcount), t = 0;
    auto slope = [&](float at) {
        float speed = ::Length(s.Tangent(at));
        // The change of t over a distance of h. Where the curve stands still, t stays as it is
        // instead of dividing by zero.
        return speed > 0 ? h / speed : 0;
    };
    for (int i = 0; i < m_stepcount; ++i) {
        float k1 = slope(t), k2 = slope(t + k1 / 2), k3 = slope(t + k2 / 2), k4 = slope(t + k3);
        t += (k1 + 2 * k2 + 2 * k3 + k4) / 6;
    }
    return t;
}

// ---- looking up
int BaseSpline::FindSegment(float offset) const {
    auto past = std::ranges::find_if(m_segments, [&](auto& s) { return offset < s.endlen; });
    // An offset at the very end is past all segments and belongs to the last one. An offset on a
    // border belongs to the segment that starts there.
    return std::min(int(past - m_segments.begin()), GetSegmentCount() - 1);
}

float BaseSpline::GetReparam(int segidx, float segpos) const {
    auto& s = At(segidx);
    float part = s.Length() > 0 ? std::clamp(segpos / s.Length(), 0.f, 1.f) : 0;
    // Without a table, t is simply the part of the length. A part of 1 has no entry above it to
    // interpolate with.
    if (s.params.empty() || part == 1) return part;
    // The first entry is 0, so `before` always exists, and its value is below that of `after`. In
    // the Simple example in Measure, part 0.375 lies halfway between 0 and 0.75, which gives t =
    // 0.25.
    auto after = size_t(std::ranges::upper_bound(s.precomps, part) - s.precomps.begin()), before = after - 1;
    float between = (part - s.precomps[before]) / (s.precomps[after] - s.precomps[before]);
    return std::lerp(s.params[before], s.params[after], between);
}

std::vector<Vec3> BaseSpline::GenerateDrawPoints(int steps) const {
    std::vector<Vec3> points;
    for (auto& s : m_segments) {
        // Each segment starts where the last one ended, so only the first adds its start. 3
        // segments with 4 steps give 13 points.
        if (points.empty()) points.push_back(s.Position(0));
        for (int k = 1; k <= steps; ++k) points.push_back(s.Position(float(k) / float(steps)));
    }
    return points;
}

// ---- iterators
SplineIterator BaseSpline::GetIterator() const { return GetPartialIterator(0, GetSegmentCount()); }

SplineIterator BaseSpline::GetReverseIterator() const { return GetPartialReverseIterator(0, GetSegmentCount()); }

SplineIterator BaseSpline::GetPartialIterator(int startidx, int endidx) const {
    return {this, false, startidx, endidx};
}

SplineIterator BaseSpline::GetPartialReverseIterator(int startidx, int endidx) const {
    return {this, true, startidx, endidx};
}

// The indexes may come in either order. The range includes m_startidx but not m_endidx: 2 and 5
// cover the segments 2, 3 and 4.
SplineIterator::SplineIterator(Ref<const BaseSpline> spline, bool reverse, int startidx, int endidx)
    : m_spline(std::move(spline)), m_startidx(std::min(startidx, endidx)), m_endidx(std::max(startidx, endidx)),
      m_reverse(reverse) {
    Reset();
}

void SplineIterator::Reset() {
    m_back = m_onceout = false;
    m_reverse ? SetToEnd() : SetToStart();
}

void SplineIterator::SetToStart() { SetSegmentIndex(m_startidx); }

void SplineIterator::SetToEnd() {
    // An empty range has no last segment, and m_endidx - 1 would lie before its start.
    if (m_startidx == m_endidx) return SetToStart();
    m_segidx = m_endidx - 1;
    m_segpos = m_spline->GetSegmentLength(m_segidx);
}

void SplineIterator::SetSegmentIndex(int segidx) {
    m_segidx = segidx;
    m_segpos = 0;
}

// The offset counts from the start of the whole spline, not of the iterator's range. With segments
// of 10 and 20, offset 25 is 15 into the second.
void SplineIterator::SetOffset(float offset) {
    offset = SplineUtil::WrapPosition(m_spline->WrapMode, offset, m_spline->Length());
    m_segidx = m_spline->FindSegment(offset);
    m_segpos = offset - m_spline->GetSegmentStartLength(m_segidx);
}

void SplineIterator::SetOffsetPercent(float percent) {
    // The percentage runs from 0 to 1, so 1.25 means 0.25 with Repeat and 0.75 with PingPong.
    SetOffset(SplineUtil::WrapPosition(m_spline->WrapMode, percent, 1) * m_spline->Length());
}

float SplineIterator::GetOffsetPercent() const {
    float part = m_spline->Length() > 0 ? GetOffset() / m_spline->Length() : 0;
    // A reverse iterator counts from the far end: at offset 25 of 100 it returns 0.75.
    return m_reverse ? 1 - part : part;
}

float SplineIterator::Length() const {
    if (m_startidx == m_endidx) return 0;
    return m_spline->GetSegmentEndLength(m_endidx - 1) - m_spline->GetSegmentStartLength(m_startidx);
}

bool SplineIterator::Wraps() const {
    return m_spline->WrapMode == BaseSpline::SplineWrapMode::Repeat ||
           m_spline->WrapMode == BaseSpline::SplineWrapMode::Loop;
}

// Called at an end that the iterator can't pass. The rest of the distance is dropped.
void SplineIterator::StopOrTurnBack() {
    if (m_spline->WrapMode == BaseSpline::SplineWrapMode::PingPong)
        m_back = !m_back;
    else
        m_onceout = true;
}

void SplineIterator::Iterate(float distance) {
    float length = Length();
    // On a curve without length, a wrapping iterator would never use up the distance and would
    // loop forever.
    if (length <= 0) return;
    if (m_reverse) distance = -distance;
    // A reverse iterator has its sign flipped above, and a PingPong turn flips the direction once
    // more.
    bool forward = (distance >= 0) != m_back;
    distance = std::abs(distance);
    if (Wraps()) distance = std::fmod(distance, length); // full laps change nothing
    forward ? Forward(distance) : Backward(distance);
}

void SplineIterator::Forward(float distance) {
    for (;;) {
        float rest = m_spline->GetSegmentLength(m_segidx) - m_segpos;
        // A move that ends exactly at a border stays in the old segment; only a longer one wraps,
        // turns or stops. With segments of 10 and 20, moving 12 from 5 in the first uses up 5 and
        // ends at 7 in the second.
        if (distance <= rest) break;
        distance -= rest;
        if (m_segidx + 1 < m_endidx)
            SetSegmentIndex(m_segidx + 1);
        else if (Wraps())
            SetToStart();
        else {
            SetToEnd();
            return StopOrTurnBack();
        }
    }
    m_segpos += distance;
}

void SplineIterator::Backward(float distance) {
    while (distance > m_segpos) {
        // Uses up the way to the segment's start, then goes on from the end of the one before.
        distance -= m_segpos;
        if (m_segidx > m_startidx)
            m_segpos = m_spline->GetSegmentLength(--m_segidx);
        else if (Wraps())
            SetToEnd();
        else {
            SetToStart();
            return StopOrTurnBack();
        }
    }
    m_segpos -= distance;
}

Vec3 SplineIterator::DirectionToWorld(Vec3 direction) const {
    return m_transform ? m_transform->DirectionToWorld(direction) : direction;
}

Vec3 SplineIterator::GetPosition() const {
    // The spline's points are relative to m_transform, if there is one.
    Vec3 at = m_spline->GetPosition(m_segidx, m_segpos);
    return m_transform ? m_transform->ToWorld(at) : at;
}

Vec3 SplineIterator::GetTangent() const {
    // A reverse iterator gets the opposite tangent; the normal below stays the same in both
    // directions.
    return DirectionToWorld(m_spline->GetTangent(m_segidx, m_segpos) * (m_reverse ? -1.f : 1.f));
}

Vec3 SplineIterator::GetNormal() const { return DirectionToWorld(m_spline->GetNormal(m_segidx, m_segpos)); }
