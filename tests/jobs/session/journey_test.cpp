// Failures between the client and the game's servers, tested with the whole game running.
#include "app/startup/game_flow.h"
#include "core/config/system_result.h"
#include "core/jobs/job_helper.h"
#include "core/log/logger_manager.h"
#include "engine/app/preferences.h"
#include "engine/assets/files.h"
#include "foundation/log_lines.h"
#include "full_game_test.h"
#include "jobs/session/login_contexts.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "protocol/login.h"
#include "protocol/town.h"
#include "requests/session/login_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/session/app_statistics.h"
#include "state/session/connection_info.h"
#include "state/session/warp_context.h"
#include "state/town/town_data.h"

namespace {
class JourneyTest : public FullGameTest {
protected:
    static constexpr int64_t home = player, neighbour = Rules::Neighbours[0], stranger = Rules::Neighbours[1];

    static void SetOutFor(int64_t town) { GameFlow::VisitAnotherTown(New<AuthCtxVisitTown>(town, 1, false)); }
    // The ID is read after ReachesTown has succeeded. The 0 matches none of the three towns, so a
    // journey that gets stuck fails the comparison.
    int64_t TownReached() { return ReachesTown() ? DataManager::Instance().Town->ID : 0; }
};
}

// Faults up to AvatarTownLoginPrepareReq leave the player in the neighbour's town, while those
// from TSAccountAuthReq on lead home.
TEST_F(JourneyTest, AFailedVisitLeavesThePlayerInTheOldTownOrAtHome) {
    constexpr int onlyAnAlert = 0;
    struct {
        std::string request, fault;
        int message;
        int64_t end;
    } cases[] = {
        {"DSAccountAuthReq", "BannedAccount", 6011, neighbour},
        {"DSAccountAuthReq", "cut", onlyAnAlert, neighbour},
        {"DSTownBookingReq", "OverflowBooking", 6102, neighbour},
        {"AvatarTownLoginPrepareReq", "BadTownId", 7000, neighbour},
        {"TSAccountAuthReq", "UnderMaintenance", 6500, home},
        {"TSAccountAuthReq", "cut", onlyAnAlert, home},
        {"AvatarTownLoginVisitReq", "BadTownPermit", 6606, home},
        {"AvatarTownLoginVisitReq", "cut", onlyAnAlert, home},
        {"AvatarTownLoginVisitReq", "garbage", onlyAnAlert, home},
        {"AvatarTownLoginVisitReq", "never", onlyAnAlert, home},
    };
    Launch();
    for (auto& c : cases) {
        SCOPED_TRACE(c.request + " " + c.fault);
        // The cases share one running game. A case that ended in the neighbour's town leaves the
        // player in place for the next one; after Launch or a return home the visit has to be made
        // first.
        if (TownReached() != neighbour) SetOutFor(neighbour);
        ASSERT_EQ(TownReached(), neighbour);
        // This is a reference to the manager's own text, so the lambda below sees a new alert.
        // Clearing it keeps the alert of the previous case from being taken for this one.
        auto& alert = WidgetManager::Instance().lastWarningMessage = "";
        // The suffix *1 makes the request fail a single time. Without it the login that brings the
        // player home would meet the same fault.
        service->Fail(c.request, Fault::Parse(c.fault + "*1"));
        double start = Time::unscaled;
        // This warp belongs to the visit to the stranger. A failed visit must drop it, or the shop
        // would open in the town where the player ends up.
        DataManager::Instance().MyAvatar->WarpCtx = New<WarpToOpenRoadShop>();
        SetOutFor(stranger);
        if (c.message == onlyAnAlert) {
            ASSERT_TRUE(Until([&] { return alert == "alert_cannot_visit_town"; }));
        } else {
            ASSERT_EQ(WaitForResultCode(), c.message);
            Confirm();
        }
        // The time is measured before TownReached, so that the journey home doesn't count.
        EXPECT_EQ(Time::unscaled - start > 120, c.fault == "never") << "only a missing response takes time to notice";
        EXPECT_EQ(TownReached(), c.end);
        EXPECT_FALSE(Application::Quitting());
        EXPECT_FALSE(NetworkManager::Instance().GetAuthContext()) << "the login is over";
        Play(1);
        EXPECT_FALSE(FindInScene("RoadShop Widget")) << "the player wanted to see the stranger's";
    }
    TakeErrors();
}

TEST_F(JourneyTest, LosingBothConnectionsOnTheWayToATownLeadsToANewLogin) {
    Launch();
    ASSERT_EQ(TownReached(), home);
    bool isBooked = false;
    // The hook serves to catch the moment of the booking. It returns an empty Fault, so each
    // request is still answered normally.
    service->faultFor = [&](const RecordType& request) {
        if (request.ShortName() == "DSTownBookingReq") {
            JobHelper::Pause(); // so that the response is still waiting when the connections are lost
            isBooked = true;
        }
        return Fault();
    };
    SetOutFor(neighbour);
    ASSERT_TRUE(Until([&] { return isBooked; }));
    // The hook must go before the new login, whose own booking would pause the jobs again.
    service->faultFor = nullptr;
    Play(0.5f);
    service->DropConnections();
    Play(0.5f);
    // The booking's response is handled only now, after both connections are gone.
    JobHelper::Resume();
    ASSERT_EQ(WaitForResultCode(), 4501);
    Confirm();
    EXPECT_EQ(TownReached(), home);
    SetOutFor(neighbour);
    EXPECT_EQ(TownReached(), neighbour) << "the servers know the player again";
}

TEST_F(JourneyTest, AnErrorInTheGameWhileConnectingIsReportedAndLeadsHome) {
    Launch();
    ASSERT_EQ(TownReached(), home);
    for (auto server : {TSocketType::DS, TSocketType::TS}) {
        SCOPED_TRACE(Name(server));
        SetOutFor(neighbour);
        // The connection info has to vanish while this server is being connected to; at another
        // moment a different step would fail.
        ASSERT_TRUE(Until(
            [&] { return NetworkManager::Instance().GetConnectionState(server) == ConnectionState::Connecting; }));
        // Without the connection info the game's own code fails. It is put back before Confirm,
        // because the login that leads home uses it.
        auto known = std::exchange(GameManager->Connection, nullptr);
        ASSERT_NE(WaitForResultCode(), 0);
        GameManager->Connection = known;
        Confirm();
        EXPECT_EQ(TownReached(), home);
        EXPECT_FALSE(Application::Quitting());
    }
    TakeErrors();
}

TEST_F(JourneyTest, AnErrorWhileHandlingTheFirstResponseIsReported) {
    Launch();
    ASSERT_TRUE(Until([] { return NetworkManager::Instance().Client(TSocketType::DS).IsAwaitingResponse(); }));
    // The request is already on its way, so the missing statistics are first noticed by the code
    // that handles its response.
    GameManager->AppStats = nullptr;
    EXPECT_EQ(WaitForResultCode(), 9999);
    GameManager->AppStats = New<AppStatistics>();
    TakeErrors();
}

TEST_F(JourneyTest, AMissingTownServerLeadsBackToTheTitle) {
    int bookings = 0;
    // The booking itself succeeds but names an address at which no town server answers. The
    // counter tells a repeated login from a mere second attempt to connect: the first booking
    // comes from Launch, the second after Confirm.
    service->OnRequest<Orvo::DSTownBookingReq, Orvo::DSTownBookingAck>([&](auto&, auto&, auto& response) {
        ++bookings;
        response.TownServerIp = "127.0.0.1";
        response.TownServerPort = 9;
    });
    Launch();
    ASSERT_EQ(WaitForResultCode(), 4500);
    Confirm();
    EXPECT_EQ(WaitForResultCode(), 4500);
    EXPECT_EQ(bookings, 2) << "the whole login has been repeated once";
    TakeErrors();
}

TEST_F(JourneyTest, AVisitWithoutTheTownsDataIsAFailure) {
    // The response has a bag for the avatar but none for the town, and half of the data must not
    // count as a successful visit.
    service->OnRequest<Orvo::AvatarTownLoginVisitReq, Orvo::AvatarTownLoginVisitAck>(
        [](auto&, auto&, auto& response) { response.AvatarBag = New<Orvo::AvatarBag>(); });
    Launch();
    EXPECT_EQ(WaitForResultCode(), 4001);
}

TEST_F(JourneyTest, ARejectedAvatarIsReported) {
    Serve({.newPlayers = true});
    service->Fail("AvatarRegisterReq", Fault::Parse("BadOutfit"));
    Launch();
    ASSERT_TRUE(ReachesScene("AvatarScene"));
    // The outfit is sent to the server when the player starts, so the rejection can't come
    // earlier.
    Tap(FindInScene("Start"));
    EXPECT_EQ(WaitForResultCode(), 6804);
}

TEST_F(JourneyTest, ARestartAndADeletedAvatarLeadToTheTitle) {
    Launch();
    ASSERT_TRUE(ReachesTown());
    auto restart = New<Orvo::ClientRestartNoti>();
    restart->ClientRestart = New<Orvo::ClientRestart>();
    restart->ClientRestart->ClientRestartType = Orvo::ClientRestartType::All;
    auto meta = GameManager->EntryMeta;
    service->NotifyAllClients(*restart);
    // The menu has to be seen first. The player is still in the town when the notification is
    // sent, so ReachesTown alone could succeed without a restart.
    ASSERT_TRUE(ReachesScene("FrontendMenu") && ReachesTown());
    // A different object shows that the entry data has been fetched anew, not just the scene
    // changed.
    EXPECT_NE(GameManager->EntryMeta, meta);

    NetworkHelper::SendAvatarUnregister(New<AuthCtxUnregister>());
    EXPECT_TRUE(ReachesScene("FrontendMenu"));
}

TEST_F(JourneyTest, NoKeyOrTokenIsLoggedOrStored) {
    // Listening starts before Launch so that the lines of the first login are searched too.
    auto log = LogLines::Listen();
    Launch();
    ASSERT_TRUE(ReachesTown());
    Texts secrets{QuillonHubMain::GetAccessToken(), std::to_string(GameManager->Connection->GlobalSessionKey)};
    service->Fail("TSAccountAuthReq", Fault::Parse("garbage*1")); // failures log more details
    SetOutFor(neighbour);
    ASSERT_EQ(TownReached(), home);
    // The way home included another login, which may have brought a new session key. Both keys are
    // searched for.
    secrets.push_back(std::to_string(GameManager->Connection->GlobalSessionKey));

    // Saving and shutting down come before the files are read, so that settings and log lines
    // still held in memory are searched as well.
    Preferences::Save();
    LoggerManager::Instance().Shutdown();
    std::string written;
    for (auto& line : log->lines) written += line + "\n";
    for (auto& file : FilesBelow(Application::DataFolder()))
        written += ReadFile(Application::DataFolder() + "/" + file).value();
    // This proves that the text covers the login at all; in an empty log no secret would be found
    // either.
    EXPECT_NE(written.find("=> OnTSAccountAuth"), std::string::npos);
    for (auto& secret : secrets) EXPECT_EQ(written.find(secret), std::string::npos) << secret;
    TakeErrors();
}
