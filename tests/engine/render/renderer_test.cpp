/*
 * Tests the components that put effects, lines, clothes and texts into the world, without looking
 * at drawn pixels. Particle tests let game time pass with Run or RunFrames and then check counts,
 * bounds and whether the effect still exists. Lines and clothes are asked through Collect for the
 * items they would draw for a camera, and texts are measured by their bounds.
 */
#include "engine/render/camera.h"
#include "engine/render/flat/text_mesh.h"
#include "engine/render/library.h"
#include "engine/render/line_renderer.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/particle_system.h"
#include "engine/render/screen.h"
#include "game_test.h"

namespace {
// Applies the common settings first and the caller's last, so a test can override them, for
// example with no emission and a burst instead.
Ptr<ParticleSystem> MakeSmoke(Action<ParticleSystem&> set) {
    return SceneObject::Create("Smoke")->Add<ParticleSystem>([&](auto& p) {
        p.materials = {New<Material>("Particles/Additive")};
        p.minEmission = p.maxEmission = 20;
        p.lifetime = {0.5f, 0.5f};
        set(p);
    });
}

TEST_F(GameTest, ParticlesAppearFlyAndDisappear) {
    auto smoke = MakeSmoke([](auto& p) {
        p.velocity = {0, 2, 0};
        p.spread = {};
    });
    smoke->object->SetAngles({0, 0, 90}); // up is now to the left
    Run(1);
    EXPECT_NEAR(float(smoke->Count()), 10, 1) << "20 per second, each for half a second";
    auto bounds = smoke->WorldBounds();
    // At 2 units per second a particle flies 1 unit to the left in its half second. The bounds
    // reach a little beyond that.
    EXPECT_NEAR(bounds.min.x, -1.3f, 0.15f);
    smoke->Stop();
    EXPECT_TRUE(smoke->IsPlaying()) << "some particles are still flying";
    Run(0.6f);
    EXPECT_FALSE(smoke->IsPlaying());
    // Without this limit, 0.4 seconds at 20 per second would give 8 particles, none old enough to
    // disappear.
    smoke->maxParticles = 3;
    smoke->Play();
    Run(0.4f);
    EXPECT_EQ(smoke->Count(), 3u);
    smoke->emits = false;
    smoke->Clear();
    Run(0.2f);
    EXPECT_EQ(smoke->Count(), 0u);
}

TEST_F(GameTest, AnEffectEndsByItself) {
    auto once = MakeSmoke([](auto& p) {
        p.loop = false;
        p.duration = 0.3f;
        p.autoDestruct = true;
    });
    // The last particles appear at about 0.3 seconds and live for 0.5, so the effect has to
    // outlast 0.7 seconds but be gone after 1.
    Run(0.7f);
    EXPECT_TRUE(once);
    Run(0.3f);
    EXPECT_FALSE(once);
}

TEST_F(GameTest, ABurstAppearsWhereTheEffectWasMovedAfterItsCreation) {
    auto puff = MakeSmoke([](auto& p) {
        p.burst = 5;
        p.minEmission = p.maxEmission = 0;
    });
    // The burst must wait for the first frame. If it appeared during creation, its particles would
    // stay near x = 0.
    puff->object->position = {30, 0, 0};
    RunFrames(2);
    EXPECT_EQ(puff->Count(), 5u);
    EXPECT_NEAR(puff->WorldBounds().Center().x, 30, 0.2f);
}

TEST_F(GameTest, AnEffectCanWaitUntilItIsPlayed) {
    auto waiting = MakeSmoke([](auto& p) {
        p.playsAtOnce = false;
        p.autoDestruct = true;
    });
    // Having no particles must not count as having ended, or autoDestruct would remove the effect
    // before its first Play.
    Run(0.3f);
    ASSERT_TRUE(waiting);
    EXPECT_EQ(waiting->Count(), 0u);
    waiting->Play();
    Run(0.3f);
    EXPECT_GT(waiting->Count(), 0u);
}

TEST_F(GameTest, ALineAlwaysFacesTheCamera) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    auto line = SceneObject::Create("Line")->Add<LineRenderer>([](auto& l) {
        l.materials = {New<Material>("Particles/Additive")};
        l.points = {{-1, 0, 5}, {1, 0, 5}};
        l.startWidth = l.endWidth = 0.5f;
    });
    std::vector<DrawItem> items;
    line->Collect(*camera, items);
    ASSERT_EQ(items.size(), 1u);
    // The line runs along y = 0 with a width of 0.5, so facing the camera it covers y = -0.25 to
    // 0.25 and has no depth.
    auto shown = items[0].place * items[0].mesh->LocalBounds();
    EXPECT_LT(Length(shown.min - Vec3{-1, -0.25f, 5}), 1e-4f);
    EXPECT_LT(Length(shown.max - Vec3{1, 0.25f, 5}), 1e-4f);
}

TEST_F(GameTest, ClothesAreSimplerOnACharacterFarAwayAndSoonerAtALowQuality) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>();
    auto clothes =
        SceneObject::Create("Clothes")->Add<SkinnedMeshRenderer>([](auto& s) { s.mesh = Library::Model("Dungarees"); });
    auto isSimpleAt = [&](float distance) {
        clothes->object->position = {0, 0, distance};
        std::vector<DrawItem> items;
        clothes->Collect(*camera, items);
        return items.at(0).mesh == clothes->mesh->far.get();
    };
    constexpr float near = 3, halfway = 10, far = 100;
    EXPECT_FALSE(isSimpleAt(halfway));
    EXPECT_TRUE(isSimpleAt(far));
    Screen->quality = 0;
    EXPECT_FALSE(isSimpleAt(near));
    EXPECT_TRUE(isSimpleAt(halfway));
    // The quality is still 0 here, where the same distance has just given the simple mesh on the
    // screen.
    camera->targetTexture = New<RenderTexture>(Screen->width, Screen->height);
    EXPECT_FALSE(isSimpleAt(halfway)) << "portraits don't depend on the quality";
}

TEST_F(GameTest, ATextCanBePlacedInTheWorld) {
    auto text = SceneObject::Create("Plate")->Add<TextMesh>([](auto& t) {
        t.text = "Anna";
        t.fontSize = 50;
        t.unit = 0.01f;
    });
    auto size = text->WorldBounds().Size();
    EXPECT_NEAR(size.y, 0.6f, 0.1f);
    // The colour tags take up no room: the longest line shows eight letters instead of four, and
    // there are two lines instead of one.
    text->text = "Anna[FF0000]Anna[-]\nAnna";
    auto more = text->WorldBounds().Size();
    EXPECT_NEAR(more.x, 2 * size.x, 0.1f);
    EXPECT_NEAR(more.y, 2 * size.y, 0.1f);
    text->text = "";
    EXPECT_TRUE(text->WorldBounds().Empty());
}
}
