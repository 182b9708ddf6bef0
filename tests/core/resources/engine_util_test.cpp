/*
 * Checks helper functions for scene objects, widgets, angles, sizes and encodings. Most tests use
 * a root with one sprite below it, while the touch tests show a panel with a toggle and a slider
 * and tap on both. The helpers accept an object or one of its components, and calls on something
 * destroyed have to pass without effect.
 */
#include "core/locale/locale.h"
#include "core/resources/engine_util.h"
#include "engine/ui/element.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/ui_fixture.h"
#include "foundation/files/singleton_data_asset.h"
#include "foundation/transform_extensions.h"
#include "game_test.h"

namespace EngineUtil {
namespace {
struct EngineUtilTest : GameTest {
    Ptr<SceneObject> root = SceneObject::Create("Root");
    Ptr<SpriteView> sprite = SceneObject::Create("Sprite", root)->Add<SpriteView>();

    // Lists the names in sibling order, with a space after each one.
    std::string Children() const {
        std::string names;
        for (auto& child : ToEnumerable(root)) names += child->name + " ";
        return names;
    }
};

TEST_F(EngineUtilTest, FunctionsTakeObjectsOrComponentsAndIgnoreDestroyedOnes) {
    // Setting one coordinate must leave the other alone, which the sum of both calls, 1, 2, 0,
    // shows.
    SetLocalPositionY(FindChild(root, "Sprite"), 2);
    SetLocalPositionX(sprite, 1);
    EXPECT_EQ(sprite->object->position, (Vec3{1, 2, 0}));
    EXPECT_EQ(GetSceneObjectFullName(sprite), "Root/Sprite");
    EXPECT_EQ(AddComponent<SpriteView>(sprite), sprite);
    Deactivate(root);
    EXPECT_TRUE(IsActive(sprite)) << "it is active itself, unlike its parent";

    auto object = sprite->object;
    // The pointer is kept on purpose, and the calls below receive it after the destruction. The
    // scale is then 1, 1, 1 when asked through the component but Vec3() through the object, so the
    // two are not interchangeable.
    DestroyImmediate(sprite);
    SetLocalPositionX(sprite, 5);
    Activate(root, "Sprite");
    AddChild(root, sprite);
    EXPECT_FALSE(GetComponent<SpriteView>(object) || IsActive(sprite) || FindChild<SpriteView>(root, "Sprite"));
    EXPECT_EQ(GetLocalScale(sprite), (Vec3{1, 1, 1}));
    EXPECT_EQ(GetLocalScale(object), Vec3());
}

TEST_F(EngineUtilTest, ChildrenAreAddedSortedAndCleared) {
    // The order of names depends on the language. By character codes "Sprite" would come before
    // "b", but the expected order is A, b, Sprite.
    Locale::Current() = New<Locale>(Language::en, "");
    root->position = {5, 0, 0};
    root->layer = 3;
    auto stays = SceneObject::Create("b"), snaps = SceneObject::Create("A");
    stays->position = snaps->position = {1, 1, 1};
    // With false the object keeps its place in the world, so its local x becomes 1 - 5 = -4.
    // Without it, the object moves to the parent's origin.
    AddChild(root, stays, false);
    AddChild(root, snaps);
    EXPECT_EQ(stays->WorldPosition(), (Vec3{1, 1, 1}));
    EXPECT_EQ(snaps->WorldPosition(), (Vec3{5, 0, 0}));
    EXPECT_EQ(snaps->layer, 3);
    SortTransform(root);
    EXPECT_EQ(Children(), "A b Sprite ");
    SortTransform(root, ReverseSortByName);
    EXPECT_EQ(Children(), "Sprite b A ");
    ClearChildren(root);
    // The children are detached at once but destroyed later, so the pointer stays valid until a
    // frame has run.
    EXPECT_TRUE(Children().empty() && stays);
    RunFrames(1);
    EXPECT_FALSE(stays);
}

TEST_F(EngineUtilTest, LayoutFunctionsAffectOnlyWidgets) {
    // The root has no widget, so this must not move it.
    SetAnchoredPosition(root, 1, 2);
    EXPECT_EQ(root->position, Vec3());
    SetSizeDelta(sprite, 100, 40);
    // Moves the lower left corner and leaves the upper right one. The sprite reached from -50,-20
    // to 50,20; from -10,-30 to 50,20 it is 60 by 50 with its center at 20,-5.
    SetOffsetMin(sprite, {-10, -30});
    EXPECT_EQ(GetSizeDelta(sprite), (Vec2{60, 50}));
    EXPECT_EQ(GetAnchoredPosition(sprite), (Vec3{20, -5, 0})) << "the upper right corner is still at 50,20";
    // The pivot is one of a few named points, so 0.9 ends up at the top edge.
    SetPivotY(sprite, 0.9f);
    SetPivotX(sprite, 0);
    EXPECT_EQ(sprite->pivot, Pivot::TopLeft);
    SetAlpha(root->Add<LayerPanel>(), 0.5f);
    EXPECT_EQ(root->Get<LayerPanel>()->alpha, 0.5f);
}

struct TouchFlagsTest : UITest {
    TouchFlagsTest() {
        Show("  Panel @LayerPanel\n"
             "    Toggle @SpriteView size=100,100 @Toggle\n"
             "    Slider 200,0 @SpriteView size=100,100 @SlideBar slides\n");
    }
    std::pair<bool, bool> Answers() { // whether the toggle and the slider react to taps
        auto toggle = At("Panel/Toggle")->Get<Toggle>();
        auto slider = At("Panel/Slider")->Get<SlideBar>();
        // Both values are reset first, so that only the taps below can change them.
        toggle->value = false;
        slider->value = 0;
        Tap(0, 0);
        Tap(200, 0);
        return {toggle->value, slider->value > 0};
    }
};

TEST_F(TouchFlagsTest, ControlsAreDisabledIndividuallyOrWithTheirPanel) {
    SetInteractable(At("Panel/Toggle"), false);
    EXPECT_EQ(Answers(), std::pair(false, true));
    SetInteractable(At("Panel"), false);
    EXPECT_EQ(Answers(), std::pair(false, false));
    EXPECT_TRUE(UITouches->At(Pixel(0, 0))) << "it still covers what is behind it";
    // The panel and its controls have separate settings. With the panel enabled again, the
    // slider's own setting is enough to disable it.
    SetInteractable(At("Panel"), true);
    SetInteractable(At("Panel/Toggle"), true);
    SetInteractable(At("Panel/Slider"), false);
    EXPECT_EQ(Answers(), std::pair(true, false));
}

TEST_F(TouchFlagsTest, TouchesPassThroughAPanelWithoutRaycasts) {
    // Unlike a disabled panel, which still catches the touch, this one is not found at all.
    SetRaycasts(At("Panel"), false);
    EXPECT_FALSE(UITouches->At(Pixel(0, 0)));
    SetRaycasts(At("Panel"), true);
    EXPECT_EQ(Answers(), std::pair(true, true));
}

TEST_F(EngineUtilTest, AnglesAreMeasuredClockwiseFromTheTop) {
    // The z coordinate does not count, as in 1, 0, 9, and two equal points give 0.
    const std::pair<Vec3, float> bearings[] = {{{}, 0}, {{1, 0, 9}, 90}, {{0, -1, 0}, 180}, {{-1, 1, 0}, 315}};
    for (auto [end, angle] : bearings) EXPECT_NEAR(GetAngle({}, end), angle, 1e-3);
    // Results lie from 0 up to but not including 360. Adding 360 to -1e-9 rounds to exactly 360 in
    // a float, which has to become 0.
    for (auto [given, angle] : {std::pair(-0.5f, 359.5f), {-360, 0}, {725, 5}, {-1e-9f, 0}})
        EXPECT_EQ(GetAngle(given), angle);
    EXPECT_EQ(GetAngleNormalize(-90), (Vec3{-1, 0, 0}));
    EXPECT_NEAR(GetAngle({}, GetAngleNormalize(200)), 200, 1e-3);
}

TEST_F(EngineUtilTest, FormatsSizesAndConvertsEncodings) {
    // The unit is chosen before rounding: 1048575 bytes are just below 1 MB and therefore appear
    // as 1024.00 KB.
    EXPECT_EQ(GetMemory(1048575) + GetMemory(1048576) + GetMemory(3ll << 29), "1024.00 KB1.00 MB1.50 GB");
    EXPECT_EQ(ToBytes("中", "GBK"), "\xD6\xD0");
    EXPECT_EQ(ToString("\xD6\xD0", "GBK"), "中");
    EXPECT_THROW(ToBytes("a", "no such thing"), std::invalid_argument);
}

struct Tuning : SingletonDataAsset<Tuning> {
    static inline const AssetKind Kind{{".tuning"}, nullptr};
};

TEST_F(EngineUtilTest, ASingletonAssetIsCreatedOnceIfTheGameContainsNone) {
    auto first = Tuning::Instance();
    EXPECT_TRUE(first && first == Tuning::Instance());
}
}
}
