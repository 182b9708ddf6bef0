/*
 * Compares a camera's conversions with simple geometry, and then checks which renderers it sees
 * and which ones it even looks at. Both visibility tests change one scene step by step, so each
 * step depends on those before it. Visibility is brought up to date when a frame runs, and
 * components hear only of changes. Objects that have rested out of sight are skipped until
 * something gives a reason to look again, which is why some steps run many frames first.
 */
#include "engine/render/camera.h"
#include "engine/render/in_sight.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/meshes/shapes.h"
#include "engine/render/screen.h"
#include "engine/time/rest.h"
#include "game_test.h"

namespace {
void ExpectNear(Vec3 a, Vec3 b, const char* what) {
    EXPECT_LT(Length(a - b), 1e-3f) << what << ' ' << a.x << ' ' << a.y;
}

Ptr<Camera> MakeCamera(Vec3 at, Vec3 angles) {
    auto o = SceneObject::Create("Camera");
    o->position = at;
    o->SetAngles(angles);
    return o->Add<Camera>();
}

// The expected values are simple geometry: at 45 degrees, the edge of the screen is as far to the side as it is ahead.
TEST_F(GameTest, ACameraConvertsBetweenScreenViewportAndWorld) {
    Screen->width = 800;
    Screen->height = 400;
    auto camera = MakeCamera({10, 0, 0}, {0, 90, 0}); // looks along +x
    camera->fieldOfView = 90;
    const struct {
        Vec3 world, screen;
    } cases[] = {
        {{15, 0, 0}, {400, 200, 5}}, {{15, 5, 0}, {400, 400, 5}}, {{15, 0, -10}, {800, 200, 5}}, // the right is -z
        {{5, 5, 0}, {400, 0, -5}}, // behind the camera, everything is mirrored
    };
    for (auto& c : cases) {
        ExpectNear(camera->WorldToScreen(c.world), c.screen, "to the screen");
        ExpectNear(camera->ScreenToWorld(c.screen), c.world, "and back");
    }
    Ray ray = camera->ScreenToRay({600, 300, 0});
    // The pixel is 200 to the right of the centre and 100 above it. Divided by half the height,
    // 200, that makes 1 and 0.5 for each unit ahead.
    ExpectNear(ray.direction, Normalized({1, 0.5f, -1}), "ray");
    // The depth is compared with itself, so only the place on the screen counts here.
    ExpectNear(camera->WorldToScreen(ray.At(7)), {600, 300, camera->WorldToScreen(ray.At(7)).z}, "along the ray");

    camera->orthographic = true;
    camera->orthographicSize = 2;
    camera->rect = {0.5f, 0, 0.5f, 1}; // the right half: 400 x 400
    // The size of 2 is half the visible height, so 2 units up are 200 pixels, which is the upper
    // edge. The centre of the right half is at x = 600.
    ExpectNear(camera->WorldToScreen({20, 2, 0}), {600, 400, 10}, "part of the screen");
    ray = camera->ScreenToRay({800, 200, 0});
    ExpectNear(ray.direction, {1, 0, 0}, "straight ahead");
    // Rays of an orthographic camera are parallel and differ in their origin: this one starts 2
    // units to the right and 0.3 ahead of the camera.
    ExpectNear(ray.origin, {10.3f, 0, -2}, "from the edge");
    camera->targetTexture = New<RenderTexture>(64, 64);
    // The rect applies to the target as well: its right half reaches from 32 to 64, with the
    // centre at 48.
    ExpectNear(camera->WorldToScreen({20, 0, 0}), {48, 32, 10}, "pixels of the target");
}

struct Watcher : Component {
    int seen = 0, lost = 0;

    void OnBecameVisible() override { ++seen; }

    void OnBecameInvisible() override { ++lost; }
};

TEST_F(GameTest, ComponentsAreNotifiedWhenACameraSeesThem) {
    auto camera = MakeCamera({}, {});
    auto box = SceneObject::Create("box");
    box->layer = 3;
    box->position = {0, 0, 10};
    box->Add<MeshFilter>([](auto& f) { f.mesh = Shapes::Box(); });
    auto renderer = box->Add<MeshRenderer>();
    auto watcher = box->Add<Watcher>();
    const struct {
        const char* what;
        Action<> change;
        bool visible;
    } steps[] = {
        {"ahead", [] {}, true},
        {"aside", [=] { box->position.x = 40; }, false},
        {"the camera has turned", [=] { camera->object->SetAngles({0, 75, 0}); }, true},
        {"a large one reaches into sight",
            [=] {
                // The centre of the box is behind the camera now, but it reaches to x = 20, which
                // is in view. A test of the centre alone would miss it.
                box->position.x = -20;
                box->scale.x = 80;
            },
            true},
        {"its layer is left out", [=] { camera->cullingMask = {~(1u << 3)}; }, false},
        {"back", [=] { camera->cullingMask = {}; }, true},
        {"moved aside after a long rest",
            [=] {
                RunFrames(2 * Rest::framesUntilRest);
                box->position.z = -500;
                // The box rested before this move, so its new place may be noticed only when its
                // turn comes.
                RunFrames(Rest::framesBetweenTurns);
            },
            false},
        {"and back at once", [=] { box->position.z = 10; }, true},
        {"switched off", [=] { renderer->SetEnabled(false); }, false},
    };
    int seen = 0, lost = 0;
    bool before = false;
    for (auto& step : steps) {
        step.change();
        RunFrames(1);
        EXPECT_EQ(renderer->IsVisible(), step.visible) << step.what;
        // Only a change is counted. Two visible steps in a row must not notify the watcher again.
        if (step.visible != before) ++(step.visible ? seen : lost);
        before = step.visible;
        EXPECT_EQ(watcher->seen, seen) << step.what;
        EXPECT_EQ(watcher->lost, lost) << step.what;
    }
}

TEST_F(GameTest, RestingObjectsOutOfSightAreCheckedOnlyIfTheCameraHasMoved) {
    auto camera = MakeCamera({}, {});
    auto box = SceneObject::Create("box");
    box->position = {0, 0, -10};
    box->Add<MeshFilter>([](auto& f) { f.mesh = Shapes::Box(); });
    auto renderer = box->Add<MeshRenderer>();
    // The list may contain renderers that are out of sight, as it only says which ones are worth
    // checking. Comparing with 1 also rules out that one is listed twice.
    auto isLookedAt = [&] { return std::ranges::count(RenderersInSight(*camera), renderer.get()) == 1; };
    RunFrames(1);
    EXPECT_TRUE(isLookedAt()) << "it has just been created";
    RunFrames(2 * Rest::framesUntilRest);
    EXPECT_FALSE(isLookedAt()) << "it rests behind the camera";
    camera->object->SetAngles({0, 180, 0});
    // No frame has run since the turn, so the list can't rely on where the camera was in the last
    // frame.
    EXPECT_TRUE(isLookedAt()) << "the camera has turned to it since the last frame";
    RunFrames(1);
    EXPECT_TRUE(isLookedAt()) << "it is visible";
    camera->object->SetAngles({});
    RunFrames(1);
    EXPECT_FALSE(isLookedAt());
    box->position.z = 10;
    // The camera stands still, so the box that moved is found when its turn comes.
    RunFrames(Rest::framesBetweenTurns);
    EXPECT_TRUE(isLookedAt()) << "it has come into sight";
    box->Get<MeshFilter>()->mesh = nullptr;
    RunFrames(2 * Rest::framesUntilRest);
    // The renderer had nothing to show and was resting. A new mesh has to bring it back without
    // waiting for a turn or even a frame.
    box->Get<MeshFilter>()->mesh = Shapes::Box();
    EXPECT_TRUE(isLookedAt()) << "it shows something again, like a fountain that is turned on";
}
}
