/*
 * Moves a PhysicalObject by hand, frame by frame, among box colliders, and checks how it falls,
 * turns, walks, climbs and pushes. The fixture lays a ground and puts an outdoor thing on it; a
 * test then sets a height, angle or target and calls the update methods itself. ForceUpdatePhysics
 * takes the place of many frames where just the end state matters. The last test needs no physics:
 * it checks the arithmetic of PlacementData.
 */
#include "core/resources/layer_def.h"
#include "engine/object/scene_object.h"
#include "engine/physics/collider.h"
#include "engine/time/time.h"
#include "game_test.h"
#include "protocol/town.h"
#include "world/objects/physical_object.h"
#include "world/objects/placement_data.h"

namespace {
struct PhysicalObjectTest : GameTest {
    Ptr<PhysicalObject> thing;

    PhysicalObjectTest() {
        Box(LayerDef::ground, {0, -1, 0}, {20, 2, 20}); // its top is at 0
        thing = NewThing({});
    }

    static Ptr<PhysicalObject> NewThing(Vec2 at) {
        auto thing = SceneObject::Create("Thing")->Add<PhysicalObject>();
        thing->isOutdoor = true;
        thing->SetPosition(at);
        return thing;
    }

    static void Box(int layer, Vec3 center, Vec3 size) {
        auto box = SceneObject::Create("Box");
        box->layer = layer;
        box->position = center;
        box->Add<BoxCollider>([=](auto& b) { b.size = size; });
        RunFrames(1);
    }

    // Runs the frame first, so that Move and UpdatePhysics work with its time step. At speed 1 a
    // frame covers 0.1, so 30 frames are enough for a target 2 units away.
    void Walk(Vec2 to, float speed, int frames) {
        thing->UpdateTargetPosition(to);
        while (frames-- > 0) {
            RunFrames(1);
            thing->Move(speed);
            thing->UpdatePhysics(true);
        }
    }
};
}

TEST_F(PhysicalObjectTest, FallsFasterAndFasterOntoTheGround) {
    thing->SetHeight(3);
    std::vector<float> heights;
    for (int i = 0; i < 3; ++i) {
        RunFrames(1);
        thing->UpdatePhysics(true);
        heights.push_back(std::round(thing->currentHeight * 100) / 100);
    }
    // The first drop is 0.7 and the second 1.4. The third would be longer than the 0.9 that is
    // left, so the thing ends exactly on the ground.
    EXPECT_EQ(heights, (std::vector{2.3f, 0.9f, 0.f}));
    thing->SetPosition({30, 0}); // there is nothing below
    thing->SetHeight(1);
    thing->ForceUpdatePhysics();
    EXPECT_LE(thing->object->WorldPosition().y, -30);
    thing->useGravity = false;
    thing->SetHeight(1);
    thing->ForceUpdatePhysics();
    EXPECT_EQ(thing->object->WorldPosition(), (Vec3{30, 1, 0}));
}

TEST_F(PhysicalObjectTest, TurnsTheShorterWay) {
    thing->SetAngle(1);
    thing->targetAngle = 350;
    // Adding 10 before the modulo maps 350 to 0 and the starting angle 1 to 11, so the way down
    // through 0 has no jump. Turning the other way would make the value grow and fail the
    // assertion.
    for (float before = 12; thing->currentAngle != 350; before = std::fmod(thing->currentAngle + 10, 360.f)) {
        RunFrames(1, 0.02f);
        thing->UpdatePhysics(true);
        float left = std::fmod(thing->currentAngle + 10, 360.f); // degrees left to 350
        ASSERT_LT(left, before);
    }
    // Angle 0 looks along positive y of the plane, and angles grow towards positive x.
    struct {
        Vec2 target;
        float angle;
    } cases[] = {{{0, 1}, 0}, {{1, 0}, 90}, {{0, -1}, 180}, {{-1, 0}, 270}};
    for (auto& c : cases) {
        thing->UpdateTargetAngle(c.target);
        EXPECT_EQ(thing->targetAngle, c.angle);
        thing->ForceUpdatePhysics();
        EXPECT_NEAR(Length(thing->CurrentDirection() - c.target), 0, 1e-5f);
    }
}

TEST_F(PhysicalObjectTest, WalksUntilSomethingStandsInTheWay) {
    Walk({2, 0}, 1, 30);
    EXPECT_TRUE(thing->Stopped());
    EXPECT_EQ(thing->currentPosition, (Vec2{2, 0}));
    Box(LayerDef::collision, {5, 1, 0}, {1, 4, 4}); // its near side is at 4.5
    Walk({9, 0}, 2, 30);
    EXPECT_FALSE(thing->Stopped());
    // The step is 0.2 at speed 2, and another 0.5 is kept from the near side at 4.5, which gives
    // 3.8.
    EXPECT_NEAR(thing->currentPosition.x, 4.5f - 0.2f - 0.5f, 0.01f) << "a step and a little more from the wall";
    EXPECT_EQ(thing->DistanceToStop(), 0);
}

TEST_F(PhysicalObjectTest, KeepsOutOfTheWaterAndClimbsLowSteps) {
    Box(LayerDef::water, {0, 0.05f, 4}, {20, 0.1f, 4}); // begins at z = 2
    Walk({0, 4}, 1, 40);
    EXPECT_NEAR(thing->currentPosition.y, 2, 0.11f);
    thing->SetPosition({});
    // The targets are set directly, so that the test can choose the height of the step itself. A
    // step of 0.3 is climbed at half speed, 0.05 instead of 0.1; a step of 1 is too high and
    // leaves the position unchanged.
    thing->targetPosition = thing->targetPositionOrigin = {-1, 0};
    thing->targetHeight = 0.3f;
    thing->Move(1);
    EXPECT_NEAR(thing->currentPosition.x, -0.05f, 1e-5f) << "at half the speed";
    thing->targetHeight = 1;
    thing->Move(1);
    EXPECT_NEAR(thing->currentPosition.x, -0.05f, 1e-5f);
}

TEST_F(PhysicalObjectTest, WaitsWhileThePlayerIsOnTheOtherSideOfTheDoor) {
    thing->isOutdoor = false;
    thing->SetPosition({3, 0});
    thing->ForceUpdatePhysics();
    EXPECT_EQ(thing->object->WorldPosition(), Vec3());
}

TEST_F(PhysicalObjectTest, PushesAwayWhatItTouches) {
    auto other = NewThing({1, 0});
    auto collider = other->object->Add<SphereCollider>();
    thing->OnContactBegin(collider);
    // A touch pushes the other thing away at 4 units per second for one frame. Once it is tagged
    // as the player, it stays where it is.
    EXPECT_NEAR(other->currentPosition.x, 1 + Time::delta * 4, 1e-5f);
    other->object->tag = "Player";
    Vec2 before = other->currentPosition;
    thing->OnContactBegin(collider);
    EXPECT_EQ(other->currentPosition, before);
}

TEST_F(PhysicalObjectTest, APlacementsMiddleFollowsItsDirection) { // two cells wide, three deep
    using enum Blueprint::Direction;
    PlacementData placement(true, {10, 20}, South);
    // The offsets are half of the size less one cell: (2 - 1) / 2 = 0.5 and (3 - 1) / 2 = 1. South
    // subtracts both from the origin; East swaps them and adds the depth to x, giving 10 + 1 and
    // 20 - 0.5.
    placement.SetSizeOffset(2, 3, 0.5f, 1);
    EXPECT_EQ(placement.GetLogicPos(), (Vec2{9.5f, 19}));
    placement.Direction = East;
    EXPECT_EQ(placement.GetLogicPos(), (Vec2{11, 19.5f}));
    placement.GridPos = {1, 2};
    EXPECT_EQ(placement.OriginPos, GridPos(10, 20));
    EXPECT_EQ(placement.GetGrPosbyGrid()->Y, 2);
}
