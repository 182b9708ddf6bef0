/*
 * Checks the life of popups: how they open, get replaced, return an answer and close, by button,
 * back key, timer or the loss of what they belong to. Showing a widget that already exists can
 * reuse the same object, so much of this is about leftovers: callbacks, texts, colours, timers and
 * angles of an earlier use. Tests wait 0.6 s for a popup to open or close, and use shorter waits
 * such as 0.1 s to act in the middle of a transition. Answers are collected as text in the order
 * in which they arrive.
 */
#include "characters/attachments/character_widget_holder.h"
#include "characters/dialogs/talk/bubble_widget.h"
#include "core/locale/string_util.h"
#include "engine/app/preferences.h"
#include "engine/object/scene.h"
#include "engine/render/camera.h"
#include "engine/tween/tween.h"
#include "engine/ui/layer_panel.h"
#include "engine/ui/touch_box.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "features/rewards/floating_message.h"
#include "foundation/go_action.h"
#include "protocol/chat.h"
#include "protocol/factory.h"
#include "screen_test.h"
#include "state/session/game_session_data.h"
#include "ui/framework/buttons/t_back_navigation.h"
#include "ui/framework/buttons/t_button_enabler.h"
#include "ui/framework/overlays/arrow_widget.h"
#include "ui/framework/popups/notice2_widget.h"
#include "ui/framework/popups/notice_widget.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/popups/system_message_widget.h"
#include "ui/states/manager/ui_manager.h"

namespace {
struct PopupsTest : ScreenTest {
    WidgetManager& widgets = WidgetManager::Instance();
    Texts answers;

    // The callback is set inside the setup function of Show and writes the question's text before
    // its result, so a test can see which question an answer belongs to even if the widget is
    // reused.
    Ptr<QuestionWidget> Ask(const std::string& text) {
        return widgets.Show<QuestionWidget>([=, this](auto question) {
            question->questionText = text;
            auto note = [this, text](QuestionResult r) { answers.push_back(text + " " + Name(r)); };
            question->resultCallback = GOAction<QuestionResult>::New(question->object)->OnLive(note)->ToAction();
        });
    }
};

TEST_F(PopupsTest, ChangesAfterAScreenWasShownAreVisible) {
    auto question = widgets.Show<QuestionWidget>();
    // These fields are set after Show has returned but before a frame runs, so the widget has to
    // read them later than in Show.
    question->questionText = "Shall we?";
    question->oneButtonMode = true;
    RunFrames(1);
    EXPECT_EQ(TextOf(question->Find("Child/Text")), "Shall we?");
    EXPECT_TRUE(question->Find("Child/Buttons/Okay")->Active());
    EXPECT_FALSE(question->Find("Child/Buttons/No")->Active());
}

TEST_F(PopupsTest, AQuestionReturnsOneAnswer) {
    auto click = [](const char* path) { return [path](Ptr<QuestionWidget> question) { Click(question->Find(path)); }; };
    struct {
        const char* answer;
        Action<Ptr<QuestionWidget>> act;
    } cases[] = {
        {"A Yes", click("Child/Buttons/Yes")},
        {"A No", click("Child/Buttons/No")},
        {"A No", [](auto) { TBackNavigation::OnPressBackKey(); }},
        {"A Cancel", [](auto question) { question->Hide(); }},
    };
    for (auto& [answer, act] : cases) {
        auto question = Ask("A");
        Run(0.6f);
        act(question);
        // The question may already be gone, so the pointer is tested first. If it is still
        // closing, this second attempt must not add an answer.
        if (question) question->OnNavigateBack(); // while it closes
        Run(0.6f);
        // Takes the answers out and leaves the list empty for the next case.
        EXPECT_EQ(std::exchange(answers, {}), Texts{answer});
        EXPECT_FALSE(question);
    }
}

TEST_F(PopupsTest, AQuestionClosesWithItsScreen) {
    auto screen = SceneObject::Create("screen");
    QuestionWidget::Ask(screen, "A", [this] { answers.push_back("A Yes"); });
    Run(0.6f);
    ASSERT_TRUE(widgets.Get<QuestionWidget>());
    // The question is bound to this object and must close with it without calling the Yes action,
    // which would add an answer to the list checked below.
    Destroy(screen);
    Run(0.6f);
    EXPECT_FALSE(widgets.Get<QuestionWidget>());

    auto next = Ask("B"); // belongs to no screen
    Run(0.6f);
    next->OnClickYes();
    EXPECT_EQ(answers, Texts{"B Yes"});
}

TEST_F(PopupsTest, OnlyAQuestionAboutALossHasARedYes) {
    auto screen = SceneObject::Create("screen");
    auto yes = [this] {
        // Waits until the question is open, so a colour from the previous use would be visible if
        // it had not been reset.
        Run(0.6f);
        return widgets.Get<QuestionWidget>()->Find("Child/Buttons/Yes")->Get<SpriteView>()->spriteName;
    };
    QuestionWidget::AskToDestroy(screen, "A", nullptr);
    EXPECT_EQ(yes(), "BtRed");
    widgets.Hide(QuestionWidget::Id);
    Run(0.1f);
    QuestionWidget::Ask(screen, "B", nullptr); // while the other one closes
    EXPECT_EQ(yes(), "BtGreen");
}

TEST_F(PopupsTest, OldAlertsDoNotCoverTheNextQuestion) {
    widgets.Alert(AlertMessageType::Info, "Alert_StorageFull");
    Run(1.1f);
    // The first alert is 1.1 s old when the question opens and is removed, while this one is new
    // and stays.
    widgets.Alert(AlertMessageType::Info, "Alert_NoGuild"); // may be the reason for the question
    Ask("A");
    Run(0.1f);
    auto left = widgets.GetUIRoot()->object->GetAllInChildren<FloatingMessage>();
    ASSERT_EQ(left.size(), 1u);
    EXPECT_EQ(TextOf(left[0]->Find("Child/Message")), StringUtil::GetUIString("Alert_NoGuild"));
}

TEST_F(PopupsTest, AQuestionShownWhileAnotherClosesHasItsOwnAnswer) {
    Ask("A");
    Run(0.6f);
    // Hiding gives A its Cancel. B arrives 0.1 s later, during the closing, and must neither
    // inherit A's text nor lose its own callback.
    widgets.Hide(QuestionWidget::Id);
    Run(0.1f);
    auto second = Ask("B");
    Run(0.6f);
    EXPECT_EQ(TextOf(second->Find("Child/Text")), "B");
    second->OnClickYes();
    EXPECT_EQ(answers, (Texts{"A Cancel", "B Yes"}));
}

TEST_F(PopupsTest, AnAnswerCanLeadToTheNextQuestion) {
    for (float wait : {0.6f, 0.1f}) { // the first question is open, or still opening
        auto question = widgets.Show<QuestionWidget>();
        // The callback shows the same widget again and assigns a new resultCallback while the old
        // one is still running. The widget therefore can't simply close or clear its callback
        // after the call, or the second question would be lost.
        question->resultCallback = [this](QuestionResult) {
            auto next = widgets.Show<QuestionWidget>();
            next->questionText = "Really?";
            next->resultCallback = [this](QuestionResult r) { answers.push_back(Name(r)); };
        };
        Run(wait);
        question->OnClickYes();
        // Leaves enough time for the first question to close and the second to open in the same
        // object, which is why the pointer is expected to remain valid.
        Run(1.5f);
        ASSERT_TRUE(question && question->IsExpanded());
        EXPECT_EQ(TextOf(question->Find("Child/Text")), "Really?");
        question->OnClickNo();
        Run(0.6f);
        EXPECT_EQ(std::exchange(answers, {}), Texts{"No"});
    }
}

TEST_F(PopupsTest, AQuestionThatIsReplacedWhileItOpensIsCancelled) {
    Ask("A");
    Run(0.1f);
    auto second = Ask("B");
    Run(1.5f);
    second->OnClickYes();
    Run(1);
    EXPECT_EQ(answers, (Texts{"A Cancel", "B Yes"}));
    EXPECT_FALSE(widgets.Find("BackscreenOverlay-699")) << "it was requested twice, and released once";
}

TEST_F(PopupsTest, AQuestionThatIsHiddenBeforeItIsVisibleIsCancelled) {
    // No frame has run between Ask and Hide, so the widget has to deliver its Cancel without ever
    // having opened.
    Ask("A")->Hide();
    Run(1);
    Ask("B");
    Run(1);
    // Asking C replaces the open B, which is where B's Cancel comes from. C is then hidden at once
    // and adds its own.
    auto question = Ask("C");
    question->Hide();
    Run(1);
    EXPECT_EQ(answers, (Texts{"A Cancel", "B Cancel", "C Cancel"}));
    EXPECT_FALSE(question);
}

TEST_F(PopupsTest, ARepeatedMessageOnlyIncreasesItsCount) {
    auto tell = [&](const char* text) {
        return widgets.SysMessagePopup(
            MessageType::Error, text, [this] { answers.push_back("okay"); }, [this] { answers.push_back("cancel"); });
    };
    auto first = tell("Lost");
    EXPECT_EQ(tell("Lost"), first) << "even before it is visible";
    Run(0.6f);
    EXPECT_EQ(tell("Lost"), first);
    // The text was sent three times, twice before this wait and once after it, and the same widget
    // counted them.
    EXPECT_EQ(TextOf(first->Find("Child/Count")), "#3");
    // Cancels the message once, although it was sent three times: a repetition adds to the count
    // but not to the callbacks.
    widgets.lastSysMessage->Hide();
    Run(0.1f);
    EXPECT_NE(tell("Lost"), first) << "it is already closing";
    Run(0.6f);
    Click(widgets.lastSysMessage->Find("Child/B2/Yes"));
    EXPECT_EQ(answers, (Texts{"cancel", "okay"}));
}

TEST_F(PopupsTest, AMessageEnablesItsButtonLaterAndClosesByItself) {
    // The button is usable after 2 s and the message closes after 5 s. The checks below fall at
    // about 1.9, 2.1, 4.8 and 5.5 s, just before and after these moments.
    widgets.SysMessagePopup(MessageType::Info, "Soon", [this] { answers.push_back("okay"); }, nullptr,
        {.activateButton = 2, .autoClose = 5});
    auto message = widgets.lastSysMessage;
    auto button = message->object->Find("Child/B1/Yes")->Get<TButtonEnabler>();
    Run(1.9f);
    EXPECT_FALSE(button->enableButton);
    EXPECT_EQ(TWaitSprite::PlayingCount(), 1);
    Run(0.2f);
    EXPECT_TRUE(button->enableButton);
    EXPECT_EQ(TWaitSprite::PlayingCount(), 0);
    Run(2.7f);
    EXPECT_TRUE(message->IsExpanded());
    Run(0.7f);
    EXPECT_FALSE(message);
    // Closing by itself counts as okay here because the cancel action is null.
    EXPECT_EQ(answers, Texts{"okay"}) << "there was nothing to cancel";
}

TEST_F(PopupsTest, RepairDeletesTheSettingsAndRestartsTheGame) {
    Preferences::SetInt("broken", 1);
    widgets.SysMessagePopup(MessageType::Error, "Odd", [this] { answers.push_back("okay"); });
    Run(0.6f);
    Click(widgets.lastSysMessage->Find("Child/Repair"));
    Run(0.1f);
    EXPECT_FALSE(Preferences::Has("broken"));
    EXPECT_EQ(Scene::Name(), "FrontendMenu");
    // Repair is not an answer, so the okay action must not run on the way to the menu.
    EXPECT_EQ(answers, Texts());
}

TEST_F(PopupsTest, AMessageAnsweredWhileItOpensClosesEvenIfTheGameEnds) {
    // The action unloads the game and cancels the running tweens. The message still has to
    // disappear, so its closing can't depend on a tween that was started before the action.
    widgets.SysMessagePopup(MessageType::Error, "Odd", [this] {
        widgets.UnloadGame();
        Tween::CancelAll();
    });
    Run(0.2f);
    // The message is still expanding, so the answer arrives before the opening has finished.
    EXPECT_EQ(widgets.lastSysMessage->State(), WidgetBaseEx::ExpandProgress);
    widgets.lastSysMessage->OnClickYes();
    Run(1);
    EXPECT_FALSE(widgets.lastSysMessage);
}

TEST_F(PopupsTest, AutomaticClosingCountsFromWhenAScreenWasLastShown) {
    auto notice = New<Orvo::RealTimeNotice>();
    notice->Title = New<Map<std::string, std::string>>();
    notice->Content = New<Map<std::string, std::string>>();
    // Title and content are maps from a text key to a text, and the entry has to be stored under
    // the key that the widget looks up.
    notice->Title.insert_or_assign(NoticeWidget::TextKey(), "Festival");
    notice->Content.insert_or_assign(NoticeWidget::TextKey(), "At noon");
    DataManager::Instance().GameSession->RealTimeNotice = notice;
    struct {
        Action<> show;
        const char *id, *label, *text;
        float time;
    } cases[] = {
        {[&] { widgets.Show<NoticeWidget>(); }, NoticeWidget::Id, "Child/Info", "At noon", 15},
        {[&] { widgets.Show<ArrowWidget>(ArrowWidget::OnWidget)->SetDestroyAfter(3); }, ArrowWidget::OnWidget, nullptr,
            "", 3},
    };
    for (auto& [show, id, label, text, time] : cases) {
        SCOPED_TRACE(id);
        auto isShown = [&] {
            // A widget that is opening or closing exists but doesn't count as shown, so the state
            // has to be Expanded.
            auto widget = widgets.Get<WidgetBaseEx>(id);
            return widget && widget->State() == WidgetBaseEx::Expanded;
        };
        show();
        Run(time - 0.5f);
        EXPECT_TRUE(isShown());
        EXPECT_EQ(label ? TextOf(widgets.Find(id)->Find(label)) : "", text);
        // Showing again restarts the time. For the notice of 15 s the checks fall 14.5 s after the
        // first show, 14.5 s after the second and 16 s after the second.
        show();
        Run(time - 0.5f);
        EXPECT_TRUE(isShown());
        Run(1.5f);
        EXPECT_FALSE(isShown());
    }
}

TEST_F(PopupsTest, AShortNoticeClosesFiveSecondsAfterItWasFirstShown) {
    auto notice = widgets.Show<Notice2Widget>([](auto n) { n->SetNoticeString("Bell"); });
    Run(2);
    // Showing the notice again changes its text but not its time. It has Horn after 4.5 s and is
    // gone after 6 s, although a restarted timer would have kept it until 7 s.
    widgets.Show<Notice2Widget>()->SetNoticeString("Horn");
    Run(2.5f);
    EXPECT_EQ(TextOf(notice->Find("Child/Info")), "Horn");
    Run(1.5f);
    EXPECT_FALSE(notice);
}

TEST_F(PopupsTest, AnArrowFollowsItsWidgetAndKeepsItsAngleUntilItIsShownAgain) {
    auto button = SceneObject::Create("button", widgets.GetUIRoot()->object);
    button->position = {-80, 40, 0};
    button->Add<TouchBox>()->size = {60, 60, 0};
    auto arrow = widgets.Show<ArrowWidget>(ArrowWidget::OnWidget)->SetTarget(button)->RotateTo(90);
    // No frame has run yet, so the arrow has to move to its target as soon as the target is set.
    EXPECT_EQ(arrow->object->WorldPosition(), button->WorldPosition()) << "already in the next picture";
    // Moving the button must carry the arrow along without undoing the rotation of 90 degrees.
    button->position = {200, -100, 0};
    Run(0.9f);
    EXPECT_EQ(arrow->object->WorldPosition(), button->WorldPosition());
    EXPECT_NEAR(arrow->object->WorldAngles().z, 90, 0.1f);
    EXPECT_TRUE(arrow->Find("Child/Touch")->Active()) << "a ripple appears where the finger has touched";
    Run(0.4f);
    EXPECT_FALSE(arrow->Find("Child/Touch")->Active());
    auto touchedOnArrow = [&] {
        Run(0.1f);
        // Tests the touch at the picture of the arrow itself. The result has to be the button, so
        // the arrow must let touches through to what it points at.
        return UITouches->At(widgets.GetUIRoot()->ToScreen(arrow->Find("Child/Anim/Arrow")->WorldPosition()));
    };
    EXPECT_EQ(touchedOnArrow(), button);
    auto cover = SceneObject::Create("cover", widgets.GetUIRoot()->object);
    cover->position = button->position;
    cover->Add<LayerPanel>()->depth = 10;
    cover->Add<TouchBox>()->size = {60, 60, 0};
    // The cover's panel has depth 10 and lies at the button's position. The test finds neither the
    // button nor the cover at the arrow now.
    EXPECT_FALSE(touchedOnArrow()) << "a screen covers the button";
    Destroy(cover);
    arrow->Hide();
    Run(0.5f);
    EXPECT_FALSE(touchedOnArrow()) << "the arrow is closed";
    // The arrow survived Hide and can be shown again. It keeps its target, but its angle returns
    // to 0.
    arrow->Show();
    EXPECT_NEAR(arrow->object->WorldAngles().z, 0, 0.1f);
    EXPECT_EQ(touchedOnArrow(), button);
    Destroy(button);
    Run(1);
    EXPECT_FALSE(arrow && arrow->IsExpanded()) << "it would point at nothing";
}

TEST_F(PopupsTest, AnArrowThatWouldCloseSoonStaysIfItIsShownAgain) {
    auto arrow = widgets.Show<ArrowWidget>(ArrowWidget::InTown)->SetDestroyAfter(2);
    // After 1 s the timer of 2 s is still running, and after 4 s it has already closed the arrow.
    // In both cases a plain Show must leave it open, with no old timer closing it during the next
    // 3 s.
    for (float shownFor : {1.f, 4.f}) {
        Run(shownFor);
        widgets.Show<ArrowWidget>(ArrowWidget::InTown);
        Run(3);
        EXPECT_TRUE(arrow && arrow->IsExpanded()) << shownFor;
        arrow->SetDestroyAfter(2);
    }
    // The second Show comes 0.1 s after the first, during the opening, and its new timer must
    // still take effect.
    for (int tap = 0; tap < 2; ++tap, Run(0.1f)) widgets.Show<ArrowWidget>(ArrowWidget::InTown)->SetDestroyAfter(2);
    Run(4);
    EXPECT_FALSE(arrow && arrow->IsExpanded()) << "shown again while it was opening";
}

TEST_F(PopupsTest, APaymentOpensAboveItsPanel) {
    auto item = New<Orvo::MaterialItem>();
    auto popup = widgets.CrystalPayment({item}, nullptr, nullptr, 30);
    // The payment was given 30 as its last argument and has to end up above that depth, here at
    // 80.
    EXPECT_EQ(popup->Get<LayerPanel>()->depth, 80);
}

TEST_F(PopupsTest, ASpeakerSaysOneThingAtATime) {
    auto speaker = SceneObject::Create("Anna");
    speaker->Add<CharacterWidgetHolder>();
    // The bubble belongs to a speaker in the scene, so a main camera is put in place before
    // anything is said.
    SceneObject::Create("camera")->Add<Camera>([](auto& camera) { camera.main = true; });
    auto say = [&](const std::string& text) {
        return widgets.SayBubble(
            speaker, text, Pivot::Bottom, {}, 2, {}, [=, this] { answers.push_back(text); },
            [=, this] { answers.push_back("no " + text); });
    };
    auto hello = say("Hello");
    Run(1);
    // Hello has had 1 s of its 2 s, so Bye cuts it short. Bye then runs out undisturbed within the
    // following 3 s.
    auto bye = say("Bye");
    Run(1);
    EXPECT_FALSE(hello);
    EXPECT_EQ(TextOf(bye->Find("Child/Text")), "Bye");
    Run(2);
    EXPECT_FALSE(bye);
    // Both actions run for each bubble, whether it was replaced or ran out, and those of Hello
    // come before those of Bye.
    EXPECT_EQ(answers, (Texts{"Hello", "no Hello", "Bye", "no Bye"}));
}

TEST_F(PopupsTest, TheBackKeyAppliesToTheScreenOpenedLast) {
    Instantiate(LoadTemplate("Game Main")); // asks whether to quit if nothing else is open
    auto notice = widgets.Show("MailBox Notice Widget");
    Run(0.6f);
    Ask("A");
    Run(0.6f);
    // Returns whether a question is up after the key. The first press closes A, the second closes
    // the notice behind it, and later ones reach the game screen, which answers with its question
    // about quitting.
    auto press = [this] {
        TBackNavigation::OnPressBackKey();
        Run(0.6f);
        return bool(widgets.Get<QuestionWidget>());
    };
    EXPECT_FALSE(press());
    EXPECT_EQ(answers, Texts{"A No"});
    EXPECT_TRUE(notice);
    EXPECT_FALSE(press());
    EXPECT_FALSE(notice);
    UIManager::Instance().ChangeState(New<UIStateBase>(UIState::PlaceOutdoor));
    // The key does not raise the quit question in this state. Back in the normal state the same
    // press does.
    EXPECT_FALSE(press()) << "the player is placing something";
    UIManager::Instance().ChangeState(New<UIStateBase>(UIState::Normal));
    EXPECT_TRUE(press());
}

TEST_F(PopupsTest, AKeptPopupReactsToTheBackKeyOnlyWhileItIsVisible) {
    auto kept = widgets.Show<WidgetBaseEx>("MailBox Notice Widget");
    // The popup stays alive after it has closed, so it could still receive the back key while it
    // is invisible.
    kept->autoDestruct = false;
    // Declared with the base type so that both popups can stand in the same list below.
    Ptr<WidgetBaseEx> other = Ask("A");
    Run(0.6f);
    kept->Show(); // now this one was shown last
    // The kept popup was shown last and takes the first press. The second press has to pass over
    // it, although it still exists, and close the question.
    for (auto popup : {kept, other}) {
        Run(0.6f);
        ASSERT_TRUE(popup->IsExpanded());
        TBackNavigation::OnPressBackKey();
        EXPECT_FALSE(popup->IsExpanded());
    }
}
}
