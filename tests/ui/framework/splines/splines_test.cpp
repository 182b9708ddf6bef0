/*
 * Checks the spline classes from the arithmetic up to an object that rides on a spline. Corner
 * supplies a path of known length, 4 + 2 = 6, so the expected iterator positions can be worked out
 * by hand. The measured splines are curved instead, and there only the evenness of the steps is
 * judged. A spline has to be built after its points and settings are changed and before an
 * iterator is taken from it.
 */
#include "engine/object/template.h"
#include "game_test.h"
#include "ui/framework/splines/spline_components.h"

namespace splines {
using enum BaseSpline::SplineWrapMode;
using enum BaseSpline::SplineReparamType;

struct SplinesTest : GameTest {
    // Returns a spline with three points: from the first, 4 to the right, then 2 up.
    static Ref<BezierSpline> Corner(BaseSpline::SplineWrapMode mode) {
        auto spline = New<BezierSpline>();
        spline->WrapMode = mode;
        for (Vec3 p : {Vec3{0, 0, 0}, Vec3{4, 0, 0}, Vec3{4, 2, 0}}) spline->AppendPoint(p, SplinePointType::Corner);
        spline->Build();
        return spline;
    }
};

TEST_F(SplinesTest, PositionsWrapAccordingToTheMode) {
    // The length is 4 in each case. Repeat and Loop take the remainder, so 9 gives 1 and -1 gives
    // 3. PingPong reflects at the ends: 5 is one past the end and gives 3, and 9 is one past a
    // full trip of 8 and gives 1.
    struct {
        BaseSpline::SplineWrapMode mode;
        float pos, wrapped;
    } cases[] = {{Once, 5, 4}, {Once, -1, 0}, {Repeat, 5, 1}, {Repeat, -1, 3}, {Loop, 9, 1}, {PingPong, 9, 1},
        {PingPong, 5, 3}, {PingPong, -1, 1}, {PingPong, 3, 3}};
    for (auto& c : cases) EXPECT_FLOAT_EQ(SplineUtil::WrapPosition(c.mode, c.pos, 4), c.wrapped) << c.pos;
}

TEST_F(SplinesTest, AnIteratorMovesByDistanceAndHandlesTheEnds) {
    struct {
        BaseSpline::SplineWrapMode mode;
        // Each step is a distance along a path of length 6: 5 is 4 to the right and 1 up. Once
        // stops at either end and reports that it is out, Repeat carries the rest over (7 gives
        // 1), and PingPong drops the rest when it reaches an end.
        std::vector<float> steps;
        Vec3 at;
        bool out;
    } cases[] = {
        {Once, {5}, {4, 1, 0}, false},
        {Once, {7, 1}, {4, 2, 0}, true},
        {Once, {3, -9}, {0, 0, 0}, true},
        {Repeat, {7}, {1, 0, 0}, false},
        {Repeat, {6000005}, {4, 1, 0}, false}, // after a long frame: full rounds take no time
        {PingPong, {7, 1}, {4, 1, 0}, false},  // it stops at the end, and then comes back
        {PingPong, {7, 9, 1}, {1, 0, 0}, false},
    };
    for (auto& c : cases) {
        auto way = Corner(c.mode)->GetIterator();
        for (float step : c.steps) way.Iterate(step);
        EXPECT_LT(Length(way.GetPosition() - c.at), 0.001f) << Name(c.mode) << " after " << c.steps[0];
        EXPECT_EQ(way.IsOnceOut(), c.out);
    }
    // The reverse iterator starts at the last point, 4,2,0. The tangent points in the direction of
    // travel, and the percentage is also counted from this start: 1 of 6.
    auto back = Corner(Once)->GetReverseIterator();
    back.Iterate(1);
    EXPECT_EQ(back.GetPosition(), (Vec3{4, 1, 0}));
    EXPECT_EQ(back.GetTangent(), (Vec3{0, -2, 0}));
    EXPECT_FLOAT_EQ(back.GetOffsetPercent(), 1 / 6.f);
    // A loop adds a segment from the last point back to the first.
    EXPECT_EQ(Corner(Loop)->GetSegmentCount(), 3);
}

// If the points aren't evenly spaced, equal steps of the parameter aren't equally long. The tables correct that.
TEST_F(SplinesTest, AMeasuredSplineHasEqualStepsForEqualDistances) {
    // Walks the spline in 20 steps of equal nominal distance and returns the longest actual step
    // divided by the shortest; 1 would be perfectly even.
    auto unevenness = [](BaseSpline& spline) {
        spline.SetStepCount(32);
        spline.Build();
        auto way = spline.GetIterator();
        float shortest = 1e9f, longest = 0;
        for (int i = 0; i < 20; ++i) {
            Vec3 before = way.GetPosition();
            way.Iterate(spline.Length() / 20);
            float step = Length(way.GetPosition() - before);
            shortest = std::min(shortest, step);
            longest = std::max(longest, step);
        }
        return longest / shortest;
    };
    auto uni = New<UniSpline>();
    for (Vec3 p : {Vec3{0, 0, 0}, Vec3{1, 3, 0}, Vec3{9, 0, 0}, Vec3{10, 1, 4}}) uni->AppendPoint(p);
    using enum UniSpline::UniSplineType;
    for (auto type : {CatmullRom, Hermite, KochanekBartels}) {
        uni->SplineType = type;
        uni->ReparamType = None;
        // Without this check the limit of 1.1 below would prove little, since the points might
        // happen to be evenly spaced.
        EXPECT_GT(unevenness(*uni), 1.3f);
        for (auto reparam : {Simple, RungeKutta}) {
            uni->ReparamType = reparam;
            EXPECT_LT(unevenness(*uni), 1.1f) << Name(type) << " " << Name(reparam);
            // Segment 1 starts at the second point.
            EXPECT_LT(Length(uni->GetPosition(1, 0) - Vec3{1, 3, 0}), 0.001f) << "it passes through its points";
        }
    }
}

TEST_F(SplinesTest, AnObjectFollowsTheSplineOfATemplate) {
    // The river's turn by 90 degrees maps the path's local z onto the world's x. Starting at x =
    // 10, the raft covers 4 units, two seconds at speed 2, and arrives near x = 14.
    auto river = Instantiate(ParseTemplate("River 10,0,0 angles=0,90,0\n"
                                           "  Way  @BezierSplineComponent m_points=[[0,0,0],Smooth],[[0,0,8],Smooth]\n"
                                           "  Raft @BezierSplineTest m_spline=Way m_speed=2"));
    RunFrames(20);
    auto raft = river->Find("Raft");
    EXPECT_LT(Length(raft->WorldPosition() - Vec3{14, 0, 0}), 0.2f);
    EXPECT_GT(raft->Forward().x, 0.99f);
    EXPECT_NEAR(raft->Get<BezierSplineTest>()->m_curspeed, 2, 0.5f);
}
}
