/*
 * Pins down the conventions of the map: how positions round to cells and sections, how directions,
 * angles and footprints turn, and how curves and rays treat their limits. Most tests call
 * functions with plain values and compare the results. The last one builds two floors in a scene
 * and runs a frame before it casts rays at them.
 */
#include "core/resources/layer_def.h"
#include "engine/physics/collider.h"
#include "foundation/math/curve_functions.h"
#include "foundation/math/math_functions.h"
#include "game_test.h"
#include "protocol/town.h"
#include "world/objects/ground_casts.h"

namespace MathFunctions {
namespace {
using enum Direction;
struct MathFunctionsTest : GameTest {};

Ref<Orvo::GrSize> Size(int width, int height) {
    auto size = New<Orvo::GrSize>();
    size->Width = int16_t(width);
    size->Height = int16_t(height);
    return size;
}

Ptr<SceneObject> Floor(Vec3 at, int layer, Ptr<SceneObject> parent = nullptr) {
    auto o = SceneObject::Create("floor", parent);
    o->layer = layer;
    o->SetWorldPosition(at);
    o->Add<BoxCollider>([](auto& box) { box.size = {4, 0.002f, 4}; });
    return o;
}

TEST_F(MathFunctionsTest, PositionsBelongToTheNearestCell) {
    // Ties go to the even cell: 2.5 becomes 2 and -3.5 becomes -4, just as -0.5 becomes 0 below.
    EXPECT_EQ(GetGridPosByLogicPos({2.5f, -3.5f}), GridPos(2, -4));
    EXPECT_EQ(GetGridPosByPhysicPos(true, {-0.5f, 9, -1.5f}), GridPos(0, -2));
    EXPECT_EQ(GetSectionNumByLogicPos({-128, -128}), 0);
    // Fits a 4 by 4 layout of sections 64 wide, starting at -128: -0.5 counts as cell 0, so column
    // and row are both 128 / 64 = 2, and 2 * 4 + 2 = 10.
    EXPECT_EQ(GetSectionNumByLogicPos({-0.5f, 0}), 10);
    EXPECT_EQ(GetSectionNumByPhysicPos({127.9f, 0, 127.9f}), 15);
    GridPos dragged(5, 5);
    // Rounding alone would move 5.5 to cell 6. A dragged object keeps its cell at a distance of
    // 0.5 and leaves it at 0.6.
    EXPECT_EQ(GetDragGridPos(true, dragged, {5.5f, 0, 4.6f}), dragged);
    EXPECT_EQ(GetDragGridPos(true, dragged, {4.4f, 0, 5}), GridPos(4, 5));
}

TEST_F(MathFunctionsTest, DirectionsCorrespondToAngles) {
    for (auto d : {South, East, North, West}) {
        EXPECT_EQ(GetDirectionFromAngle(GetAngleFromDirection(d)), d);
        EXPECT_EQ(GetAngleFromDirection(GetNextDirection(d)), std::fmod(GetAngleFromDirection(d) + 90, 360.f));
        Vec2 ahead = GetGridOffsetFromDirection(d);
        EXPECT_EQ(RotateOffset(d, Vec2{0, 1}), ahead);
        EXPECT_NEAR(GetTargetAngle({1, 1}, Vec2{1, 1} + ahead), GetAngleFromDirection(d), 1e-4);
        Vec2 there = RotateOffset(d, Vec2{3, 5}), back = CalcChildPosByDirection(int(there.x), int(there.y), d);
        EXPECT_EQ(back, (Vec2{3, 5}));
    }
    // A diagonal takes the 45 degrees around it, upper limit included: 67.5 still gives 9, as 22.6
    // does. Negative angles aren't wrapped: -45 gives 1, like 0.
    for (auto [angle, direction] :
        {std::pair(22.6f, 9), {67.5f, 9}, {112.6f, 12}, {225.f, 6}, {337.5f, 3}, {-45.f, 1}, {720.f, 1}})
        EXPECT_EQ(int(GetDirectionFromAngle(angle)), direction) << angle;
    EXPECT_EQ(GetNextDirection(Direction(3)), Undefined);
    EXPECT_EQ(GetPivotPos(5, 5, East, {1, 0}), (Vec2{5, 4}));
    EXPECT_EQ(ReverdeChildPosByDirection(1, 2, South), (Vec2{-1, -2}));
}

TEST_F(MathFunctionsTest, AnglesGrowClockwiseFromTheFront) {
    const std::tuple<float, float, float> cases[] = {
        {1, 0, 90}, {0, 1, 0}, {-1, 0, 270}, {0, -1, 180}, {1, 1, 45}, {-1, -1, 225}, {0, 0, 0}};
    for (auto [x, y, angle] : cases) EXPECT_NEAR(GetTargetAngle(Vec2(), {x, y}), angle, 1e-4);
    EXPECT_EQ(GetWorldAngleByLogicPos({3, 3}, {}), 180);
    EXPECT_EQ(GetAngle({0, 5, 1}), 0);
    // The third argument is the direction that counts as 0. Seen from straight down, right is at
    // 90 and up at 180.
    EXPECT_NEAR(GetTargetAngle2D({}, {5, 0, 0}, {0, -1}), 90, 1e-4);
    EXPECT_EQ(GetTargetAngle2D({}, {0, 5, 0}, {0, -1}), 180);
    EXPECT_EQ(GetFrontDirByPhysicPos(true, {}, {3, 5, 4}), (Vec3{0.6f, 0, 0.8f}));
}

TEST_F(MathFunctionsTest, ObjectsCoverCellsAroundTheirPivot) {
    auto covers = [](int w, int h, Direction d, Vec2 pivot = {}) {
        return GetGridRectBySize(10, 20, d, Size(w, h), pivot);
    };
    // The rectangle holds the first and last x, then the first and last y, all inclusive. Before
    // turning, an even side has its extra cell below the pivot: 4 wide around 10 is 8 to 11.
    EXPECT_EQ(covers(1, 1, West), (GridRect{10, 10, 20, 20}));
    EXPECT_EQ(covers(2, 2, South), (GridRect{10, 11, 20, 21}));
    EXPECT_EQ(covers(4, 1, Undefined), (GridRect{8, 11, 20, 20}));
    EXPECT_EQ(covers(2, 1, East), (GridRect{10, 10, 20, 21}));
    EXPECT_EQ(covers(2, 1, North), (GridRect{9, 10, 20, 20}));
    EXPECT_EQ(covers(2, 1, West), (GridRect{10, 10, 19, 20}));
    EXPECT_EQ(covers(2, 3, East, {0.5f, 1}), (GridRect{10, 12, 19, 20}));
}

TEST_F(MathFunctionsTest, PointsAreMeasuredAlongALine) {
    EXPECT_EQ(GetNearestPointFactor(Vec2{0, 0}, {2, 0}, {3, 5}), 1.5f);
    EXPECT_EQ(GetNearestPoint(Vec3{0, 0, 0}, {0, 2, 0}, {7, 1, 7}), (Vec3{0, 1, 0}));
    EXPECT_EQ(GetNearestPoint(Vec2{1, 1}, {1, 1}, {5, 5}), (Vec2{1, 1}));
    for (auto [flag, index] : {std::pair(1u, 0), {0x80000000u, 31}, {6u, 3}, {0u, 0}}) EXPECT_EQ(LogBase2(flag), index);
}

TEST_F(MathFunctionsTest, CurvesRunAlongTheirPoints) {
    std::vector<Vec3> p{{0, 0, 7}, {1, 0, 0}, {1, 1, 0}, {0, 1, 0}};
    EXPECT_EQ(CalculateSimpleWaypoint(p, 4, 1.5f, false), (Vec3{1, 0.5f, 0}));
    EXPECT_EQ(CalculateSimpleWaypoint(p, 4, 9, false), p[3]);
    // A closed path has a fourth segment from p[3] back to p[0], and positions wrap after 4: -0.5
    // + 4 and 7.5 - 4 are both 3.5, halfway along it.
    for (float pos : {3.5f, -0.5f, 7.5f}) EXPECT_EQ(CalculateSimpleWaypoint(p, 4, pos, true), (Vec3{0, 0.5f, 3.5f}));
    EXPECT_EQ(CalculateSimpleWaypoint(p, 4, -4, true), p[0]) << "one whole lap back";
    // x is 3/8 + 3/8 = 0.75. z is kept from the first point; blending it would give 7/8 of 7.
    EXPECT_EQ(CalculateBezier(p, 4, 0.5f), (Vec3{0.75f, 0.5f, 7}));
    EXPECT_EQ(CalculateBezier(p, 4, 1), (Vec3{p[3].x, p[3].y, 7}));
    EXPECT_EQ(CalculateCatmullRomSpline(p, 4, 0.25f), p[1]);
    EXPECT_EQ(CalculateBSpline(std::vector<Vec3>(5, p[1]), 5, 1), p[1]);
    EXPECT_EQ(GetPointOnBezierCurve(p[0], p[1], p[2], 1.5f), p[2]);
    EXPECT_EQ(CalculateBezier({}, 4, 0), Vec3());
    EXPECT_FLOAT_EQ(TweenCurve(TweenType::easeInQuad, 0.3f, 1, 0.5f), 0.475f);
}

TEST_F(MathFunctionsTest, RaysFindTheGroundBelowAPosition) {
    using namespace LayerDef;
    Floor({0, 2, 0}, ground);
    auto tree = SceneObject::Create("tree");
    Floor({0, 5, 0}, mountable, tree);
    RunFrames(1);
    constexpr int all = Mask(ground, mountable);
    EXPECT_NEAR(GetRaycastHeightByLogicPos(true, {1, 1}, all), 5, 0.01);
    EXPECT_NEAR(GetRaycastHeightByLogicPos(true, {1, 1}, all, tree), 2, 0.01);
    EXPECT_NEAR(GetRaycastHeightByGridPos(true, {1, 1}, maskForGround), 2, 0.01);
    // The last mask tells which layers are accepted as the first hit: the floor at 5 stops the ray
    // but isn't ground.
    EXPECT_EQ(GetRaycastHeightByGridPos(true, {1, 1}, all, maskForGround), InvalidHeight) << "the tree is in the way";
    EXPECT_EQ(GetRaycastHeightByLogicPos(true, {9, 9}, all), InvalidHeight);
    EXPECT_EQ(GetRayCastPhysicPosByLogicPos(true, {9, 9}, all), Vec3());
    EXPECT_NEAR(GetCharacterHeightByPhysicPos(true, {0, 2, 0}, 1.6f, all), 2, 0.01) << "under the tree";
    EXPECT_EQ(GetCharacterHitByLogicPos(true, {0, 0}, 5, all)->Parent(), tree);
}
}
}
