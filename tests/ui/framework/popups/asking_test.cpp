/*
 * Checks popups that ask for something: a message box, a text input, a code, a survey and a quick
 * help popup. Each test opens a popup, lets 0.6 s pass for it to open, answers by button, key or
 * touch, and then compares the collected answers, requests or opened pages. Closing takes time as
 * well, so a second answer can still reach a popup that is on its way out, and it must not count.
 */
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "protocol/login.h"
#include "records.h"
#include "ui/block_test.h"
#include "ui/framework/buttons/t_back_navigation.h"
#include "ui/framework/popups/message_widget.h"
#include "ui/framework/popups/password_widget.h"
#include "ui/framework/popups/string_input_widget.h"
#include "ui/framework/popups/survey_widget.h"

namespace {
struct AskingTest : BlockTest {
    Texts answers;

    void Ask(std::string question) {
        MessageWidget::Ask("", question, [=, this](auto result) { answers.push_back(question + " " + Name(result)); });
    }
    // Probes a corner, where a backscreen would catch the touch, and the middle, where a popup
    // would. Both must be free before the screen counts as empty.
    bool IsAnythingUp() { return bool(UITouches->At({5, 5})) || bool(UITouches->At({640, 360})); }

    void EnterCode(bool locks, const std::string& code) {
        auto popup = widgets.Show<PasswordWidget>([=](auto popup) {
            popup->isLockMode = locks;
            popup->parentControlMode = Orvo::ParentControlMode::ProtectChat;
        });
        Run(0.6f);
        auto field = popup->object->GetInChildren<TextInput>();
        field->Set(code);
        // Submitting twice in a row shows whether a code is sent more than once before the
        // response arrives.
        for (int pressedTwice = 0; pressedTwice < 2; ++pressedTwice) Call(field->onSubmit); // with the Enter key
        DeliverResponses();
    }
};

TEST_F(AskingTest, AMessageBoxReturnsOneAnswerHoweverItCloses) {
    Ask("pressed");
    Run(0.6f);
    auto box = widgets.Find(MessageWidget::Id);
    EXPECT_EQ(TextOf(box->Find("DRT/V1/Text")), "pressed");
    EXPECT_FALSE(box->Find("DRT/B1")->Active());
    Click(box->Find("DRT/B2/No"));
    // The box is already closing after No, so this click must not add a second answer.
    Click(box->Find("DRT/B2/Yes"));
    Run(1);

    Ask("overtaken");
    // The first question is replaced before a frame has run and still gets its Cancel. The second
    // is open when the next one replaces it.
    Ask("replaced");
    Run(0.6f);
    Ask("backed out");
    Run(0.6f);
    EXPECT_TRUE(UITouches->At({5, 5})) << "it has its backscreen";
    TBackNavigation::OnPressBackKey();
    // The answer to the back key is still missing here, because it is delivered only after the box
    // has closed.
    EXPECT_EQ(answers, (Texts{"pressed No", "overtaken Cancel", "replaced Cancel"}));
    Run(1);
    EXPECT_EQ(answers.back(), "backed out Cancel");
    EXPECT_FALSE(IsAnythingUp());
}

TEST_F(AskingTest, AnInputReturnsItsTextWithTheAnswer) {
    auto popup = widgets.Show<StringInputWidget>([&](auto popup) {
        popup->defaultText = "Ann";
        popup->maxLength = 12;
        popup->SetCallback([&](auto result, std::string text) { answers.push_back(Name(result) + " " + text); });
    });
    Run(0.6f);
    auto field = popup->object->GetInChildren<TextInput>();
    EXPECT_EQ(TextOf(field->Find("Count")), "3/12");
    field->Set("Ann😀");
    // The three letters count as one each and the emoji as two, as in UTF-16, which makes 5.
    EXPECT_EQ(TextOf(field->Find("Count")), "5/12");
    EXPECT_EQ(field->characterLimit, 12);
    TBackNavigation::OnPressBackKey();
    Run(1);
    EXPECT_EQ(answers, Texts{"No Ann😀"});
}

TEST_F(AskingTest, OnlyTheStoredCodeRemovesTheParentalLock) {
    // None of these is four digits: one is empty, one is too short, and two have the right length
    // but contain a sign or a letter.
    for (auto* malformed : {"", "123", "-123", "12a4"}) EnterCode(/*locks=*/true, malformed);
    EXPECT_EQ(sent, Texts());
    EnterCode(/*locks=*/true, "1234");
    ASSERT_EQ(sent.size(), 1u);
    EXPECT_NE(sent[0].find(StringUtil::MD5HashCrypt("1234")), std::string::npos);
    EXPECT_EQ(me->ParentControlMode.Get(), Orvo::ParentControlMode::ProtectChat);

    EnterCode(/*locks=*/false, "4321");
    // A wrong code is turned down without asking the server, so the count of requests stays at
    // one.
    EXPECT_EQ(sent.size(), 1u);
    EnterCode(/*locks=*/false, "12 3");
    // The field drops the space, which leaves three digits and so no valid code.
    EXPECT_EQ(widgets.Find(PasswordWidget::Id)->GetInChildren<TextInput>()->value, "123");
    EnterCode(/*locks=*/false, "1234");
    EXPECT_EQ(sent.back(), "Orvo.ParentControlRemoveReq {}");
    EXPECT_EQ(me->ParentControlPassward, "");
}

TEST_F(AskingTest, ARejectedLockClosesThePopupAndChangesNothing) {
    // The answer carries an error result, so the lock must not be stored on the client although
    // the popup closes.
    Sample::RespondTo<Orvo::ParentControlModifyReq>(
        [](auto&) { return MakeRecord<Orvo::ParentControlModifyAck>("'Result':'BadTownId'"); });
    EnterCode(/*locks=*/true, "1234");
    Run(1);
    EXPECT_EQ(me->ParentControlPassward, "");
    EXPECT_FALSE(IsAnythingUp());
}

TEST_F(AskingTest, OnlyAnOpenSurveyIsOffered) {
    me->SurveyList = MakeRecords<Orvo::Survey>({"'Type':'Survey','LinkUrl':'https://example.org/open'",
        "'Type':'Survey','LinkUrl':'https://example.org/ending'",
        "'Type':'Feedback','LinkUrl':'https://example.org/over'"});
    me->SurveyList[0]->EndAt = ServerClock->Now() + Hours(1);
    // This survey is over before the tap, since opening the popup takes 0.6 s. It must not be the
    // one that Join opens.
    me->SurveyList[1]->EndAt = ServerClock->Now() + Seconds(0.5);
    auto popup = widgets.Show<SurveyWidget>();
    Run(0.6f);
    EXPECT_FALSE(popup->Find("Child/Buttons/OK")->Active());
    Tap(popup->Find("Child/Buttons/Join"));
    EXPECT_EQ(openedUrls, Texts{"https://example.org/open"});
}

TEST_F(AskingTest, AQuickPopupOpensWithItsObjectAndClosesWithATouchBesideIt) {
    auto help = Place(R"(Help off @LayerPanel depth=25 @TQuickPopup popupBase=Type1 useBackscreen hideOnTouchBackscreen
  Words +Text text=Help)");
    // Closing deactivates the object instead of destroying it, so the second round checks that it
    // can be opened again and that its backscreen was released the first time.
    for (int round = 0; round < 2; ++round) {
        help->SetActive(true);
        Run(0.6f);
        EXPECT_EQ(TextsOn(help), Texts{"Help"});
        Tap(Vec2{600, 0});
        Run(1);
        EXPECT_FALSE(help->Active());
        EXPECT_FALSE(IsAnythingUp());
    }
}
}
