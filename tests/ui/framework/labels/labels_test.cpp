/*
 * Checks the components that fill labels and pictures: countdowns, titles, localized captions and
 * textures, and the hint of an input field. Much of it concerns timing, namely whether a text is
 * there at once, after a frame, or survives later frames. The countdown tests move the local clock
 * by hand, and the server clock advances along with it.
 */
#include "core/game/server_clock.h"
#include "engine/assets/assets.h"
#include "engine/ui/text_input.h"
#include "ui/block_test.h"
#include "ui/framework/labels/t_timer.h"
#include "ui/framework/labels/t_widget_title.h"
#include "ui/framework/labels/widget_title.h"

namespace {
struct LabelsTest : BlockTest {
    // The frame itself takes no time, so a timer can learn of the change from the clock alone.
    static void Pass(double seconds) {
        LocalClock::Set(LocalClock::Now() + Seconds(seconds));
        RunFrames(1, 0);
    }
};

TEST_F(LabelsTest, ACountdownUsesTheServersClockAndReportsItsEndOnce) {
    ServerClock->Set(LocalClock::Now() + Hours(5));
    auto timer = Place("Timer +Countdown")->Get<TTimer>();
    int ended = 0;
    timer->onTimeOut = [&] { ++ended; };
    // The server is five hours ahead, so counting by the local clock would show hours. Of the 61.5
    // s, 1.5 s and then 0.5 s remain after the two steps below; whole seconds are rounded down,
    // except that the last one stays "1s" until it is over.
    timer->StartTimer(ServerClock->Now() + Seconds(61.5));
    EXPECT_EQ(TextsOn(timer->object), Texts{"1m 1s"});
    Pass(60);
    Pass(1);
    EXPECT_EQ(TextsOn(timer->object), Texts{"1s"}) << "even in the last second";
    Pass(1);
    // The time is already up, and this extra step would reveal a second report.
    Pass(1);
    EXPECT_EQ(ended, 1);
    EXPECT_FALSE(timer->object->Active());

    timer->StartTimer(LocalClock::Now() + Seconds(9), /*isLocalTime=*/true);
    timer->StopTimer();
    EXPECT_FALSE(timer->object->Active());
    Pass(10);
    EXPECT_EQ(ended, 1);
    // An end that has already come is reported within the call, without waiting for a frame.
    timer->StartTimer(ServerClock->Now());
    EXPECT_EQ(ended, 2);
}

TEST_F(LabelsTest, ATitleShowsItsLatestTextEvenIfThatWasSetBeforeItsStart) {
    auto screen = Place("Screen off\n  Title +BrightCaption id=Mail_Title @TWidgetTitle");
    auto title = screen->GetInChildren<TWidgetTitle>();
    title->Text = "Bakery";
    screen->SetActive(true);
    RunFrames(1);
    EXPECT_EQ(TextsOn(screen), (Texts{"Bakery", "Bakery"}));
    title->StringID = "Coin";
    title->Text = "";
    RunFrames(1);
    EXPECT_EQ(TextsOn(screen), (Texts{"Coins", "Coins"}));
    title->Text = "Bakery";
    // The ID is the one the title already had, but assigning it again must still replace the text.
    title->StringID = "Coin";
    EXPECT_EQ(title->label->text, "Coins");

    auto plain = Place("Plain @WidgetTitle\n  Title @TextLabel\n  Shadow @TextLabel");
    plain->Get<WidgetTitle>()->SetLocalizedString("Heart");
    EXPECT_EQ(TextsOn(plain), (Texts{"Hearts", "Hearts"}));
}

TEST_F(LabelsTest, ACaptionHasItsTextInTheFrameThatSwitchesItOn) {
    auto caption = Place("Caption off @TextLabel @TLocalizedString stringID=Coin");
    caption->SetActive(true);
    EXPECT_EQ(TextsOn(caption), Texts{"Coins"});
    caption->Get<TextLabel>()->text = "Sold out"; // by the screen that is just opening
    // The caption fills its label while it is switched on. If it did so again in a later frame, it
    // would overwrite the text set here.
    RunFrames(2);
    EXPECT_EQ(TextsOn(caption), Texts{"Sold out"});
}

TEST_F(LabelsTest, ATextTakesValuesFromOtherComponents) {
    // A value is read by field name, even from an object that is off, and numbers become text. An
    // unknown field gives a blank. The caption without an ID empties its label, so "old" does not
    // appear.
    auto screen = Place(R"(Screen
  Source  off @TextLabel text=Anna fontSize=17
  Name    @TextLabel @TLocalizedString stringID=LevLock args=[Source,text]
  Number  @TextLabel @TLocalizedString stringID=LevLock args=[Source,fontSize]
  Unknown @TextLabel @TLocalizedString stringID=LevLock args=[Source,nothing]
  Cleared @TextLabel text=old @TLocalizedString)");
    EXPECT_EQ(TextsOn(screen), (Texts{"Lv. Anna", "Lv. 17", "Lv. "}));
}

TEST_F(LabelsTest, APictureComesFromTheFolderOfThePlayersLanguage) {
    auto pictureIn = [&](Language language) {
        Locale::Current() = New<Locale>(language, "");
        return Place("Title @TextureView @TLocalizedTexture textureName=SubTitle.png useLocale")
            ->Get<TextureView>()
            ->texture;
    };
    EXPECT_EQ(pictureIn(Language::en)->pixels, Assets::BuiltIn()->Load<gfx::Image>("en/SubTitle")->pixels);
    EXPECT_TRUE(pictureIn(Language::zh_s)->pixels != pictureIn(Language::en)->pixels);
}

TEST_F(LabelsTest, AHintIsShownInABlankFieldUntilItHasTheFocus) {
    auto form = Place(R"(Form @TInputGuide input=Input/Field guideLabel=Guides/Hint lengthLabel=Guides/Length
  Input    +InputField limit=20
  Guides
    Hint   @TextLabel text=Name
    Length @TextLabel)");
    auto field = form->GetInChildren<TextInput>();
    // Outer spaces do not count towards the length and do not hide the hint. The length is in
    // characters, not bytes.
    for (auto& [value, texts] : {std::pair("  ", Texts{"Name", "0/20"}), {" 安娜 ", {"2/20"}}}) {
        field->Set(value);
        RunFrames(1);
        EXPECT_EQ(TextsOn(form->Find("Guides")), texts);
    }
    field->Set("");
    Tap(field->object);
    EXPECT_EQ(TextsOn(form->Find("Guides")), Texts{"0/20"});
}
}
