// Notifications from servers, and their refusals.
#include "core/config/system_result.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/sys_job_manager.h"
#include "core/locale/app_blueprint_storage.h"
#include "core/locale/string_util.h"
#include "jobs/session/notice_jobs.h"
#include "jobs/session/payload_job_dispatcher.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/chat.h"
#include "protocol/login.h"
#include "protocol/order.h"
#include "screen_test.h"
#include "state/session/game_session_data.h"
#include "ui/framework/popups/notice_widget.h"
#include "ui/framework/popups/system_message_widget.h"
#include "ui/framework/script/script_manager.h"

namespace {
// Feeds messages to the NetworkManager as if a server had sent them, then looks at the popups and
// session data that result. Time is moved by changing the LocalClock, so no test waits for real
// minutes.
class ServerNewsTest : public ScreenTest {
protected:
    NetworkManager& network = NetworkManager::Instance();

    ServerNewsTest() {
        GameManager->applicationFocusedAt = {};
        AppBlueprintStorage::Instance().Load();
        SysJobManager::Instance().Awake();
        PayloadJobDispatcher::Initialize();
    }
    // The userData decides how a message is treated: a NetMessageContext marks it as the response
    // to a request, null as a notification. The frames afterwards give the jobs started by the
    // message time to show their popup.
    void Receive(Ref<Record> message, Ref<Obj> userData = nullptr, HostId sender = noHost) {
        network.OnReceivedMessage(message, userData, sender);
        RunFrames(3);
    }
    // Setting the clock alone triggers nothing here; the TimerManager is updated explicitly so
    // that timers which are now due can fire. One call makes one update, however long the span is.
    static void Pass(TimeSpan time) {
        LocalClock::Set(LocalClock::Now() + time);
        TimerManager::Instance().Update();
    }
    static Ptr<SystemMessageWidget> Popup() { return WidgetManager::Instance().lastSysMessage; }
    // Returns the text and destroys the popup immediately, so that a later check sees only a popup
    // that opened after this call. The result is "" if there is none.
    static std::string TakePopupText() {
        if (!Popup()) return "";
        std::string text = Popup()->text;
        DestroyNow(Popup()->object);
        return text;
    }
    // CloseAt is relative to the ServerClock at the moment of the call, so announcements made
    // without a Pass between them count from nearly the same time.
    void AnnounceMaintenance(TimeSpan in) {
        auto change = New<Orvo::MaintenanceChangeBase>();
        change->MaintenanceChangeAdd = New<Orvo::MaintenanceChangeAdd>();
        change->MaintenanceChangeAdd->NewMaintenance = New<Orvo::Maintenance>();
        change->MaintenanceChangeAdd->NewMaintenance->CloseAt = ServerClock->Now() + in;
        auto noti = New<Orvo::MaintenanceChangeNoti>();
        noti->MaintenanceChangeList = {change};
        Receive(noti);
    }
};
}

TEST_F(ServerNewsTest, AnErrorResponseIsShownAndReleasesItsRequestsLocks) {
    // Codes and shown results aren't simply equal: 4 is shown as 5 and 5 as 4, while 6 falls back
    // to 9999. The first element names the pair type for the braces that follow.
    for (auto [code, shown] : {std::pair(1, 1), {2, 2}, {3, 3}, {4, 5}, {5, 4}, {6, 9999}}) {
        auto model = New<LockableBase>();
        // The lock is taken first, so that the check below proves that the error response released
        // it.
        model->TryLock();
        auto error = New<Orvo::ErrorAck>();
        error->Code = Orvo::ErrorCode(code);
        // The Then callback belongs to a successful response; if it ran for an ErrorAck, FAIL
        // would end the test case with an error.
        Receive(error, New<NetMessageContext>()->Unlock(model)->Then([](std::string) { FAIL(); }));
        EXPECT_EQ(int(Popup()->systemResult->ResultCode), shown);
        EXPECT_FALSE(model->IsLocked());
        TakePopupText();
    }
}

TEST_F(ServerNewsTest, EveryResultOfALoginHasItsOwnCode) {
    using namespace PayloadJobDispatcher;
    // The ack type is deduced from the handler's signature, so one lambda serves all the login
    // steps. TakePopupText runs after each pass, including the last, and closes the popup before
    // the next result is tried.
    auto numbers = []<class Ack>(void (*alert)(const Ack&, bool)) { // for all results from 1 to the first unknown one
        std::vector<int> shown;
        for (auto ack = New<Ack>(); shown.empty() || shown.back() != 9999; TakePopupText()) {
            // Results are numbered from 1, and shown.size() + 1 is the next to try: with two codes
            // collected, the third result is sent.
            ack->Result = decltype(ack->Result)(shown.size() + 1);
            alert(*ack, false);
            RunFrames(3);
            shown.push_back(int(Popup()->systemResult->ResultCode));
        }
        // The final 9999 is only the end marker. A result without a code of its own would end the
        // loop early, and the shorter list would fail the comparison.
        shown.pop_back();
        return shown;
    };
    EXPECT_EQ(numbers(OnDSAccountAuthAck),
        (std::vector{6000, 6001, 6003, 6004, 6005, 6006, 6007, 6008, 6009, 6011, 6012, 6013, 6014, 6015}));
    EXPECT_EQ(numbers(OnDSTownBooking), (std::vector{6100, 6101, 6103, 6102, 6104}));
    EXPECT_EQ(numbers(OnAvatarTownLoginPrepare), (std::vector{7000, 7001, 7002, 7003, 7004, 7005, 7006, 7007}));
    EXPECT_EQ(numbers(OnTSAccountAuth),
        (std::vector{6500, 6501, 6503, 6504, 6505, 6506, 6507, 6508, 6509, 6510, 6511, 6512, 6513, 6514}));
    EXPECT_EQ(numbers(OnAvatarTownLoginVisit),
        (std::vector{6602, 6605, 6606, 6607, 6608, 6609, 6610, 6611, 6612, 6613, 6614, 6615}));
    // OnAvatarRegister is wrapped to give it the two-parameter signature. The plus sign turns the
    // lambda into a function pointer, without which Ack could not be deduced.
    EXPECT_EQ(numbers(+[](const Orvo::AvatarRegisterAck& ack, bool) { OnAvatarRegister(ack); }),
        (std::vector{6800, 6801, 6802, 6803, 6804, 6805, 6806, 6807, 6808, 6809, 6810, 6811, 6812}));
}

TEST_F(ServerNewsTest, UnhandledMessagesAreLoggedAndScriptsReceiveAllMessages) {
    ScriptManager::Initialize();
    TakeErrors(); // this game has no script of its own
    // The script's handlers append a step, the message type and the sender or context to one
    // global string, so order and arguments can be compared at once.
    ScriptManager::LoadString(R"(heard = ""
        local function Hear(step) return function(message, type, from)
            heard = heard .. step .. " " .. type .. " " .. tostring(from) .. ";"
        end end
        NetMessage = {OnAck = Hear("ack"), OnMessage = Hear("message")})");
    Receive(New<Orvo::TimeCheckNoti>());
    Receive(New<Orvo::MailReadAck>(), New<NetMessageContext>());
    EXPECT_EQ(TakeErrors(), Texts());
    // Without handlers the next message counts as unhandled and logs exactly one error, yet the
    // script must still hear it.
    network.MessageHandlers.clear();
    Receive(FindRecord("Orvo.UnsitRoute")->New(), nullptr, 7);
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(ScriptManager::GetScript()->Global("heard").Text(),
        "message Orvo.TimeCheckNoti nil;ack Orvo.MailReadAck NetMessageContext;message Orvo.UnsitRoute 7;");
}

TEST_F(ServerNewsTest, AKickedOutPlayerLeavesTheGame) {
    Receive(New<Orvo::TSAccountSessionKickOutNoti>());
    // The popup alone doesn't end the game; it goes on until the player confirms.
    Run(1);
    EXPECT_FALSE(Application::Quitting());
    Popup()->OnClickYes();
    EXPECT_TRUE(Application::Quitting());
}

TEST_F(ServerNewsTest, ARestartForOtherClientsIsIgnored) {
    DateTime fetched = GameManager->EntryMetaUpdatedAt = LocalClock::Now();
    auto noti = New<Orvo::ClientRestartNoti>();
    // The first notification has no ClientRestart at all, which must be tolerated as well.
    Receive(noti);
    noti->ClientRestart = New<Orvo::ClientRestart>();
    noti->ClientRestart->ClientRestartType = Orvo::ClientRestartType::ClientRevision;
    // The notice table further down shows that this client passes a range of 121 to 121 but not
    // one ending at 120, so a maximum of 120 excludes it.
    noti->ClientRestart->ClientRevisionMax = 120;
    Receive(noti);
    EXPECT_EQ(GameManager->EntryMetaUpdatedAt, fetched);
}

TEST_F(ServerNewsTest, OnlyTheLatestMaintenanceIsAnnouncedAndEndsTheGame) {
    AnnounceMaintenance(Minutes(10));
    AnnounceMaintenance(Minutes(30));
    // At 24 minutes the first closing time has passed and the second is 6 minutes away. No popup
    // means that the earlier announcement's timers no longer count.
    Pass(Minutes(24));
    EXPECT_EQ(TakePopupText(), "");
    Pass(Minutes(1));
    EXPECT_EQ(TakePopupText(), StringUtil::GetUIString("Alert_Maintenance_Noti", "5"));
    // This leads to 29:40, 20 seconds before closing, when nothing is due. Ten seconds later the
    // final alert is shown.
    Pass(Seconds(280));
    EXPECT_FALSE(Popup());
    Pass(Seconds(10));
    EXPECT_EQ(Popup()->text, StringUtil::GetUIString("Alert_Maintenance"));
    Run(9);
    EXPECT_FALSE(Application::Quitting());
    Run(3);
    EXPECT_TRUE(Application::Quitting()) << "even if the button isn't pressed";
}

TEST_F(ServerNewsTest, ANoticeIsAddedAndRemovedByNotifications) {
    auto change = New<Orvo::RealTimeNoticeChangeBase>();
    change->RealTimeNoticeChangeAdd = New<Orvo::RealTimeNoticeChangeAdd>();
    auto notice = change->RealTimeNoticeChangeAdd->NewRealTimeNotice = New<Orvo::RealTimeNotice>();
    auto noti = New<Orvo::RealTimeNoticeChangeNoti>();
    noti->RealTimeNoticeChangeList = {change};
    Receive(noti);
    EXPECT_EQ(DataManager::Instance().GameSession->RealTimeNotice, notice);
    // The same notification object is sent again with its add part cleared, so only the removal
    // takes effect.
    change->RealTimeNoticeChangeAdd = nullptr;
    change->RealTimeNoticeChangeRemove = New<Orvo::RealTimeNoticeChangeRemove>();
    Receive(noti);
    EXPECT_FALSE(DataManager::Instance().GameSession->RealTimeNotice);
}

TEST_F(ServerNewsTest, ANoticeThatReplacesAnotherWaitsForItsOwnTime) {
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
    auto announce = [&](TimeSpan in) {
        auto notice = New<Orvo::RealTimeNotice>();
        notice->StartAt = ServerClock->Now() + in;
        notice->EndAt = notice->StartAt + Hours(1);
        for (auto* text : {&notice->Title, &notice->Content}) {
            *text = New<Map<std::string, std::string>>();
            text->insert_or_assign(NoticeWidget::TextKey(), "Festival");
        }
        Jobs::SetRealTimeNoticeData(notice);
        Jobs::ApplyRealTimeNotice();
    };
    announce(Minutes(10));
    announce(Minutes(30));
    // After 11 minutes the first notice would have started, but it was replaced. After 31 minutes
    // the second has started, and it runs until minute 90.
    Pass(Minutes(11));
    EXPECT_FALSE(WidgetManager::Instance().IsActive(NoticeWidget::Id));
    Pass(Minutes(20));
    EXPECT_TRUE(WidgetManager::Instance().IsActive(NoticeWidget::Id));
}

TEST_F(ServerNewsTest, ANoticeIsStoredOnlyIfItIsMeantForThisClient) {
    using enum Orvo::OsType;
    // These are bits, so a notice can carry both filters, and each one that is set must match. The
    // fourth case fits the revision but not the system and is refused; the last has a revision
    // range of 0 to 0 that is ignored because its bit isn't set.
    constexpr int byRevision = 1, bySystem = 2;
    struct {
        int filters, oldest, newest;
        Orvo::OsType os;
        bool kept;
    } cases[] = {{0, 0, 0, Ios, true}, {byRevision, 100, 120, Ios, false}, {byRevision, 121, 121, Ios, true},
        {byRevision | bySystem, 100, 130, Ios, false}, {bySystem, 0, 0, Android, true}};
    for (auto& c : cases) {
        auto notice = New<Orvo::RealTimeNotice>();
        notice->NoticeType = decltype(notice->NoticeType)(c.filters);
        notice->ClientRevisionMin = c.oldest;
        notice->ClientRevisionMax = c.newest;
        notice->Os = c.os;
        Jobs::SetRealTimeNoticeData(notice);
        // A refused notice leaves null behind, not the notice of the previous case: the first case
        // stores one, and the second expects none.
        EXPECT_EQ(DataManager::Instance().GameSession->RealTimeNotice, c.kept ? notice : nullptr) << Text(*notice);
    }
}
