/*
 * Checks helpers that convert points between screen pixels, UI units and the town, place popups,
 * shrink pictures and limit the lines of a text. UI units count from the middle of the screen,
 * pixels from its corner. The tests call the helpers directly and add cameras, widgets or frames
 * where a helper needs them.
 */
#include "engine/render/camera.h"
#include "engine/render/image.h"
#include "engine/render/screen.h"
#include "engine/ui/text_input.h"
#include "engine/ui/ui_root.h"
#include "screen_test.h"
#include "ui/framework/gui_util.h"

namespace gui_util {
using namespace GUIUtil;

struct GUIUtilTest : ScreenTest {};

TEST_F(GUIUtilTest, PointsAreConvertedBetweenTheScreenTheUIAndTheTown) {
    Screen->width = 1920;
    Screen->height = 1080;
    EXPECT_EQ(ScreenPointToUIScreen({960, 540}), Vec2());
    // Here 1.5 pixels make one UI unit: (1920 - 960) / 1.5 = 640 and (1080 - 540) / 1.5 = 360.
    EXPECT_EQ(ScreenPointToUIScreen({1920, 1080}), (Vec2{640, 360}));
    EXPECT_EQ(UIScreenPointToScreen({640, 360}), (Vec2{1920, 1080}));
    RunFrames(1);
    Vec3 corner = WidgetManager::Instance().GetCamera()->ScreenToWorld({1920, 1080, 0});
    EXPECT_NEAR(Length(UIWorldToUIScreenPoint(corner) - Vec2{640, 360}), 0, 0.01f);
    auto camera = SceneObject::Create("camera")->Add<Camera>();
    camera->main = true;
    EXPECT_NEAR(Length(TownWorldToUIScreenPoint({0, 0, 5})), 0, 0.01f);
    Ray ray = UIScreenPointToRay({320, 0});
    // Every point of the ray projects to the same UI point, so the distance of 7 is arbitrary.
    Vec2 back = TownWorldToUIScreenPoint(ray.At(7));
    EXPECT_NEAR(back.x, 320, 0.1f);
    EXPECT_TRUE(IsInScreen({0, 0, 5}));
    EXPECT_FALSE(IsInScreen({0, 0, -5})) << "behind the camera";
    EXPECT_FALSE(IsInScreen({50, 0, 5}));
}

TEST_F(GUIUtilTest, APopupIsPlacedAboveItsWidgetOrBesideIt) {
    struct {
        Vec3 target;
        Vec2 popup;
    } cases[] = {
        {{0, 0, 0}, {0, 100}},                                      // above: half of both heights
        {{0, 300, 0}, {-150, 300}},                                 // no room above: on the left
        {{-560, 300, 0}, {-410, 300}}, {{590, 330, 0}, {540, 230}}, // on the right; below, moved onto the screen
    };
    auto root = WidgetManager::Instance().GetUIRoot()->object;
    auto target = SceneObject::Create("target", root);
    target->Add<SpriteView>()->size = {100, 100, 0};
    for (auto& [at, popup] : cases) {
        target->position = at;
        EXPECT_EQ(UIWorldToUIScreenPoint(GetOptimalPosition(target, {200, 100})), popup);
    }
}

TEST_F(GUIUtilTest, TheMiddleOfAPictureFillsItsThumbnail) {
    gfx::Image source(100, 50);
    for (int x = 0; x < 100; ++x)
        for (int y = 0; y < 50; ++y) {
            source.At(x, y)[0] = x >= 25 && x < 75 ? 200 : 0;
            source.At(x, y)[1] = x % 2 ? 200 : 0; // stripes that are too fine for the thumbnail
        }
    // The crop keeps the middle 50 columns, 25 to 74, where the first channel is 200 throughout.
    // Each thumbnail pixel covers five of them, two or three of which are bright stripes, so
    // averaging gives 80 or 120. Picking single columns would give 0 or 200.
    auto small = ResizeAndCrop(source, 10, 10);
    EXPECT_EQ(small->width, 10);
    for (int x = 0; x < 10; ++x) {
        EXPECT_EQ(small->At(x, 5)[0], 200) << x;
        EXPECT_NEAR(small->At(x, 5)[1], 100, 20) << x;
    }
}

TEST_F(GUIUtilTest, ExtraLinesAreJoinedToTheLastOne) {
    EXPECT_EQ(ReplaceEnterKeyString("a\nb\nc", 2), "a\nbc");
    EXPECT_EQ(ReplaceEnterKeyString("a\nb\nc", 1), "abc");
    EXPECT_EQ(ReplaceEnterKeyString("a\nb", 2), "a\nb");
    auto input = Instantiate(ParseTemplate("Name @TextInput label=Label\n  Label @TextLabel"))->Get<TextInput>();
    input->value = "a\nb";
    // The text has two lines. If three are allowed, the key may still start a new one; if two are
    // allowed, it submits.
    EXPECT_EQ(CheckReturnKeyType(input, 3), 1);
    EXPECT_EQ(input->returnKey, TextInput::ReturnKey::NewLine);
    CheckReturnKeyType(input, 2);
    EXPECT_EQ(input->returnKey, TextInput::ReturnKey::Submit);
}
}
