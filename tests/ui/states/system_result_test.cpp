/*
 * Checks how a SystemResult reaches the player: as a message box, as a brief warning, as a return
 * home or not at all. Show passes one result to Screens::ProcessSystemResult and hands back the
 * message box that it produced. The fixture starts the managers that the alert code works with,
 * and their state, such as a login in progress, carries over from one Show to the next within a
 * test. The order of the calls therefore matters.
 */
#include "core/audio/sound_manager.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_manager.h"
#include "core/locale/app_blueprint_storage.h"
#include "engine/time/local_clock.h"
#include "foundation/log_lines.h"
#include "game_test.h"
#include "jobs/session/login_contexts.h"
#include "net/network_manager.h"
#include "ui/framework/popups/system_message_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/system_result_alert.h"

namespace results {
using enum SystemResultCode;
using Way = Screens::ResultAction;

struct SystemResultTest : GameTest {
    SystemResultTest() {
        // Together with the next line this leaves 1000 minutes between the last time the
        // application got the focus and now.
        LocalClock::Set(DateTime() + Minutes(1000));
        GameManager->applicationFocusedAt = {};
        AppBlueprintStorage::Instance().Load();
        JobManager::Instance().Awake();
        SoundManager::Instance().Awake();
        NetworkManager::Instance().Awake();
        WidgetManager::Instance().Start();
    }
    void TearDown() override {
        // The frames come first, so that errors logged late are taken here as well and aren't left
        // for the base class.
        RunFrames(3);
        TakeErrors(); // each result is also logged as an error
        GameTest::TearDown();
    }
    // Returns the message that the player sees, or null if there is none.
    Ptr<SystemMessageWidget> Show(Ref<SystemResult> result, Way action = Way::Default) {
        // The last message is destroyed first, so a message found afterwards must come from this
        // call. Messages returned earlier are gone after that, so a test has to read their text
        // before it calls Show again.
        if (auto last = WidgetManager::Instance().lastSysMessage) DestroyNow(last->object);
        Screens::ProcessSystemResult(result, action);
        return WidgetManager::Instance().lastSysMessage;
    }
    static bool AsksYesOrNo(Ptr<SystemMessageWidget> message) {
        return message->buttonType == SystemMessageWidget::ButtonType::YesNo;
    }
};

TEST_F(SystemResultTest, EachKindOfResultHasItsText) {
    AppBlueprintStorage::Instance();
    auto maintenance = Show(SystemResult::New(EntryPoint_UnderMaintenance));
    ASSERT_TRUE(maintenance);
    EXPECT_NE(maintenance->text.find("1503"), std::string::npos) << maintenance->text;
    auto hub = Show(New<SystemResultOnQuillonHub>(QuillonHub_LoginFailed, 77, "no"));
    // The second argument of the result appears after the S: 77 gives "1001-S77".
    EXPECT_NE(hub->text.find("1001-S77"), std::string::npos) << hub->text;
    // For a blocked login the player sees exactly the text that came with the result, without any
    // code.
    EXPECT_EQ(
        Show(New<SystemResultOnQuillonHub>(QuillonHub_Login_BlockedLogin, 1, "You are out"))->text, "You are out");
    EXPECT_FALSE(Show(SystemResult::Success()));
    // A failed upload of the log file stays as silent as a success.
    EXPECT_FALSE(Show(New<SystemResultOnQuillonHub>(QuillonHub_UploadLogFileFailed, 1, "full")));
}

TEST_F(SystemResultTest, TheLogContainsTheFailedAddress) {
    auto log = LogLines::Listen();
    // The address is given on creation and the status is added later; both must end up in the same
    // line of the log.
    Show(SystemResult::New("http://a/list", Meta_HttpFailed)->SetHttpError(503));
    auto isTheLine = [](auto& line) { return line.find("[HttpStatus:503] @http://a/list") != line.npos; };
    EXPECT_TRUE(std::ranges::any_of(log->lines, isTheLine));
}

TEST_F(SystemResultTest, AnUpdateCanBePostponedIfTheHubAllowsIt) {
    // The two results differ only in the number: with -1 the player may choose, with 2 there is no
    // such choice.
    EXPECT_TRUE(AsksYesOrNo(Show(New<SystemResultOnQuillonHub>(QuillonHub_ClientVersionMessage, -1, "newer", "u"))));
    EXPECT_FALSE(AsksYesOrNo(Show(New<SystemResultOnQuillonHub>(QuillonHub_ClientVersionMessage, 2, "newer", "u"))));
}

TEST_F(SystemResultTest, AfterAFailedVisitThePlayerStaysInTheTownOrReturnsHome) {
    EXPECT_TRUE(Show(SystemResult::New(Network_ConnectionFailed), Way::RemainTown)) << "no longer in a town";
    // The fake server answers every request with null, so the login begun in the next line stays
    // unfinished until the failure ends it.
    NetworkManager::Instance().Client(TSocketType::TS).UseFakeServer([](auto&) -> Ref<Record> { return nullptr; });
    NetworkManager::Instance().BeginDSAuthSession(New<AuthCtxStart>(Orvo::ConnectionMode::ForTownVisit));
    EXPECT_FALSE(Show(SystemResult::New(Network_ConnectionFailed), Way::RemainTown)) << "an alert is enough";
    EXPECT_FALSE(NetworkManager::Instance().GetAuthContext()) << "the login has ended";
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "alert_cannot_visit_town");
    // The failure above has ended the login, and this result brings up a message box again, even
    // though the player wishes to remain.
    EXPECT_TRUE(Show(SystemResult::New(TS_BadTownPermit), Way::RemainTown));
    auto message = Show(SystemResult::New(TS_BadTownPermit), Way::BackToMyTown);
    ASSERT_TRUE(message);
    EXPECT_NE(message->text.find("6606"), std::string::npos) << message->text;
    // Here the missing message isn't silence: the state checked next shows that the way home has
    // begun.
    EXPECT_FALSE(Show(SystemResult::New(Network_Disconnected), Way::BackToMyTown));
    EXPECT_EQ(UIManager::Instance().GetCurrentState(), UIState::TransitionPre) << "returns home immediately";
}

TEST_F(SystemResultTest, ALostConnectionIsNotReportedAfterALoginElsewhere) {
    ASSERT_TRUE(Show(SystemResult::New(TS_DuplicatedLogin)));
    auto first = WidgetManager::Instance().lastSysMessage;
    // Show would destroy the first message, so the function is called directly. The first message
    // must remain the last one shown.
    Screens::ProcessSystemResult(SystemResult::New(Network_Disconnected), Way::Default);
    EXPECT_EQ(WidgetManager::Instance().lastSysMessage, first);
}
}
