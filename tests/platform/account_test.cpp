// The publisher's account and the login hub, over real connections to a game service in the same process.
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_manager.h"
#include "empty_frontend.h"
#include "engine/device/digest.h"
#include "foundation/log_lines.h"
#include "foundation/text/json_util.h"
#include "foundation/time/time_util.h"
#include "game_test.h"
#include "platform/hub/quillon_api_callback_mgr.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/native/device_answers.h"
#include "platform/publisher/koru/koru_one_sdk.h"
#include "platform/publisher/koru/koru_sdk_engine_wrapper.h"
#include "platform/publisher/zentro_adapter.h"
#include "recording_server.h"
#include "services/game_service.h"
#include "state/session/account_info.h"
#include "step_until.h"

namespace {
using Step = QuillonAPIStep;

// The publisher's answers come from DeviceAnswers and need nothing but frames, as in After. The
// hub's answers travel over a connection, so Await pumps the service as well.
class AccountTest : public GameTest {
protected:
    GameService service;
    EmptyFrontend frontend;
    Texts responses; // of the publisher
    AccountTest() {
        JobManager::Instance().Awake();
        DeviceAnswers->Set("account", "ztid", "7");
    }
    // OnAlways notes success and failure alike. A successful installation has an empty error and
    // is noted as "installed " with the space at the end.
    ZentroAdapter::InstallHandler Installed() {
        return GOAction<std::string, std::string>::New()->OnAlways(
            [this](std::string error, std::string) { responses.push_back("installed " + error); });
    }
    ZentroAdapter::LoginHandler LoggedIn() {
        return GOAction<int, std::string>::New()->OnAlways(
            [this](int code, std::string) { responses.push_back("login " + std::to_string(code)); });
    }
    // Also empties `responses`, so each call is compared with its own answers only.
    Texts After(Action<> call) { // makes the call and returns the publisher's responses
        call();
        RunFrames(3);
        return std::exchange(responses, {});
    }
    // The publisher has to be installed before the login. A failed ASSERT leaves just this method,
    // and the calling test goes on.
    void InstallAndLogIn() {
        ZentroAdapter::Install(Installed());
        ZentroAdapter::Login(LoggedIn());
        RunFrames(3);
        ASSERT_EQ(std::exchange(responses, {}), (Texts{"installed ", "login 0"}));
    }
    // Call this after starting the step. It returns once the step is no longer in progress,
    // whether it has succeeded or failed, so the caller has to check the result.
    Ref<SystemResultOnQuillonHub> Await(Step step) {
        StepUntil([&] { return !QuillonHubMain::IsStepInProgress(step); },
            [this] {
                RunFrames(1, 0.02f);
                service.Pump();
            });
        return As<SystemResultOnQuillonHub>(QuillonHubMain::GetResult(step));
    }
    void StartHub() {
        std::string url = service.Url();
        QuillonHubMain::Initialize(url + "/hub", url + "/stat");
        EXPECT_EQ(Await(Step::Init)->ResultCode, SystemResultCode::Success);
    }
};
}

// The hub login comes after the publisher's login and the hub's initialization. Once it is done,
// the other steps don't depend on each other.
TEST_F(AccountTest, ThePlayerLogsInAtThePublisherAndThenAtTheHub) {
    InstallAndLogIn();
    StartHub();
    QuillonHubMain::Login();
    EXPECT_EQ(Await(Step::Login)->ResultCode, SystemResultCode::Success);
    EXPECT_EQ(GameManager->Account->UserID(), 1000000000000010001);
    EXPECT_EQ(GameManager->Account->Nickname, "Test");
    EXPECT_EQ(QuillonHubMain::GetAccessToken(), "local-token-1");
    // These four are started together and awaited afterwards. Each step keeps a result of its own,
    // so the order in which the answers arrive doesn't matter.
    QuillonHubMain::GetCountryList();
    QuillonHubMain::CheckClientVersion();
    QuillonHubMain::CheckLoginPopup();
    QuillonHubMain::SetShardId(GameManager->Account->UserID());
    for (auto step : {Step::GetCountry, Step::Version, Step::LoginPopup, Step::SetShardId})
        EXPECT_EQ(Await(step)->ResultCode, SystemResultCode::Success) << Name(step);
    EXPECT_EQ(GameManager->Account->MccCountryCode(), "kr");
}

TEST_F(AccountTest, TheHubGetsTheKeyOfThisMinuteAndThenItsOwnToken) {
    GameConfig::Build->DistroTarget = GameConfig::DistributionTarget::HM_CH_Dev;
    GameConfig::Build->QuillonHubPassPhrase = "phrase";
    // 25 minutes and 3 seconds in milliseconds. The key is made from the pass phrase and the full
    // minutes, hence "phrase25" below; the 3 seconds show that the rest is dropped.
    TimeUtil::Initialize(25 * 60'000 + 3000);
    RecordingServer hub;
    hub.SetOkResponse(R"({"error":1000,"result":{"user_id":"7","shard_id":1,"nick_name":"A","level":1,
        "access_token":"given","access":true}})");
    // Reads the newest request anew on each call, so it has to be called after the step in
    // question has been awaited.
    auto lastBody = [&] { return JsonUtil::Read(RecordingServer::BodyOf(hub.Requests().back())); };
    InstallAndLogIn();
    // The statistics go to the other server. Otherwise one of their requests could be the last one
    // recorded, and lastBody would read that.
    QuillonHubMain::Initialize(hub.Url(), service.Url() + "/stat");
    Await(Step::Init);
    QuillonHubMain::Login();
    ASSERT_EQ(Await(Step::Login)->ResultCode, SystemResultCode::Success);
    EXPECT_EQ(lastBody()["deviceInfo"]["session_key"], ToHex(Md5("phrase25")));
    QuillonHubMain::SetShardId(70002);
    Await(Step::SetShardId);
    EXPECT_EQ(lastBody()["access_token"], "given");

    // The brackets are balanced, so the depth of 50,000 arrays is the only thing wrong with this
    // answer. It has to end in a failure, not in endless recursion.
    hub.SetOkResponse(R"({"error":1000,"result":)" + std::string(50'000, '[') + std::string(50'000, ']') + "}");
    QuillonHubMain::SetShardId(70002);
    EXPECT_NE(Await(Step::SetShardId)->ResultCode, SystemResultCode::Success) << "nested without end";
    TakeErrors();
}

TEST_F(AccountTest, NoSecretIsWrittenAnywhere) {
    // Listening starts before anything is set up, so the lines of installation, initialization and
    // login are all included.
    auto log = LogLines::Listen();
    DeviceAnswers->Set("account", "sessionKey", "SessionSecret");
    GameConfig::Build->QuillonHubSecretKey = "HubSecret";
    QuillonHubMain::SetPushToken("PushSecret");
    InstallAndLogIn();
    StartHub();
    QuillonHubMain::Login();
    Await(Step::Login);
    QuillonHubMain::CheckClientVersion();
    Await(Step::Version);
    // Without this, the search below would also succeed if nothing had been logged at all.
    EXPECT_GT(log->lines.size(), 10u);
    // "local-token" is the beginning of the access token that the service hands out, so it finds
    // that token whatever its number.
    for (auto& line : log->lines)
        for (auto secret : {"SessionSecret", "HubSecret", "PushSecret", "local-token"})
            EXPECT_EQ(line.find(secret), std::string::npos) << line;
}

TEST_F(AccountTest, TheHubsRefusalsAndFailuresEndTheLogin) {
    using enum SystemResultCode;
    InstallAndLogIn();
    StartHub();
    // The hub's own codes, such as 5103, stay visible as the status. A failed request like 503
    // becomes 600, and an answer that can't be read becomes 9999.
    struct {
        const char* fault;
        SystemResultCode result;
        int status;
    } cases[] = {{"5103*1", QuillonHub_Login_BlockedSignIn, 5103}, {"3401*1", Session_Verify_Fail, 3401},
        {"5105*1", QuillonHub_LoginFailed, 5105}, {"503*1", QuillonHub_LoginFailed, 600},
        {"garbage*1", QuillonHub_LoginFailed, 9999}};
    for (auto& c : cases) {
        service.Fail("loginEx", Fault::Parse(c.fault));
        QuillonHubMain::Login();
        auto result = Await(Step::Login);
        EXPECT_EQ(result->ResultCode, c.result) << c.fault;
        EXPECT_EQ(result->StatusCode, c.status) << c.fault;
    }
    service.Fail("version", Fault::Parse("503"));
    QuillonHubMain::CheckClientVersion();
    EXPECT_EQ(Await(Step::Version)->ResultCode, Success) << "an old client may play if the version can't be checked";
    service.Fail("loginEx", Fault::Parse("never"));
    // Has to be set before the login starts. It keeps the wait for an answer that doesn't come
    // short.
    GameConfig::Network->EngineWebRequestTimeOuInSec = 1;
    QuillonHubMain::Login();
    EXPECT_EQ(Await(Step::Login)->StatusCode, 600) << "the title doesn't wait forever";
    TakeErrors();
}

TEST_F(AccountTest, ASecondLoginAsksOnlyPlayersWhoHaveLoggedOut) {
    InstallAndLogIn();
    DeviceAnswers->Set("failures", "login", "cancel"); // what the SDK would answer
    // The player is still logged in, so the SDK isn't asked and its prepared "cancel" has no
    // effect.
    EXPECT_EQ(After([&] { ZentroAdapter::Login(LoggedIn()); }), Texts{"login 0"});
    // Naming a login type does ask the SDK, and the cancellation is reported as 2. The player then
    // no longer counts as logged in, which is why the plain login below asks the SDK too and gets
    // its network error.
    EXPECT_EQ(After([&] { ZentroAdapter::Login(LoginType::GUEST, LoggedIn()); }), Texts{"login 2"});
    DeviceAnswers->Set("failures", "login", "no network");
    EXPECT_EQ(After([&] { ZentroAdapter::Login(LoggedIn()); }), Texts{"login 1"});
    EXPECT_FALSE(frontend.WasEntered()) << "the front end is already on screen";
    EXPECT_EQ(After([&] { ZentroAdapter::Install(Installed()); }), Texts{"installed "});
}

TEST_F(AccountTest, LoggingOutOrSwitchingTheAccountRestartsTheGame) {
    InstallAndLogIn();
    After([] { ZentroAdapter::Logout(false); });
    EXPECT_TRUE(frontend.WasEntered());
    // The checks rely on WasEntered starting afresh with each call: the restart after the logout
    // must not show up again in the check that follows the refused switches.
    InstallAndLogIn();
    auto sdk = Scene::Find("__SDKGameObject")->Get<KoruOneSDK>();
    // A refused switch, text that isn't JSON and a message without isSuccess: none of them may
    // change the account.
    for (auto msg : {R"({"isSuccess":false})", "no", R"({"ztid":"8"})"}) sdk->onKoruSdkSwitchAccount(msg);
    EXPECT_FALSE(frontend.WasEntered());
    sdk->onKoruSdkSwitchAccount(R"({"isSuccess":true,"ztid":"8"})");
    EXPECT_TRUE(frontend.WasEntered());
    EXPECT_EQ(ZentroAdapter::GetLoginResult("ztid"), "8");
    After([] { ZentroAdapter::Logout(true); });
    EXPECT_FALSE(frontend.WasEntered()) << "after a forced logout, the caller does this";
}

TEST_F(AccountTest, TheHubCanStopTheStartWithItsVersionCheckOrAPopup) {
    StartHub();
    using enum QuillonCallback;
    // The expected values show the rules. Of the version types here, 8 and 9 stop the start, with
    // status 0 and -1, while 3 doesn't. For the login pop-ups, one entry with content is enough
    // wherever it is in the list, but its URL is passed on only if it has a type.
    struct {
        QuillonCallback callback;
        Step step;
        const char* msg;
        int result, status;
        const char* url;
    } cases[] = {{onCheckClientVersion, Step::Version, R"({"result":{}})", 0, 0, ""},
        {onCheckClientVersion, Step::Version, R"({"result":{"system_popup_type_id":8,"popup_url":"u"}})", 1004, 0, "u"},
        {onCheckClientVersion, Step::Version, R"({"result":{"system_popup_type_id":9}})", 1004, -1, ""},
        {onCheckClientVersion, Step::Version, R"({"result":{"system_popup_type_id":3}})", 0, 0, ""},
        {onCheckLoginPopup, Step::LoginPopup, R"({"result":[{},{}]})", 0, 0, ""},
        {onCheckLoginPopup, Step::LoginPopup, R"({"result":[{},{"system_popup_type_id":6,"popup_url":"u"}]})", 1005, 0,
            "u"},
        {onCheckLoginPopup, Step::LoginPopup, R"({"result":[{"popup_url":"u"}]})", 1005, 0, ""}};
    for (auto& c : cases) {
        // The answer is handed over directly, without a request. The result is available as soon
        // as Receive returns, so there is nothing to await.
        QuillonAPICallbackMgr::Receive(c.callback, c.msg);
        auto result = As<SystemResultOnQuillonHub>(QuillonHubMain::GetResult(c.step));
        EXPECT_EQ(int(result->ResultCode), c.result) << c.msg;
        EXPECT_EQ(result->StatusCode, c.status) << c.msg;
        EXPECT_EQ(result->Url, c.url) << c.msg;
    }
}

TEST_F(AccountTest, TheHubsResponsesReachTheGameCompletely) {
    InstallAndLogIn();
    RecordingServer hub;
    QuillonHubMain::Initialize(hub.Url(), hub.Url());
    // Ends just before the number of the pop-up type, which each answer below adds together with
    // the closing brackets.
    const std::string popup = R"({"error":1000,"result":{"popup_list":[{"system_popup_type_id":)";
    // The text contains the word "error" on purpose: it must arrive as the message and not be
    // taken for the error field.
    hub.SetOkResponse(popup + R"(8,"system_popup_content":"an error is mended","popup_url":"u"}]}})");
    QuillonHubMain::CheckClientVersion();
    auto version = Await(Step::Version);
    EXPECT_EQ(int(version->ResultCode), 1004);
    EXPECT_EQ(version->Message, "an error is mended");
    hub.SetOkResponse(popup + R"(6,"popup_url":"u"}]}})");
    QuillonHubMain::CheckLoginPopup();
    EXPECT_EQ(Await(Step::LoginPopup)->Url, "u");

    // Left open so that the answers can differ in a single field. Without "access" the login
    // fails; with it, even if it is false, it succeeds.
    const std::string login =
        R"({"error":1000,"result":{"user_id":"100000000000042","shard_id":3,"access_token":"100000000000042")";
    hub.SetOkResponse(login + "}}");
    QuillonHubMain::Login();
    EXPECT_EQ(Await(Step::Login)->StatusCode, 9999) << "it does not say whether there are pop-ups";
    hub.SetOkResponse(login + R"(,"access":false}})");
    QuillonHubMain::Login();
    EXPECT_EQ(int(Await(Step::Login)->ResultCode), 0);
    // The user ID times 10,000 plus the shard: 100000000000042 and 3 give 1000000000000420003. A
    // double can't hold this number exactly, so it has to be calculated with integers.
    EXPECT_EQ(GameManager->Account->UserID(), 1000000000000420003);
    EXPECT_EQ(QuillonHubMain::GetAccessToken(), "100000000000042");
    TakeErrors();
}

TEST_F(AccountTest, LinkingAnotherPlayersAccountLogsThisPlayerOut) {
    StartHub();
    GameManager->Account->SetUserID(1000000000000010001);
    // Starts the linking and delivers the hub's answer by hand. The result can be read
    // immediately, so each message is judged by itself.
    auto respond = [](const char* msg) {
        QuillonHubMain::RegisterExternalAccount("g", false);
        QuillonAPICallbackMgr::Receive(QuillonCallback::onRegisterExternalAccount, msg);
        return int(QuillonHubMain::GetResult(Step::ExternalAccount)->ResultCode);
    };
    EXPECT_EQ(respond(R"({"statusCode":1000})"), 0);
    // 5410 says that the account is already linked, and `result` says to whom. If that is this
    // player, nothing has to change; another player's ID gives 1200 and leads back to the front
    // end.
    EXPECT_EQ(respond(R"({"statusCode":5410,"result":"1000000000000010001"})"), 0);
    EXPECT_FALSE(frontend.WasEntered());
    EXPECT_EQ(respond(R"({"statusCode":5410,"result":"1000000000000020001"})"), 1200);
    EXPECT_TRUE(frontend.WasEntered());
}
