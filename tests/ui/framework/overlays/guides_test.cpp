/*
 * Checks the overlays that guide or entertain the player: the pointing finger, guide messages, the
 * long-press ring, the loading spinner and sparkles. They run on simulated time, so each test
 * advances the frames and then looks at what is active, how far it has got or whether it is gone.
 * Pointers turn false once their object is destroyed, and the tests use this to see that an
 * overlay has removed itself.
 */
#include "engine/ui/sparkle_view.h"
#include "ui/block_test.h"
#include "ui/framework/overlays/finger_widget.h"
#include "ui/framework/overlays/guide_message.h"
#include "ui/framework/overlays/loading_progress_widget.h"
#include "ui/framework/overlays/long_press_widget.h"
#include "world/objects/physical_object.h"

namespace {
struct GuidesTest : BlockTest {
    Ptr<FingerWidget> ShowFinger() { return widgets.Show(FingerWidget::Id)->Get<FingerWidget>(); }
};

TEST_F(GuidesTest, TheFingerDragsAnUntouchableCopyFromAWidgetIntoTheTown) {
    auto button = Place("Seed 600,0 +Button id=Coin");
    auto finger = ShowFinger();
    finger->target = button;
    RunFrames(1);
    auto copy = finger->SetDragIcon(button);
    // The copy has just been made from the button at 600,0, which is 1240,360 on the screen. The
    // touch must still find the button, or the copy would block the drag it demonstrates.
    EXPECT_EQ(UITouches->At({1240, 360}), button);

    // Both targets are set to the same thing in the town. The old one is still held after 0.8 s
    // and released by 1.2 s, when the copy has arrived.
    finger->target = finger->oldTarget = SampleThings::SpawnTargetInTown();
    Run(0.8f);
    EXPECT_TRUE(finger->oldTarget);
    Run(0.4f);
    EXPECT_FALSE(finger->oldTarget);
    EXPECT_LT(Length(PointOf(copy)), 1);
}

TEST_F(GuidesTest, TheFingerShowsADragThreeTimesAndDisappears) {
    auto finger = ShowFinger();
    finger->dragMode = true;
    finger->target = Place("Seed +Slot");
    int presses = 0;
    bool wasPressed = false;
    // The loop ends when the finger destroys itself, and the limit of 10 s keeps a finger that
    // never leaves from hanging the test.
    for (float seconds = 0; finger && seconds < 10; seconds += 0.05f) {
        bool isPressed = finger->Find("Child/Finger/Press")->Active();
        // Counts the changes from released to pressed, so a press that lasts several frames counts
        // once.
        presses += isPressed && !std::exchange(wasPressed, isPressed);
        wasPressed = isPressed;
        RunFrames(1, 0.05f);
    }
    EXPECT_EQ(presses, 3);
    EXPECT_FALSE(finger);
}

TEST_F(GuidesTest, TheFingerRepeatsItsDragsWhenTheTargetComesBack) {
    auto finger = ShowFinger();
    auto thing = SampleThings::SpawnTargetInTown();
    thing->Add<PhysicalObject>();
    finger->dragMode = true;
    finger->target = thing;
    Run(2);
    // Losing its target hides the finger but must not destroy it, since it has to resume when the
    // thing is active again.
    thing->SetActive(false);
    Run(1);
    EXPECT_FALSE(finger->object->Active());
    thing->SetActive(true);
    Run(2);
    EXPECT_TRUE(finger->Find("Child/Finger")->Active());
    Run(9);
    EXPECT_FALSE(finger);
}

TEST_F(GuidesTest, AGuideMessageFadesOutOrDisappearsWhenSwitchedOff) {
    auto fading = Place("Guide +GuideMessage"), switched = Place("Guide +GuideMessage");
    auto label = fading->GetInChildren<TextLabel>();
    fading->Get<GuideMessage>()->Play("Coin", /*lifetimeInSec=*/2);
    switched->SetActive(false);
    EXPECT_EQ(label->color.a, 0);
    // The message is still opaque 2.9 s after a Play with a lifetime of 2, so the lifetime doesn't
    // include the whole appearance. By 4.3 s it is gone.
    Run(2.9f);
    EXPECT_EQ(label->color.a, 1);
    EXPECT_FALSE(switched);
    Run(1.4f);
    EXPECT_FALSE(fading);
}

TEST_F(GuidesTest, TheRingOfEachLongPressStartsEmpty) {
    for (int press = 0; press < 2; ++press) {
        auto ring = widgets.Show<LongPressWidget>()->Find("Child/ForeGounnd")->Get<SpriteView>();
        RunFrames(3, 0.05f);
        // Three frames of 0.05 s fill half the ring. Fill left over from the first press would
        // make the second round exceed 0.5.
        EXPECT_FLOAT_EQ(ring->fillAmount, 0.5f);
        widgets.Hide(LongPressWidget::Id);
        RunFrames(1);
    }
}

TEST_F(GuidesTest, TheSpinnerRepeatsItsTwelvePictures) {
    auto spinner = widgets.Show<LoadingProgressWidget>();
    // One very short frame leaves the spinner on its first picture, so eleven steps lead to the
    // twelfth.
    RunFrames(1, 0.01f);
    for (int step = 0; step < 11; ++step) spinner->Next();
    auto sprite = spinner->object->GetInChildren<SpriteView>();
    EXPECT_EQ(sprite->spriteName, "loadingIcon_12");
    RunFrames(1);
    EXPECT_EQ(sprite->spriteName, "loadingIcon_01");
}

TEST_F(GuidesTest, ACelebrationEndsAndSparklesContinue) {
    auto burst = Place("Burst +Celebration")->Get<SparkleView>(), stars = Place("Stars +Sparkles")->Get<SparkleView>();
    EXPECT_EQ(burst->Count(), 40u);
    Run(5);
    EXPECT_EQ(burst->Count(), 0u);
    EXPECT_NEAR(float(stars->Count()), 4, 2);
}
}
