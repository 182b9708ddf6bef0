// What servers say without being asked.
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/sys_job_manager.h"
#include "core/locale/app_blueprint_storage.h"
#include "foundation/string_util.h"
#include "jobs/notice_jobs.h"
#include "net/net_message_context.h"
#include "net/payload_job_dispatcher.h"
#include "protocol/chat.h"
#include "protocol/login.h"
#include "protocol/order.h"
#include "screen_test.h"
#include "state/game_session_data.h"
#include "state/system_result.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/widgets/system_message_widget.h"

namespace {
// Hands messages directly to NetworkManager, without a connection, and looks at the pop-ups,
// logged errors and state that result.
class ServerNewsTest : public ScreenTest {
protected:
    NetworkManager& network = NetworkManager::Instance();

    ServerNewsTest() {
        GameManager->applicationFocusedAt = {};
        AppBlueprintStorage::Instance().Load();
        SysJobManager::Instance().Awake();
        PayloadJobDispatcher::Initialize();
    }
    // The frames let the jobs that the message has set off run before the test looks at their
    // effects.
    void Receive(Ref<Record> message, Ref<Obj> userData = nullptr, HostId sender = noHost) {
        network.OnReceivedMessage(message, userData, sender);
        Frames(3);
    }
    // The clock jumps in one go and timers are updated once, at the new time. Split the time into
    // several calls to see what happens in between.
    static void Pass(TimeSpan time) {
        LocalClock::Set(LocalClock::Now() + time);
        TimerManager::Instance().Update();
    }
    static Ptr<SystemMessageWidget> Popup() { return WidgetManager::Instance().lastSysMessage; }
    // Destroying the pop-up makes Popup() null again, so a later check can't mistake the old
    // pop-up for a new one. Without a pop-up, the text is empty.
    static std::string TakePopupText() {
        if (!Popup()) return "";
        std::string text = Popup()->text;
        DestroyNow(Popup()->object);
        return text;
    }
    void AnnounceMaintenance(TimeSpan in) {
        auto change = New<Orvo::MaintenanceChangeBase>();
        change->MaintenanceChangeAdd = New<Orvo::MaintenanceChangeAdd>();
        change->MaintenanceChangeAdd->NewMaintenance = New<Orvo::Maintenance>();
        // The closing time is relative to network.Now(), not to LocalClock directly.
        change->MaintenanceChangeAdd->NewMaintenance->CloseAt = network.Now() + in;
        auto noti = New<Orvo::MaintenanceChangeNoti>();
        noti->MaintenanceChangeList = {change};
        Receive(noti);
    }
};
}

TEST_F(ServerNewsTest, AnErrorAnswerIsShownAndFreesWhatItsRequestHasLocked) {
    // The codes of the protocol and of the game differ: 4 and 5 are swapped, so a plain cast would
    // be right for 1 to 3 only. The unknown code 6 becomes 9999.
    for (auto [code, shown] : {std::pair(1, 1), {2, 2}, {3, 3}, {4, 5}, {5, 4}, {6, 9999}}) {
        auto model = New<LockableBase>();
        model->TryLock();
        auto error = New<Orvo::ErrorAck>();
        error->Code = Orvo::ErrorCode(code);
        Receive(error, New<NetMessageContext>()->Unlock(model)->Then([](std::string) { FAIL(); }));
        EXPECT_EQ(int(Popup()->systemResult->ResultCode), shown);
        EXPECT_FALSE(model->IsLocked());
        TakePopupText();
    }
}

TEST_F(ServerNewsTest, WhatNobodyHandlesIsLoggedAndScriptsHearOfEverything) {
    ScriptManager::Initialize();
    TakeErrors(); // this game has no script of its own
    // Hear returns a function that appends the step, the message type and the third argument to
    // `heard`. A message with a context goes to OnAck, one without to OnMessage, where the sender
    // is nil if there is no host.
    ScriptManager::LoadString(R"(heard = ""
        local function Hear(step) return function(message, type, from)
            heard = heard .. step .. " " .. type .. " " .. tostring(from) .. ";"
        end end
        NetMessage = {OnAck = Hear("ack"), OnMessage = Hear("message")})");
    Receive(New<Orvo::TimeCheckNoti>());
    Receive(New<Orvo::MailReadAck>(), New<NetMessageContext>());
    EXPECT_EQ(TakeErrors(), Texts());
    // Without handlers, the next message is one that nobody handles. It must be logged once and
    // still reach the script.
    network.MessageHandlers.clear();
    Receive(FindRecord("Orvo.UnsitRoute")->New(), nullptr, 7);
    EXPECT_EQ(TakeErrors().size(), 1u);
    EXPECT_EQ(ScriptManager::GetScript()->Global("heard").Text(),
        "message Orvo.TimeCheckNoti nil;ack Orvo.MailReadAck NetMessageContext;message Orvo.UnsitRoute 7;");
}

TEST_F(ServerNewsTest, WhoIsKickedOutLeavesTheGame) {
    Receive(New<Orvo::TSAccountSessionKickOutNoti>());
    Run(1);
    EXPECT_FALSE(Application::Quitting());
    Popup()->OnClickYes();
    EXPECT_TRUE(Application::Quitting());
}

TEST_F(ServerNewsTest, ARestartThatIsMeantForOthersIsNone) {
    // The time of the last update serves as a marker: if it is unchanged at the end, neither
    // message was taken as a reason to restart.
    DateTime fetched = GameManager->EntryMetaUpdatedAt = LocalClock::Now();
    auto noti = New<Orvo::ClientRestartNoti>();
    Receive(noti);
    noti->ClientRestart = New<Orvo::ClientRestart>();
    noti->ClientRestart->ClientRestartType = Orvo::ClientRestartType::ClientRevision;
    // The client under test has revision 121, as the notice for exactly 121 to 121 in the last
    // test shows, so a restart of revisions up to 120 isn't for it.
    noti->ClientRestart->ClientRevisionMax = 120;
    Receive(noti);
    EXPECT_EQ(GameManager->EntryMetaUpdatedAt, fetched);
}

TEST_F(ServerNewsTest, OnlyTheLatestMaintenanceIsWarnedOfAndEndsTheGame) {
    // The second announcement replaces the first, whose warning would otherwise be on screen after
    // 24 minutes. With 30 minutes to go, the warning is due after 25, when 5 are left.
    AnnounceMaintenance(Minutes(10));
    AnnounceMaintenance(Minutes(30));
    Pass(Minutes(24));
    EXPECT_EQ(TakePopupText(), "");
    Pass(Minutes(1));
    EXPECT_EQ(TakePopupText(), StringUtil::GetUIString("Alert_Maintenance_Noti", "5"));
    // Now 20 seconds are left, which is too early for the final message. Ten seconds later it has
    // to be there.
    Pass(Seconds(280));
    EXPECT_FALSE(Popup());
    Pass(Seconds(10));
    EXPECT_EQ(Popup()->text, StringUtil::GetUIString("Alert_Maintenance"));
    // The game must still be running after 9 and have ended after 12.
    Run(9);
    EXPECT_FALSE(Application::Quitting());
    Run(3);
    EXPECT_TRUE(Application::Quitting()) << "nobody has to press the button";
}

TEST_F(ServerNewsTest, ANoticeIsKeptWhenItIsMeantForThisClient) {
    using enum Orvo::OsType;
    // A notice's limits count only if their flag is set. The first case names iOS and revisions 0
    // to 0 but has no flags, so it is kept. In the fourth, the revision fits but the system
    // doesn't.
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
        // A rejected notice also removes the one kept before: the second case expects null
        // although the first has stored its notice.
        EXPECT_EQ(DataManager::Instance().GameSession->RealTimeNotice, c.kept ? notice : nullptr) << Text(*notice);
    }
}
