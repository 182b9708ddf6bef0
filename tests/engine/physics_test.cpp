/*
 * Puts colliders into a scene and compares the answers of rays, sweeps and overlaps with heights
 * and distances that can be worked out by hand. Most scenes are built by Put and measured by
 * Height, which looks straight down. Other tests move bodies, run frames and read what a
 * ContactListener has written down. Some queries come right after a change and others only after
 * some frames, and these numbers of frames are part of what is tested, because resting objects are
 * checked less often.
 */
#include "engine/physics/flat_body.h"
#include "engine/physics/physics.h"
#include "engine/physics/screen_casts.h"
#include "engine/render/material.h"
#include "engine/render/meshes/mesh.h"
#include "engine/time/rest.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "game_test.h"

namespace physics_tests {
namespace {
constexpr Vec3 down{0, -1, 0};

class PhysicsTest : public GameTest {
protected:
    // The position is set before the collider is added, so that the collider starts in its place.
    // The functions in init are handed on to Add and set the fields of the new component.
    template<class T, class... I> Ptr<T> Put(Vec3 at, I... init) {
        auto o = SceneObject::Create("thing");
        o->position = at;
        return o->Add<T>(init...);
    }

    // The ray starts at 35 and ends at -5, so -30 can't be the height of a hit and stands for a
    // miss.
    static float Height(float x, float z, int layers = -1) {
        auto hit = Physics::Raycast({{x, 35, z}, down}, 40, layers);
        return hit ? hit->point.y : -30;
    }
};

// Its height above its own origin equals x, which makes hits easy to predict: placed at x = 40, it
// is 3 high at x = 43.
Ref<Mesh> Slope() { // rises from 0 at x = 0 to 10 at x = 10
    auto mesh = New<Mesh>();
    mesh->vertices = {{0, 0, 0}, {0, 0, 10}, {10, 10, 10}, {10, 10, 0}};
    mesh->triangles = {{0, 1, 2, 0, 2, 3}};
    mesh->Apply();
    return mesh;
}

struct ContactListener : Component {
    // Notes the name of the other collider's object, not that of the body it belongs to, as in
    // "enter foot" for the foot of a walker.
    void Note(const char* what, Ptr<Collider> other) { heard.push_back(what + (" " + other->object->name)); }

    void OnTriggerEnter(Ptr<Collider> c) override { Note("enter", c); }

    void OnTriggerExit(Ptr<Collider> c) override { Note("exit", c); }

    void OnContactBegin(Ptr<Collider> c) override { Note("begin", c); }

    void OnContactEnd(Ptr<Collider> c) override { Note("end", c); }

    // Is only counted, since it comes again in later frames and would flood the list of texts.
    void OnTriggerStay(Ptr<Collider>) override { ++framesInside; }

    Texts heard;
    int framesInside = 0;
};
}

TEST_F(PhysicsTest, MovingAnObjectAfterALongRestMovesItsCollider) {
    auto box = Put<BoxCollider>({0, 0, 0});
    auto moveAfterARest = [&](float x) {
        // Twice the needed number of frames, so that the box surely rests before it is moved.
        RunFrames(2 * Rest::framesUntilRest);
        box->object->position.x = x;
    };
    moveAfterARest(10);
    // No frame has run since the move. The ray through the old place has to notice by itself that
    // the box has left.
    EXPECT_EQ(Height(0, 0), -30) << "the old position is free immediately";
    EXPECT_NEAR(Height(10, 0), 0.5f, 1e-3f);

    moveAfterARest(20);
    // Without a query at the old place, a resting object is noticed when its turn comes, which
    // takes at most this many frames.
    RunFrames(Rest::framesBetweenTurns);
    EXPECT_NEAR(Height(20, 0), 0.5f, 1e-3f) << "by now, this resting object has been checked";
    // The last move has ended the rest, so now a single frame is enough.
    box->object->position.x = 30;
    RunFrames(1);
    EXPECT_NEAR(Height(30, 0), 0.5f, 1e-3f) << "it is no longer resting";

    moveAfterARest(40);
    RunFrames(1);
    Ptr<Collider> found[1];
    EXPECT_EQ(Physics::OverlapSphere({40, 0, 0}, 1, -1, found), 1u);
}

TEST_F(PhysicsTest, RaysHitEveryShapeAtItsPosition) {
    auto turned = SceneObject::Create("turned");
    turned->position = {100, 0, 0};
    turned->scale = {2, 2, 2};
    turned->SetAngles({0, 90, 0}); // its z is the world's x
    // Scaled by 2, the box is 2 x 6 x 8 with its centre at y = 2. It reaches from -1 to 5 in
    // height and, as it is turned, from 96 to 104 along x but only from -1 to 1 along z.
    auto box = turned->Add<BoxCollider>([](auto& b) { b.center = {0, 1, 0}, b.size = {1, 3, 4}; });
    Put<SphereCollider>({10, 1, 0}, [](auto& s) { s.radius = 2; });
    Put<CapsuleCollider>({20, 0, 0}, [](auto& c) { c.radius = 1, c.height = 6; });
    Put<CapsuleCollider>({30, 0, 0}, [](auto& c) { c.radius = 1, c.height = 6, c.axis = 0; });
    Put<MeshCollider>({40, 0, 0}, [](auto& m) { m.mesh = Slope(); });
    // This mesh and the next, which is a shadow, lie where the capsule at x = 30 is. If they
    // counted, they could cover it: at x = 32.9 they would be 2.9 high.
    Put<MeshCollider>({30, 0, 0}, [](auto& m) { (m.mesh = Slope())->triangles = {{}}; }); // it has no triangles
    Put<MeshCollider>({30, 0, 0}, [](auto& m) { (m.mesh = Slope())->materials = {New<Material>("Custom/Shadow")}; });
    // Stretched to twice its length, the slope is (64 - 50) / 2 = 7 high at x = 64.
    Put<MeshCollider>({50, 0, 0}, [](auto& m) { m.mesh = Slope(); })->object->scale = {2, 1, 1};

    // The lying capsule ends in a half sphere around x = 32. At 32.9 its height is the root of 1 -
    // 0.9 * 0.9, or 0.4359.
    struct {
        float x, z, height;
    } cases[] = {{100, 0, 5}, {103.9f, 0, 5}, {100, 1.1f, -30}, {10, 0, 3}, {20, 0, 3}, {21.5f, 0, -30}, {30, 0, 1},
        {32.9f, 0, 0.4359f}, {43, 5, 3}, {39, 5, -30}, {64, 5, 7}};
    for (auto& c : cases) EXPECT_NEAR(Height(c.x, c.z), c.height, 1e-3f) << c.x << " " << c.z;

    EXPECT_NEAR(box->WorldBounds().min.x, 96, 1e-3f);
    EXPECT_NEAR(box->WorldBounds().max.y, 5, 1e-3f);
    auto side = Physics::Raycast({{90, 1, 0}, {1, 0, 0}}, 100, -1);
    ASSERT_TRUE(side);
    EXPECT_EQ(side->collider, box);
    EXPECT_NEAR(side->distance, 6, 1e-3f);
    EXPECT_NEAR(side->normal.x, -1, 1e-3f);
    // The box begins 6 ahead, so a length of 5 is too short, and a length of 0 finds nothing
    // either.
    for (float length : {5, 0}) EXPECT_FALSE(Physics::Raycast({{90, 1, 0}, {1, 0, 0}}, length, -1));
    // An infinite length must not spoil the computation of the distance, but it may cost some
    // precision.
    EXPECT_NEAR(Physics::Raycast({{90, 1, 0}, {1, 0, 0}}, INFINITY, -1).value().distance, 6, 0.01f);
    EXPECT_FALSE(Physics::Raycast({{100, 1, 0}, down}, 1, -1)) << "the ray starts inside the box";
}

TEST_F(PhysicsTest, CollidersFollowChangesOfPositionLayerAndState) {
    auto box = Put<BoxCollider>({0, 5, 0});
    EXPECT_NEAR(Height(0, 0), 5.5f, 1e-3f);
    box->object->position = {3, 7, 0}; // changes to new colliders are noticed immediately
    EXPECT_NEAR(Height(3, 0), 7.5f, 1e-3f);
    EXPECT_EQ(Height(0, 0), -30);
    RunFrames(3);
    EXPECT_NEAR(Height(3, 0), 7.5f, 1e-3f);
    // Half of the new height of 3 is added to the position: 7 + 1.5 = 8.5.
    box->size = {1, 3, 1};
    box->object->layer = 4;
    RunFrames(1);
    EXPECT_NEAR(Height(3, 0), 8.5f, 1e-3f);
    // This mask has all layers but the fourth, and the next one has only that.
    EXPECT_EQ(Height(3, 0, ~(1 << 4)), -30);
    EXPECT_NEAR(Height(3, 0, 1 << 4), 8.5f, 1e-3f);
    // No frame runs between these changes and the rays, so the layer has to be compared at the
    // time of the query.
    box->object->layer = 5;
    EXPECT_NEAR(Height(3, 0, 1 << 5), 8.5f, 1e-3f);
    box->object->layer = 6;
    EXPECT_EQ(Height(3, 0, 1 << 5), -30) << "its last layer";
    box->SetEnabled(false);
    EXPECT_EQ(Height(3, 0), -30);
    // A collider that is switched off has no bounds, and its own Raycast, which bypasses the
    // search through the scene, misses too.
    EXPECT_TRUE(box->WorldBounds().Empty());
    EXPECT_FALSE(box->Raycast({{3, 35, 0}, down}, 40));
}

TEST_F(PhysicsTest, FindsAllHitsSweepsAndOverlaps) {
    // The boxes reach from 0.5 to 1.5, 2.5 to 3.5 and 4.5 to 5.5. The slope is at -8 + 5 = -3
    // below them, so a ray down the middle has four hits.
    for (float y : {1, 3, 5}) Put<BoxCollider>({0, y, 0});
    Put<MeshCollider>({-5, -8, -5}, [](auto& m) { m.mesh = Slope(); });
    RayHit hits[20];
    EXPECT_EQ(Physics::RaycastAll({{0, 35, 0}, down}, 40, -1, hits), 4u);
    // The size of the span limits the number of hits, and nothing may be written beyond it.
    EXPECT_EQ(Physics::RaycastAll({{0, 35, 0}, down}, 40, -1, std::span(hits).first(2)), 2u);

    auto swept = Physics::SphereCast({{0.8f, 35, 0}, down}, 0.4f, 40, -1); // a ray would miss the boxes
    ASSERT_TRUE(swept);
    EXPECT_NEAR(swept->point.x, 0.5f, 1e-2f);
    // The sphere's centre passes the box's edge at a distance of 0.8 - 0.5 = 0.3. With a radius of
    // 0.4, it touches the edge when it is still about 0.26 above it.
    EXPECT_NEAR(swept->distance, 35 - 5.5f - std::sqrt(0.4f * 0.4f - 0.3f * 0.3f), 0.04f);
    auto leaves = Physics::SphereCast({{0, 5, 0}, down}, 0.4f, 40, -1); // the box that it starts in doesn't stop it
    ASSERT_TRUE(leaves);
    EXPECT_NEAR(leaves->point.y, 3.5f, 1e-2f);

    auto all = Physics::SphereCastAll({{0, 5, 0}, down}, 0.4f, 40, -1);
    ASSERT_EQ(all.size(), 3u) << "the slope only once, and not the box that it starts in";
    // The sphere stops with its centre at 3.5 + 0.4 = 3.9, which is 1.1 below its start.
    EXPECT_NEAR(all[0].distance, 1.1f, 0.04f);
    EXPECT_NEAR(all[1].point.y, 1.5f, 1e-2f);
    // The slope rises towards +x at 45 degrees, so its normal leans to -x.
    EXPECT_NEAR(all[2].normal.x, -std::sqrt(0.5f), 0.02f);

    Ptr<Collider> found[10];
    // From y = 2, the boxes below and above are both 0.5 away.
    EXPECT_EQ(Physics::OverlapSphere({0, 2, 0}, 0.6f, -1, found), 2u);
    EXPECT_EQ(Physics::OverlapSphere({0, 9, 0}, 0.6f, -1, found), 0u);
}

TEST_F(PhysicsTest, ReportsTriggersAndContacts) {
    auto door = Put<BoxCollider>({0, 0, 0}, [](auto& b) { b.isTrigger = true; });
    door->object->name = "door";
    auto hears = door->object->Add<ContactListener>();
    // It overlaps the door and would add a text to the list if resting neighbours were reported.
    Put<BoxCollider>({-0.5f, 0.5f, 0}); // no contact, because neither of them moves
    auto walker = SceneObject::Create("walker");
    walker->position = {5, 0, 0};
    walker->Add<RigidBody>();
    auto foot = SceneObject::Create("foot", walker);
    foot->Add<SphereCollider>();
    auto walks = walker->Add<ContactListener>();
    auto wall = Put<BoxCollider>({-5, 0, 0});
    wall->object->name = "wall";

    RunFrames(1);
    EXPECT_EQ(hears->heard, Texts());
    walker->position = {0.9f, 0, 0};
    RunFrames(2);
    // The door is told of the collider that entered, which is the foot, although the body belongs
    // to its parent.
    EXPECT_EQ(hears->heard, Texts{"enter foot"});
    EXPECT_EQ(walks->heard, Texts{"enter door"}); // the body is notified of the contacts of its parts
    // A trigger that is switched off has to report the exit, or the listeners would believe that
    // the foot is still inside.
    door->SetEnabled(false);
    RunFrames(1);
    EXPECT_EQ(hears->heard.back(), "exit foot");
    walker->position = {-4.2f, 0, 0};
    RunFrames(2);
    walker->position = {-9, 0, 0};
    RunFrames(2);
    EXPECT_EQ(walks->heard, (Texts{"enter door", "exit door", "begin wall", "end wall"}));
    walker->position = {-5, 0, 0};
    // From here on, the wall on layer 9 meets only colliders of the same layer. The walker stands
    // in the middle of it, yet no fifth text may arrive.
    Physics::IsolateLayer(9);
    wall->object->layer = 9;
    DestroyNow(door->object);
    RunFrames(2);
    EXPECT_EQ(walks->heard.size(), 4u);
    // The change of the layer alone has to start the contact, so pairs can't be checked only when
    // something moves.
    foot->layer = 9; // without moving
    RunFrames(2);
    EXPECT_EQ(walks->heard.back(), "begin wall");
}

// The moving box overlaps both a solid tile and a trigger. Only the trigger may hear of it.
TEST_F(PhysicsTest, AKinematicBodyActivatesTriggersButPushesNothing) {
    Put<BoxCollider>({0, 0, 0})->object->Add<RigidBody>([](auto& body) { body.kinematic = true; });
    auto tile = Put<BoxCollider>({0, -0.8f, 0})->object->Add<ContactListener>();
    auto pond = Put<BoxCollider>({0.8f, 0, 0}, [](auto& b) { b.isTrigger = true; })->object->Add<ContactListener>();
    RunFrames(4);
    EXPECT_EQ(tile->heard, Texts());
    EXPECT_EQ(pond->heard, Texts{"enter thing"});
    EXPECT_EQ(pond->framesInside, 3);
}

TEST_F(PhysicsTest, PointsAndCirclesHitTheTouchBoxesOnTheScreen) {
    auto root = SceneObject::Create("root")->Add<UIRoot>()->object; // 1280 x 720, the centre at 640, 360
    auto put = [&](const char* name, float x, int layer) {
        auto o = SceneObject::Create(name, root);
        o->position = {x, 0, 0};
        o->layer = layer;
        o->Add<TouchBox>([](auto& b) { b.size = {100, 100, 0}; });
        return o;
    };
    // On the screen, the boxes reach from 590 to 690 and from 890 to 990 in x, and both from 310
    // to 410 in y.
    auto middle = put("middle", 0, 1), right = put("right", 300, 2);
    EXPECT_EQ(ScreenCasts::At({640, 400}, 1 << 1), middle);
    // The point is in the middle box but the mask asks for the other layer, and 411 is just above
    // the box.
    EXPECT_FALSE(ScreenCasts::At({640, 400}, 1 << 2) || ScreenCasts::At({640, 411}, -1));
    // The circle starts inside the middle box, which doesn't count, and touches the right one
    // after 890 - 640 - 20 = 230. A length of 200 is therefore too short.
    auto hit = ScreenCasts::CastCircle({640, 360}, {1, 0}, 20, 600, -1);
    ASSERT_TRUE(hit);
    EXPECT_EQ(hit->object, right);
    EXPECT_NEAR(hit->point.x, 890, 0.2f);
    EXPECT_FALSE(ScreenCasts::CastCircle({640, 360}, {1, 0}, 20, 200, -1));
    EXPECT_FALSE(ScreenCasts::CastCircle({640, 360}, {0, 1}, 20, 600, -1));
}

TEST_F(PhysicsTest, FlatBodiesFlyAndFall) {
    auto body = Put<FlatBody>({0, 0, 0}, [](auto& b) { b.mass = 2; });
    // An impulse of 4 at a mass of 2 gives a speed of 2 to the side. Upwards it is 4.905, which
    // gravity of 9.81 turns into a height of 0 after one second.
    body->AddImpulse({4, 9.81f, 0});
    Run(1);
    EXPECT_NEAR(body->object->position.x, 2, 0.1f);
    EXPECT_NEAR(body->object->position.y, 0, 0.2f); // up and down again
}
}
