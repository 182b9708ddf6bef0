// Positions, rotations and scales in the world, which depend on the parents.
#include "game_test.h"
#include <cmath>

class TransformTest : public GameTest {
protected:
    // The order matters: inner is created as a child of outer, which must exist by then.
    Ptr<SceneObject> outer = SceneObject::Create("outer"), inner = SceneObject::Create("inner", outer);
};

// Compares by distance, because rotations leave small rounding errors.
static void Near(Vec3 a, Vec3 b, const char* what = "") {
    EXPECT_LT(Length(a - b), 1e-3f) << what << ": " << a.x << "," << a.y << "," << a.z << " is not " << b.x << ","
                                    << b.y << "," << b.z;
}

TEST_F(TransformTest, AnglesAreClockwiseHeadingsAndKeepTheValuesThatWereSet) {
    outer->SetAngles({0, 90, 0});
    Near(outer->Forward(), {1, 0, 0}, "heading 90");
    Near(outer->Right(), {0, 0, -1});
    outer->SetAngles({90, 0, 0});
    Near(outer->Forward(), {0, -1, 0}, "a positive x looks down");
    // With x at 90 or 270 the object looks straight down or up, where different angles describe
    // the same rotation. Angles worked out from the rotation might differ from those that were
    // set.
    for (Vec3 a : {Vec3{10, 200, 300}, Vec3{0, 270, 0}, Vec3{90, 30, 0}, Vec3{270, 30, 0}, Vec3{0, 0, 180}, Vec3()}) {
        outer->SetAngles(a);
        Near(outer->Angles(), a);
    }
    outer->SetAngles({0, -90, 0});
    Near(outer->Angles(), {0, 270, 0});
}

TEST_F(TransformTest, ParentsRotateMoveAndScaleTheirChildren) {
    outer->position = {10, 0, 0};
    outer->SetAngles({0, 90, 0});
    outer->scale = {2, 2, 2};
    inner->position = {0, 1, 3};
    inner->scale = {1, 3, 1};
    // The local (0, 1, 3) is doubled to (0, 2, 6), turned by 90 degrees to (6, 2, 0) and moved by
    // 10 to (16, 2, 0).
    Near(inner->WorldPosition(), {16, 2, 0});
    Near(inner->WorldScale(), {2, 6, 2});
    Near(inner->ToWorld({0, 0, 1}), {18, 2, 0});
    Near(inner->ToLocal({18, 2, 0}), {0, 0, 1});
    // Directions are turned but not scaled, so the length stays 1.
    Near(inner->DirectionToWorld({0, 0, 1}), {1, 0, 0});
    Near(inner->DirectionToLocal({1, 0, 0}), {0, 0, 1});
    uint64_t stamp = inner->MoveStamp();
    EXPECT_EQ(inner->MoveStamp(), stamp);
    // A plain write to a parent's field must still reach the child's cached position and stamp.
    outer->position.x = 0; // cached values are updated
    EXPECT_NE(inner->MoveStamp(), stamp);
    Near(inner->WorldPosition(), {6, 2, 0});
    inner->SetWorldPosition({1, 1, 1});
    inner->SetWorldAngles({0, 45, 0});
    Near(inner->WorldPosition(), {1, 1, 1});
    // 45 in the world minus the parent's 90 is -45, reported as 315.
    Near(inner->Angles(), {0, 315, 0});
}

TEST_F(TransformTest, ANewParentKeepsEitherTheLocalOrTheWorldPosition) {
    outer->position = {1, 2, 3};
    outer->SetAngles({20, 30, 40});
    outer->scale = {2, 2, 2};
    auto loose = SceneObject::Create("loose");
    loose->position = {5, 5, 5};
    loose->SetAngles({0, 70, 0});
    // Keeps the place in the world by changing the local values: a parent of scale 2 leaves 0.5.
    // SetParent does the opposite and keeps the local values, so the old local position becomes
    // the world position.
    loose->SetParentInPlace(outer);
    Near(loose->WorldPosition(), {5, 5, 5});
    Near(loose->WorldAngles(), {0, 70, 0});
    Near(loose->scale, {0.5f, 0.5f, 0.5f});
    Vec3 local = loose->position;
    loose->SetParent(nullptr);
    EXPECT_EQ(loose->WorldPosition(), local);
    // Either call would make a loop in the tree; the refused call leaves the parents as they were.
    EXPECT_THROW(outer->SetParent(inner), std::invalid_argument);
    EXPECT_THROW(outer->SetParent(outer), std::invalid_argument);
    EXPECT_EQ(inner->Parent(), outer);
}

TEST_F(TransformTest, LooksAtPointsAndRotatesAroundAxesAndPoints) {
    outer->SetAngles({0, 33, 0});
    // The target is a point in the world, so the parent's 33 degrees must not show in the result.
    inner->LookAt({0, 0, -5});
    Near(inner->WorldAngles(), {0, 180, 0});
    inner->LookAt({0, 7, 0}); // straight up has no heading
    Near(inner->Forward(), {0, 1, 0});
    inner->SetForward({1, 0, 1});
    Near(inner->WorldAngles(), {0, 45, 0});
    for (Vec3 way : {Vec3{0, 0, 1}, Vec3{0, -1, 0}, Vec3{-1, 0, 0}}) {
        inner->SetUp(way);
        Near(inner->Up(), way);
        inner->SetRight(way);
        Near(inner->Right(), way);
    }
    auto o = SceneObject::Create("o");
    o->position = {1, 0, 0};
    // Moves the object around the point and turns it by the same angle. The next rotation adds 300
    // to 90, and 390 is reported as 30.
    o->RotateAround({0, 0, 0}, {0, 1, 0}, 90);
    Near(o->position, {0, 0, -1});
    Near(o->Angles(), {0, 90, 0});
    o->Rotate({0, 1, 0}, 300);
    Near(o->Angles(), {0, 30, 0});
}
