// The login into a town, over real connections to a game service in the same process.
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/job_helper.h"
#include "core/jobs/job_manager.h"
#include "core/jobs/sys_job_manager.h"
#include "core/locale/app_blueprint_storage.h"
#include "engine/object/template.h"
#include "engine/time/local_clock.h"
#include "game_test.h"
#include "jobs/session/login_contexts.h"
#include "jobs/session/payload_job_dispatcher.h"
#include "jobs/session/town_switch_jobs.h"
#include "net/entry_point_client.h"
#include "net/network_manager.h"
#include "platform/in_game_tools.h"
#include "protocol/login.h"
#include "protocol/outfit.h"
#include "requests/session/login_requests.h"
#include "services/game_service.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/connection_info.h"
#include "state/town/town_data.h"
#include "step_until.h"
#include "ui/framework/popups/system_message_widget.h"
#include "ui/framework/widget_manager.h"

namespace {
class LoginTest : public GameTest {
protected:
    static constexpr int64_t player = 1000000000000010001;
    std::unique_ptr<GameService> service = std::make_unique<GameService>();
    NetworkManager& network = NetworkManager::Instance();
    Ptr<Component> runner;

    // Starts by hand the parts of the game that a login needs. The account gets its ID here,
    // before a test contacts the entry service.
    LoginTest() {
        LocalClock::Set(DateTime() + Minutes(1000));
        AppBlueprintStorage::Instance().Load();
        JobManager::Instance().Awake();
        SysJobManager::Instance().Awake();
        network.Awake();
        WidgetManager::Instance().Start();
        PayloadJobDispatcher::Initialize();
        GameManager->Tools = Instantiate(LoadTemplate("In-Game Tools"))->Get<InGameTools>();
        GameManager->applicationFocusedAt = {};
        GameConfig::Build->Locale = Language::en;
        GameManager->Account->SetUserID(player);
        runner = SceneObject::Create("Steps")->Add<Component>();
    }

    // Client and service take turns on this one thread. Waiting therefore has to go through Step:
    // in a loop that doesn't pump the service, no request would ever be answered.
    void Step() {
        RunFrames(1, 0.02f);
        service->Pump();
        network.Update();
    }
    template<class F> bool Until(F done) {
        return StepUntil(done, [this] { Step(); });
    }
    // Returns 0 on success.
    int AskEntryService(int64_t town = 0) {
        auto client = New<EntryPointClient>();
        // The routine runs on the runner while Until steps the game, and asked turns false when it
        // has ended. The result is read only after that.
        auto asked = runner->StartRoutine(client->RequestEntryServer(service->Url() + "/entry", town));
        EXPECT_TRUE(Until([&] { return !asked; }));
        return int(client->GetResult()->ResultCode);
    }
    // The entry service comes first, since it tells the client where to connect. The method
    // returns as soon as the session has begun; the caller waits for isTownReady or for an alert.
    Ref<AuthCtxStart> LogIn() {
        EXPECT_EQ(AskEntryService(), 0);
        auto context = New<AuthCtxStart>(Orvo::ConnectionMode::GameStart);
        network.BeginDSAuthSession(context);
        return context;
    }
    // A message that has been destroyed counts as none, which lets a test clear the last alert
    // before it waits for another.
    int AlertShown() { // the code of the result that the player is shown; 0: none
        auto message = WidgetManager::Instance().lastSysMessage;
        return message && message->systemResult ? int(message->systemResult->ResultCode) : 0;
    }
};
}

TEST_F(LoginTest, ALoginReturnsTheDataOfThePlayerAndTheTown) {
    auto context = LogIn();
    ASSERT_TRUE(Until([&] { return context->isTownReady; }));
    EXPECT_EQ(context->TownID(), player);
    EXPECT_EQ(context->avatarBag->Nickname, "Farmer");
    EXPECT_TRUE(context->townBag);
    EXPECT_EQ(network.GetAuthContext(), nullptr) << "the login is over";
    // This server only leads the way to the town, so its connection is closed once the town is
    // reached.
    EXPECT_EQ(network.GetConnectionState(TSocketType::DS), ConnectionState::Disconnected);
    EXPECT_EQ(GameManager->Connection->ShardName, "Server 1");
    // The few seconds allow for the time that passed during the steps.
    EXPECT_LT(std::abs((ServerClock->Now() - service->Now()).Seconds()), 5) << "it continues the server's time";
    EXPECT_EQ(AlertShown(), 0);
}

TEST_F(LoginTest, ALoginIsRepeatedOnceIfTheOldSessionIsStillOpen) {
    // The fault occurs once, so the repeated login gets through without an alert.
    service->Fail("TSAccountAuthReq", Fault::Parse("DuplicatedSession*1"));
    auto context = LogIn();
    ASSERT_TRUE(Until([&] { return context->isTownReady; }));
    // Without a count the fault stays, so the repetition fails as well. The player then sees the
    // code instead of an endless series of logins.
    service->Fail("TSAccountAuthReq", Fault::Parse("DuplicatedSession"));
    context = LogIn();
    ASSERT_TRUE(Until([&] { return AlertShown() != 0; }));
    EXPECT_EQ(AlertShown(), 6509);
}

TEST_F(LoginTest, EachFailureHasItsOwnCode) {
    struct {
        const char *request, *fault;
        // The names of refusals lead to codes from the server, while garbage, never and cut
        // disturb the transfer itself and lead to codes of the client.
        int result;
    } cases[] = {{"DSAccountAuthReq", "BannedAccount", 6011}, {"DSTownBookingReq", "CannotFindTownServer", 6101},
        {"TSAccountAuthReq", "UnderMaintenance", 6500}, {"AvatarTownLoginVisitReq", "BadTownPermit", 6606},
        {"DSAccountAuthReq", "4", 5}, {"TSAccountAuthReq", "garbage", 4001}, {"TSAccountAuthReq", "never", 4007},
        {"DSAccountAuthReq", "cut", 4501}};
    for (auto& c : cases) {
        service->Fail(c.request, Fault::Parse(c.fault));
        LogIn();
        ASSERT_TRUE(Until([&] { return AlertShown() != 0; })) << c.request << " " << c.fault;
        EXPECT_EQ(AlertShown(), c.result) << c.request << " " << c.fault;
        // The fault would last into the next case, which expects a different one, so an empty
        // fault replaces it.
        service->Fail(c.request, {});
        // Ending the sessions and stepping on lets the connections close before the next login
        // opens new ones.
        network.EndAuthSessions();
        for (int i = 0; i < 10; ++i) Step();
        // Without this AlertShown would still return the old code, and the next case would stop
        // waiting at once.
        DestroyNow(WidgetManager::Instance().lastSysMessage->object);
    }
    TakeErrors();
}

TEST_F(LoginTest, AConnectionLostJustBeforeTheTownsSceneIsReported) {
    auto context = LogIn();
    ASSERT_TRUE(Until([&] { return context->isTownReady; }));
    JobHelper::Pause();
    // The job waits in the paused queue while the connection is lost, so it starts with complete
    // data but without a server.
    JobHelper::Push(Jobs::PrepareTownScene(context));
    service->DropConnections();
    // The loss has to be noticed before the jobs resume; otherwise the scene could be prepared as
    // if still connected.
    ASSERT_TRUE(Until([&] { return network.GetConnectionState(TSocketType::TS) == ConnectionState::Disconnected; }));
    JobHelper::Resume();
    ASSERT_TRUE(Until([&] { return AlertShown() != 0; }));
    EXPECT_EQ(AlertShown(), 4501);
}

TEST_F(LoginTest, RefusalsOfTheEntryServiceAreReported) {
    std::pair<const char*, int> cases[] = {{"UnderMaintenance", 1503}, {"BadRevision", 1509}, {"BadPublisher", 1502},
        {"404", 1501}, {"garbage", 1502}, {"cut", 1500}};
    for (auto [fault, result] : cases) {
        // Each fault replaces the one before it, and the result comes from a new client, so
        // nothing has to be cleared between the cases.
        service->Fail("entry", Fault::Parse(fault));
        // An unreadable answer gives the same code as a bad publisher, 1502, while a missing page
        // and a cut connection have their own.
        EXPECT_EQ(AskEntryService(), result) << fault;
    }
    TakeErrors();
}
