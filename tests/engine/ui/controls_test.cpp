/*
 * Checks the ready-made controls of the UI, such as buttons, sliders, toggles and scroll bars, by
 * touching them as a player would. A test builds widgets from a short template with Show(), moves
 * a finger in the units of the template, and reads the components back by path. Positions are
 * relative to the parent and y grows upwards, so the expected numbers follow from the sizes in the
 * template.
 */
#include "engine/ui/scroll_view.h"
#include "engine/ui/ui_fixture.h"

namespace {
struct ControlsTest : UITest {
    template<class T> Ptr<T> Get(const char* path) { return At(path)->Get<T>(); }
};

TEST_F(ControlsTest, AButtonShowsItsStateByTintingItsColour) {
    Show("  A @SpriteView size=50,50 @PushButton pressedTint=808080 duration=0");
    auto look = Get<SpriteView>("A");
    look->color = {1, 0.5f, 0}; // set by the game
    Press(0, 0);
    // The tint 80 is 128 of 255 in hex, and 1 * 0.502 lies within 0.01 of a half.
    EXPECT_NEAR(look->color.r, 0.5f, 0.01);
    Release();
    EXPECT_EQ(look->color, (Color{1, 0.5f, 0}));
    Get<PushButton>("A")->SetEnabled(false);
    EXPECT_EQ(look->gray, 1);
    // Going off and on while disabled must not make the button forget its normal look, or enabling
    // it would bring back the wrong colour.
    At("A")->SetActive(false);
    At("A")->SetActive(true);
    Get<PushButton>("A")->SetEnabled(true);
    EXPECT_EQ(look->color, (Color{1, 0.5f, 0}));
    EXPECT_EQ(look->gray, 0);
}

TEST_F(ControlsTest, ASliderFollowsTheFingerInSteps) {
    Show(R"(
  Bar      @Element size=200,20 @SlideBar slides steps=5 foreground=Bar/Fill thumb=Bar/Thumb value=0.5
    Fill   @SpriteView size=200,20
    Thumb  @Element size=20,20)");
    auto bar = Get<SlideBar>("Bar");
    int changes = 0;
    bar->onChange = [&] { ++changes; };
    EXPECT_EQ(Get<SpriteView>("Bar/Fill")->size.x, 100);
    // Five steps allow 0, 0.25, 0.5, 0.75 and 1. The bar runs from -100 to 100, so 45 is (45 +
    // 100) / 200 = 0.725 and goes to 0.75. That puts the thumb at 0.75 * 200 - 100 = 50.
    Press(45, 0);
    EXPECT_EQ(bar->value, 0.75f);
    EXPECT_EQ(At("Bar/Thumb")->position.x, 50);
    EXPECT_EQ(At("Bar/Fill")->position.x, -25) << "grows from its left end";
    // 48 is 0.74 and stays on the same step, so onChange isn't called; 500 is beyond the end and
    // gives 1.
    Move(48, 0);
    Move(500, 0);
    Release();
    EXPECT_EQ(bar->value, 1);
    EXPECT_EQ(changes, 2);
    bar->value = 0; // doesn't call onChange
    RunFrames(1);
    EXPECT_FALSE(Get<SpriteView>("Bar/Fill")->Enabled());
    EXPECT_EQ(changes, 2);
}

TEST_F(ControlsTest, OneToggleOfAGroupIsAlwaysOn) {
    Show(R"(
  A -100,0 @Element size=50,50 @Toggle group=1 value mark=A/Mark
    Mark
  B        @Element size=50,50 @Toggle group=1 mark=B/Mark
    Mark
  C 100,0  @Element size=50,50 @Toggle)");
    EXPECT_FALSE(At("B/Mark")->ActiveSelf());
    Tap(0, 0);
    EXPECT_TRUE(At("B/Mark")->ActiveSelf());
    EXPECT_FALSE(Get<Toggle>("A")->value);
    Tap(0, 0);
    EXPECT_TRUE(Get<Toggle>("B")->value) << "one toggle of the group stays on";
    // The second tap, 0.3 seconds after the first, is dropped. The third follows just as soon but
    // counts, so a dropped tap doesn't start the wait anew.
    Tap(100, 0);
    RunFrames(1, 0.3f);
    Tap(100, 0);
    EXPECT_TRUE(Get<Toggle>("C")->value) << "the player taps everything twice";
    RunFrames(1, 0.3f);
    Tap(100, 0);
    EXPECT_FALSE(Get<Toggle>("C")->value) << "the player is quick";
}

TEST_F(ControlsTest, AScrollBarShowsAndMovesTheList) {
    Show(R"(
  List     @LayerPanel size=100,100 @ScrollView movement=Vertical verticalBar=Bar
    Text   0,-150 @Element size=100,400
  Bar      100,0 @SpriteView size=10,100 @ScrollBar vertical slides foreground=Bar/Part
    Part   @SpriteView size=10,100)");
    auto view = Get<ScrollView>("List");
    view->ResetPosition();
    RunFrames(1);
    // The view shows 100 of 400 units, so the part is a quarter of the bar. At the top its middle
    // is at 50 - 12.5 = 37.5, and a finger at 40 grabs it.
    EXPECT_EQ(Get<SpriteView>("Bar/Part")->size.y, 25);
    EXPECT_EQ(At("Bar/Part")->position.y, 37.5f);
    Press(100, 40);
    for (int y = 30; y >= 0; y -= 10) Move(100, float(y));
    Release();
    EXPECT_NEAR(view->ScrollOffset().y, 160, 1) << "40 of 75 units of the bar are 160 of 300 of the text";
    view->SetDragAmount(0, 1);
    EXPECT_EQ(view->ScrollOffset().y, 300);
}

TEST_F(ControlsTest, ImagesAndLettersAppearOneAfterAnother) {
    Show(R"(
  Flash    off @SpriteView spriteName=Flash0 size=10,10 @SpriteLoop framesPerSecond=10
  Text     @TextLabel text=Hello size=100,30 @Typewriter charactersPerSecond=10)");
    auto flash = Get<SpriteLoop>("Flash");
    flash->PlayOnce();
    RunFrames(2);
    EXPECT_EQ(Get<SpriteView>("Flash")->spriteName, "Flash2");
    EXPECT_EQ(Get<TextLabel>("Text")->visibleCharacters, 3);
    RunFrames(5);
    EXPECT_FALSE(At("Flash")->ActiveSelf());
    EXPECT_FALSE(flash->IsPlaying());
    EXPECT_EQ(Get<TextLabel>("Text")->visibleCharacters, -1);
}
}
