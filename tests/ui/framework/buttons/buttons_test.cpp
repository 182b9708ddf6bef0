/*
 * Taps and holds buttons in a running UI and checks what their helper components do: disabling,
 * asking before crystals are spent, ignoring accidental taps and repeating while held. The widgets
 * are built from text outlines under the UI root. Touches go through the global Input and take
 * effect while frames run, so the tests let frames or seconds pass between a touch and its check.
 */
#include "core/config/game_config.h"
#include "engine/input/input.h"
#include "engine/time/local_clock.h"
#include "engine/ui/scroll_view.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "screen_test.h"
#include "ui/framework/buttons/button_subject.h"
#include "ui/framework/buttons/long_key_target.h"
#include "ui/framework/buttons/long_key_trigger.h"
#include "ui/framework/buttons/t_back_navigation.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/buttons/t_button_text.h"
#include "ui/framework/buttons/t_double_click_button.h"

namespace {
struct ButtonsTest : ScreenTest {
    static Ptr<SceneObject> Make(const std::string& text) {
        return Instantiate(ParseTemplate(text), WidgetManager::Instance().GetUIRoot()->object);
    }

    // Holds the middle of the object for `frames` frames. One more frame runs after the release,
    // so that the UI sees it before the test goes on.
    static void Tap(Ptr<SceneObject> o, int frames = 1) {
        Input->Press(WidgetManager::Instance().GetUIRoot()->ToScreen(o->WorldPosition()));
        RunFrames(frames);
        Input->Release();
        RunFrames(1);
    }
};

TEST_F(ButtonsTest, AButtonIsDisabledByItsConditionsAndByItsSwitch) {
    auto button =
        Make("Go @SpriteView size=100,50 @PushButton @TButtonText target=Text @TButtonEnabler effectTargets=Icon\n"
             "  Text @TextLabel\n  Icon @SpriteView\n  Row @TouchBox @DragRelay");
    auto enabler = button->Get<TButtonEnabler>();
    LocalClock::Set({Minutes(1).ticks});
    // The switch can't overrule the parameters: in the last case it is on, but the button is
    // expected to be off.
    struct {
        bool enable;
        std::vector<EnablerParam> parameters;
        bool on;
    } cases[] = {
        {true, {}, true},
        {false, {}, false},
        {false, {{"", true}}, false},
        {true, {{"", false}}, false},
        {true, {{"false", false}, {"$Nobody.Knows", false}}, true},
        {true, {{"false", true}, {"true", false}, {"", true}}, false},
    };
    // One button goes through all cases, so it also has to come back on after being off, as in the
    // fifth.
    for (auto& c : cases) {
        SCOPED_TRACE(&c - cases);
        enabler->enableButton = c.enable;
        enabler->parameters = c.parameters;
        Run(0.7f);
        EXPECT_EQ(button->Get<PushButton>()->Enabled(), c.on);
        EXPECT_EQ(button->Get<TouchBox>()->Enabled(), c.on);
        EXPECT_EQ(button->Find("Icon")->Get<Element>()->gray, c.on ? 0 : 1);
        EXPECT_EQ(button->Find("Text")->Get<TextLabel>()->effectColor,
            (c.on ? TButtonText::PresetNormal : TButtonText::PresetDisabled).effectColor);
        EXPECT_TRUE(button->Find("Row")->Get<TouchBox>()->Enabled()) << "the list can still be scrolled";
    }
}

TEST_F(ButtonsTest, SpendingCrystalsNeedsASecondTap) {
    auto a = Make("A -200,0 @SpriteView size=100,50 @PushButton"),
         b = Make("B 200,0 @SpriteView size=100,50 @TouchEvents");
    int boughtA = 0, boughtB = 0;
    a->Get<PushButton>()->onClick = [&] { ++boughtA; };
    b->Get<TouchEvents>()->onClick = [&] { ++boughtB; };
    // The handlers are set before this, because the component puts its question between the tap
    // and the button's own handler.
    for (auto& o : {a, b}) o->Add<TDoubleClickButton>();
    auto question = [](Ptr<SceneObject> o) { return o->Find("CrystalUseConfirm Widget"); };
    Tap(a);
    EXPECT_TRUE(question(a));
    Tap(b);
    EXPECT_FALSE(question(a)) << "only one question at a time";
    Run(0.5f);
    // A tap on the question counts as the second tap on its button.
    Tap(question(b)->Find("Child/Msg"));
    EXPECT_FALSE(question(b));
    EXPECT_EQ(boughtA, 0);
    EXPECT_EQ(boughtB, 1);
    Tap(a);
    TBackNavigation::OnPressBackKey();
    EXPECT_FALSE(TDoubleClickButton::CloseOpenQuestion()) << "the back key has already hidden it";
    Run(0.5f); // otherwise the next tap would be ignored
    // These two taps follow each other too quickly, so the second one doesn't buy. It leaves the
    // question open, which is why a single tap half a second later does.
    Tap(a);
    Tap(question(a)->Find("Child/Msg/Tail"));
    EXPECT_EQ(boughtA, 0) << "it was a double tap, and the finger slipped onto the question";
    Run(0.5f);
    Tap(a);
    EXPECT_EQ(boughtA, 1);
    Run(0.5f);
    a->SetActive(false); // gives the button its own handlers back
    // Changed while the button is inactive, so that it applies when the button becomes active
    // again: now one tap buys.
    GameConfig::CurrentSetting->DiaDoubleTouch = false;
    a->SetActive(true);
    Tap(a);
    EXPECT_EQ(boughtA, 2);
}

TEST_F(ButtonsTest, AnAccidentalTapDoesNotAnswerTheNextApplicant) {
    auto accept = Make("Accept @SpriteView size=100,50 @PushButton");
    int64_t applicant = 0;
    auto moveUp = [&] {
        ButtonSubject::IgnoreTapsIfChanged(applicant, applicant + 1, {accept});
        ++applicant;
    };
    moveUp();
    accept->Get<PushButton>()->onClick = moveUp;
    // Going from 0 to the first applicant doesn't block taps, so the first tap counts at once and
    // leads to 2. The next one, 0.2 later, is ignored. After 0.3 more, about 0.5 since the change,
    // a tap counts again.
    struct {
        float pause;
        int64_t next;
    } taps[] = {{0, 2}, {0.2f, 2}, {0.3f, 3}, {0.5f, 4}};
    for (auto& tap : taps) {
        Run(tap.pause);
        Tap(accept);
        EXPECT_EQ(applicant, tap.next) << "after " << tap.pause;
    }
}

TEST_F(ButtonsTest, AQuestionAtTheEdgeOfAListIsNotCutOff) {
    auto list = Make("List @LayerPanel clips size=600,200\n"
                     "  Middle 0,0 @SpriteView size=50,50 @TouchBox @PushButton\n"
                     "  Last 270,0 @SpriteView size=50,50 @TouchBox @PushButton");
    // The list shows x from -300 to 300. A question centred on the button at 270 would reach
    // beyond that, so it is moved 100 to the left.
    for (auto [name, shift] : {std::pair("Middle", 0.0f), {"Last", -100.0f}}) {
        auto button = list->Find(name);
        button->Get<PushButton>()->onClick = [] {};
        button->Add<TDoubleClickButton>();
        Tap(button);
        EXPECT_FLOAT_EQ(button->Find("CrystalUseConfirm Widget")->position.x, shift) << name;
    }
}

TEST_F(ButtonsTest, ACountChangesWhileItsButtonIsHeldAndStopsAtItsLimit) {
    auto root =
        Make("Counter\n  Count @TextLabel @LongKeyTarget\n"
             "  Plus 100,0 @SpriteView size=50,50 @TouchBox @LongKeyTrigger longKeyTarget=Count @TButtonEnabler\n"
             "  Minus -100,0 @SpriteView size=50,50 @TouchBox @LongKeyTrigger longKeyTarget=Count isIncrease=0");
    auto count = root->Find("Count")->Get<LongKeyTarget>();
    auto plus = root->Find("Plus")->Get<LongKeyTrigger>(), minus = root->Find("Minus")->Get<LongKeyTrigger>();
    plus->SetDefaultValue(true, 1005, 1, 1);
    minus->SetDefaultValue(false, 1005, 1, 1);
    int told = 0;
    minus->SetCallbackNumber([&](int) { ++told; });
    count->UpdateTargetValue(999);
    Tap(plus->object);
    EXPECT_EQ(TextOf(count->object), "1,000");
    // Held for 20 frames, the button repeats its step from 1000 up to the limit of 1005 and no
    // further.
    Tap(plus->object, 20);
    EXPECT_EQ(count->GetCurrentValue(), 1005);
    RunFrames(1);
    EXPECT_FALSE(plus->Get<TouchBox>()->Enabled()) << "nothing can be added";
    count->UpdateTargetValue(1);
    Tap(minus->object);
    EXPECT_EQ(count->GetCurrentValue(), 1);
    EXPECT_EQ(told, 1) << "even if nothing changes";
    // One below the largest int there is room for 1 more, and the count has to stop at the limit
    // instead of overflowing.
    count->UpdateTargetValue(std::numeric_limits<int>::max() - 1);
    plus->SetDefaultValue(true, std::numeric_limits<int>::max(), 1, 100);
    plus->OnClick();
    EXPECT_EQ(count->GetCurrentValue(), std::numeric_limits<int>::max());
}
}
