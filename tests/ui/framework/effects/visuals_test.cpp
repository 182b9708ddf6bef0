/*
 * Runs the effect and layout components in a small scene and compares what they show, or where
 * they stand, with values worked out by hand. Most tests build an object, set its public fields,
 * let a few frames pass and then read the result, because the components do their work during
 * frames. The radar chart is drawn straight into a canvas instead.
 */
#include "engine/render/camera.h"
#include "engine/render/flat/canvas.h"
#include "engine/render/library.h"
#include "engine/render/mesh_renderer.h"
#include "engine/render/screen.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_root.h"
#include "screen_test.h"
#include "ui/framework/effects/t_polygon_sprite.h"
#include "ui/framework/effects/t_sprite_animation.h"
#include "ui/framework/layout/look_at_camera.h"
#include "ui/framework/layout/t_anchor.h"
#include "ui/framework/layout/t_follow_object.h"
#include "world/objects/physical_object.h"

namespace {
struct VisualsTest : ScreenTest {};

TEST_F(VisualsTest, ASpriteSheetPlaysTheFramesOfItsSets) {
    using enum TSpriteAnimation::PlayMode;
    using enum TSpriteAnimation::LoopMode;
    // Frames are numbered through the whole sheet: with 3, 5 and 1 frames per set, set 1 starts at
    // frame 3 and set 2 is frame 8 alone. PingPong does not repeat the frame at which it turns.
    struct {
        TSpriteAnimation::PlayMode play;
        TSpriteAnimation::LoopMode loop;
        int set;
        std::vector<int> shown;
    } cases[] = {
        {Loop, Forward, 0, {0, 1, 2, 0, 1, 2, 0}},
        {Loop, Forward, 1, {3, 4, 5, 6, 7, 3, 4}},
        {Loop, PingPong, 0, {0, 1, 2, 1, 0, 1, 2}},
        {Loop, PingPong, 2, {8, 8, 8, 8, 8, 8, 8}},
        {Once, Forward, 0, {0, 1, 2, 2, 2, 2, 2}},
    };
    for (auto& c : cases) {
        auto sheet = SceneObject::Create("Fire")->Add<TSpriteAnimation>([&](auto& s) {
            s.spriteTexture = New<gfx::Image>(4, 2);
            s.framesPerSet = {3, 5, 1};
            s.tilingX = 4;
            s.tilingY = 3;
            s.frameTime = 0.09f;
            s.playMode = c.play;
            s.loopMode = c.loop;
            s.currentSet = c.set;
        });
        std::vector<int> shown;
        // The first frame takes no time, so the starting picture is recorded before the clock
        // moves. After that, each pass must advance by one picture.
        for (RunFrames(1, 0); shown.size() < 7; RunFrames(1)) shown.push_back(sheet->CurrentFrame());
        EXPECT_EQ(shown, c.shown) << &c - cases;
        DestroyNow(sheet->object);
    }
    auto sheet = SceneObject::Create("Smoke")->Add<TSpriteAnimation>([&](auto& s) {
        s.spriteTexture = New<gfx::Image>(4, 2);
        s.framesPerSet = {6, 2};
        s.tilingX = 4;
        s.tilingY = 2;
        s.fps = 10;
        s.playMode = Once;
        s.autoDestruct = true;
        s.tilingDirection = TSpriteAnimation::TilingDirection::TopToBottom;
    });
    RunFrames(1, 0);
    // A step is slightly longer than the 0.1 s of a picture, so rounding cannot hold one back.
    // Five steps lead to frame 5, which is column 1, row 1 of the 4 by 2 sheet. Hence x = 1/4, and
    // y = 0 because the second row from the top is the lowest.
    RunFrames(5, 0.101f);
    auto look = sheet->Get<MeshRenderer>()->materials[0];
    EXPECT_EQ(look->GetTextureOffset(Material::MainTexture), (Vec2{0.25f, 0}));
    EXPECT_EQ(look->GetTextureScale(Material::MainTexture), (Vec2{0.25f, 0.5f}));
    RunFrames(1, 0.101f);
    EXPECT_FALSE(sheet) << "it is deleted after its last picture";
}

TEST_F(VisualsTest, ARadarChartShowsItsValues) {
    TPolygonSprite chart;
    chart.spriteName = "White";
    chart.PointsCount = 3;
    // The centre is (50, 50) and the radius 50. The first corner points up to y = 100. The second
    // value is held to 1, so its corner lies at x = 50 + 50 * 0.866 = 93.3 and y = 50 - 50 * 0.5 =
    // 25.
    chart.NormalizedValue = {1, 2, 0};
    gfx::Canvas canvas;
    canvas.place = {1, 0, 0, 1, 0, 0};
    chart.Draw(canvas, {0, 0, 100, 100}, {});
    ASSERT_EQ(canvas.vertices.size(), 18u);
    float left = 1e9f, right = 0, low = 1e9f, high = 0;
    for (auto& v : canvas.vertices) {
        left = std::min(left, v.x), right = std::max(right, v.x);
        low = std::min(low, v.y), high = std::max(high, v.y);
    }
    EXPECT_NEAR(high, 100, 0.1f);
    EXPECT_NEAR(right, 93.3f, 0.1f);
    EXPECT_NEAR(low, 25, 0.1f);
    EXPECT_NEAR(left, 50, 0.1f) << "the value of the third corner is 0";
    chart.NormalizedValue.pop_back();
    // The canvas still holds the first drawing, so an unchanged count means that this call added
    // no vertices.
    chart.Draw(canvas, {0, 0, 100, 100}, {});
    EXPECT_EQ(canvas.vertices.size(), 18u) << "without three values, nothing is drawn";
}

TEST_F(VisualsTest, AnAnchorMovesItsObjectToASideOfItsContainer) {
    Screen->width = 1280;
    Screen->height = 720;
    auto root = WidgetManager::Instance().GetUIRoot()->object;
    auto box = Instantiate(ParseTemplate("Box 100,20\n  Back @SpriteView size=100,41\n  Pin 0,7"), root);
    auto pin = box->Find("Pin");
    // Back is centred at (100, 20) and 100 wide. Its left edge is at 50, and half its width more
    // gives 100. Its right edge is at 150, and -3 gives 147. Without a container the screen
    // counts, whose lower left corner is (-640, -360).
    struct {
        const char* container;
        Pivot side;
        Vec2 relative, offset;
        Vec3 at;
    } cases[] = {
        {"Back", Pivot::Left, {0.5f, 0}, {}, {100, 20, 0}},
        {"Back", Pivot::TopRight, {}, {-3, 0}, {147, 40, 0}}, // 20.5 is rounded to the even number
        {nullptr, Pivot::BottomLeft, {}, {10, 10}, {-630, -350, 0}},
    };
    for (auto& c : cases) {
        auto anchor = pin->Add<TAnchor>([&](auto& a) {
            a.container = c.container ? box->Find(c.container) : nullptr;
            a.side = c.side;
            a.relativeOffset = c.relative;
            a.pixelOffset = c.offset;
            a.ignoreSafeArea = true;
        });
        RunFrames(1);
        EXPECT_EQ(pin->WorldPosition() - root->WorldPosition(), c.at) << &c - cases;
        pin->position = {};
        RunFrames(1);
        EXPECT_EQ(pin->position, Vec3()) << "it moves the object only once";
        // The same pin serves the next case, so this anchor has to go before another is added.
        DestroyNow(anchor);
    }
}

TEST_F(VisualsTest, AFollowerStaysOnTheScreenAndIsHiddenWithItsTarget) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>([](auto& c) { c.main = true; });
    camera->object->position = {0, 0, -10};
    auto thing = SceneObject::Create("Thing");
    thing->Add<PhysicalObject>();
    auto follower = SceneObject::Create("Popup", WidgetManager::Instance().GetUIRoot()->object)->Add<TFollowObject>();
    follower->Target = thing;
    follower->height = 0;
    RunFrames(2);
    EXPECT_LT(Length(follower->object->position), 1);
    // The target is now far below the screen. Its x is -1/100 of its y, and the popup keeps that
    // ratio at the edge: with a lower edge at -360, x would be 3.6.
    thing->position = {4, -400, 0};
    RunFrames(1);
    auto safe = WidgetManager::Instance().GetSafeRect({});
    EXPECT_NEAR(follower->object->position.y, safe.y, 1);
    EXPECT_NEAR(follower->object->position.x, -safe.y / 100, 1) << "on the line to the middle of the screen";
    thing->SetActive(false);
    RunFrames(1);
    EXPECT_FALSE(follower->object->ActiveSelf());
    // The follower has hidden its own object, yet it must still notice that the target is back.
    thing->SetActive(true);
    RunFrames(1);
    EXPECT_TRUE(follower->object->ActiveSelf());
}

TEST_F(VisualsTest, ACardTurnsTheChosenSideToTheCamera) {
    auto camera = SceneObject::Create("Camera")->Add<Camera>([](auto& c) { c.main = true; });
    camera->object->position = {3, 4, -10};
    camera->object->LookAt({});
    auto card = SceneObject::Create("Card")->Add<LookAtCamera>();
    card->cameraLookAt = true;
    // The card stands at the origin, so the camera's position is also the direction from the card
    // to the camera.
    Vec3 towards = Normalized(camera->object->position);
    using enum LookAtCamera::AXIS_TYPE;
    for (auto [axis, side] : {std::pair(AXIS_FORWARD, Vec3{0, 0, 1}), {AXIS_BACK, {0, 0, -1}}, {AXIS_RIGHT, {1, 0, 0}},
             {AXIS_LEFT, {-1, 0, 0}}, {AXIS_UP, {0, 1, 0}}, {AXIS_DOWN, {0, -1, 0}}}) {
        card->frontAxis = axis;
        RunFrames(1);
        // Both vectors have length 1, so 0.99 allows about 8 degrees between them.
        EXPECT_GT(Dot(card->object->DirectionToWorld(side), towards), 0.99f) << Name(axis);
    }
}
}
