// How the game handles responses that the local hub never sends.
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "engine/time/local_clock.h"
#include "platform/hub/quillon_api_callback_mgr.h"
#include "platform/hub/quillon_chatting_helper.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/platform_test.h"
#include "platform/publisher/zentro_adapter_delegate.h"
#include "recording_server.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/player_local_data.h"

namespace hubCallbacks {
using enum QuillonCallback;
using QuillonAPICallbackMgr::Receive;
using Step = QuillonAPIStep;

// These tests play the platform's part: they pass a callback's name and JSON to Receive and check
// what the game makes of it. Most results show as the state of a login step, which stays in
// progress until a callback ends it; others appear in the account, in the callbacks given by the
// test, or in heard, the list of calls. Requests that the game itself sends go to a local
// recording server, whose fixed answer counts as a failure. The listeners, steps and account are
// shared, so the callbacks must come in the order shown.
class HubCallbacksTest : public PlatformTest {
protected:
    RecordingServer hub;
    HubCallbacksTest() {
        // The HTTP request succeeds, but its content is an error, so each request of a test ends
        // in its onFailed callback.
        hub.SetOkResponse(R"({"error":1})");
        QuillonHubMain::Initialize(hub.Url(), hub.Url());
        heard.clear(); // the start has cancelled old reminders
        // The number is too large for a double to hold exactly, so it would change if it were ever
        // read as one.
        GameManager->Account->SetUserID(1000000000000010001);
        GameConfig::Logging->UserLogToHub = false;
    }
    // The progress is asked first, because the result is dereferenced and is read here only once
    // the step has ended.
    static int ResultOf(Step step) { // -1: none yet
        return QuillonHubMain::IsStepInProgress(step) ? -1 : int(QuillonHubMain::GetResult(step)->ResultCode);
    }
};

TEST_F(HubCallbacksTest, OnlyTheLatestListenerIsNotified) {
    struct Deaf final : QuillonAPIInterface {
        void On(QuillonCallback, const std::string&) override {}
    };
    // A pushed listener hides the one below it, so the failure reaches Deaf and the step Init goes
    // on waiting.
    QuillonAPICallbackMgr::PushListener(New<Deaf>());
    Receive(onFailedToInitialize, "{}");
    EXPECT_EQ(ResultOf(Step::Init), -1);
    QuillonAPICallbackMgr::PopListener();
    Receive(onFailedToInitialize, "{}");
    EXPECT_EQ(ResultOf(Step::Init), 1000);
    // This pops more than the test has pushed and so takes away the game's listener too. The
    // success that follows reaches nobody, and Init keeps its 1000.
    for (int i = 0; i < 2; ++i) QuillonAPICallbackMgr::PopListener();
    Receive(onInitialize);
    EXPECT_EQ(ResultOf(Step::Init), 1000);
}

TEST_F(HubCallbacksTest, AFailingListenerIsNotifiedOfTheFailure) {
    struct Clumsy final : QuillonAPIInterface {
        Texts told;
        void On(QuillonCallback, const std::string& msg) override {
            told.push_back(msg);
            // The first message alone makes it throw; otherwise the report of the failure would
            // fail as well. The message is stored before, so both can be compared.
            if (told.size() == 1) throw std::runtime_error("ouch");
        }
    };
    auto listener = New<Clumsy>();
    QuillonAPICallbackMgr::PushListener(listener);
    QuillonHubPlugin::ModifyNickName("Ann", 2);
    ASSERT_TRUE(RunFramesUntil([&] { return listener->told.size() == 2; }));
    // The first text is the server's error 1, and the second is the listener's own exception,
    // reported back to it with the code 9999.
    EXPECT_EQ(listener->told, (Texts{R"({"statusCode":1})", R"({"statusCode":9999,"result":"Exception : ouch"})"}));
    TakeErrors();
}

TEST_F(HubCallbacksTest, TheResponseAboutAPushTokenEndsNoLoginStep) {
    // The step is set to waiting by hand, so that a wrongly matched response would visibly end it.
    QuillonHubMain::SetResult(Step::SetShardId, QuillonAPIResult::WAITING, nullptr);
    ZentroAdapter::sdkDelegate->OnZentroSdkPushRegisterReadyMessage(R"({"isRegister":true,"pushToken":"p"})");
    ASSERT_TRUE(RunFramesUntil([] { return QuillonHubMain::callbackMsg().starts_with("onFailedToSetPushId"); }));
    EXPECT_EQ(ResultOf(Step::SetShardId), -1);
}

TEST_F(HubCallbacksTest, FailuresEndTheirSteps) {
    for (auto [callback, step, code] : {std::tuple{onFailedGetCountryList, Step::GetCountry, 1006},
             {onFailedSetShardId, Step::SetShardId, 1007}, {onFailedToLogin, Step::Login, 1001}}) {
        // The text can't be parsed, but the step must still end with its own code, or the login
        // would wait forever.
        Receive(callback, "no JSON");
        EXPECT_EQ(ResultOf(step), code) << Name(callback);
    }
    // No value means that no answer has come yet, which differs from the empty text after a
    // failure.
    EXPECT_FALSE(QuillonHubMain::GetStoreLinkUrl());
    Receive(onFailedToStoreLinkUrl, "{}");
    EXPECT_EQ(QuillonHubMain::GetStoreLinkUrl(), "") << "empty, so that callers stop waiting";
    TakeErrors();
}

TEST_F(HubCallbacksTest, ALoginWithInvalidNumbersContinuesAndLogsNoSecret) {
    // One id is no number, so the other one is used. The level can't be read and stays 0, and the
    // login still ends with 0, the code of success.
    Receive(
        onLogin, R"({"result":{"user_id":"x","user_id2":1000000000000020001,"level":"high","access_token":"Secret"}})");
    EXPECT_EQ(ResultOf(Step::Login), 0);
    EXPECT_EQ(GameManager->Account->UserID(), 1000000000000020001);
    EXPECT_EQ(GameManager->Account->Level, 0);
    // The message is kept for display with its callback's name in front, but without the access
    // token.
    EXPECT_TRUE(QuillonHubMain::callbackMsg().starts_with("onLogin\r\n{"));
    EXPECT_EQ(QuillonHubMain::callbackMsg().find("Secret"), std::string::npos);
    TakeErrors();
}

TEST_F(HubCallbacksTest, AnUnusedExternalAccountIsCheckedAndThenLinked) {
    Receive(onSuccessExternalLogin, "g");
    EXPECT_EQ(GameManager->Account->ExternalID, "") << "it wasn't requested";
    QuillonHubMain::LoginBasicExternalAccount();
    Receive(onSuccessExternalLogin, "g");
    Receive(onCheckExternalAccountStatus, R"({"statusCode":1000,"result":{"status":"none"}})");
    // The status "none" means the account is free, so the step stays open until the registration
    // is answered too.
    EXPECT_EQ(ResultOf(Step::ExternalAccount), -1);
    Receive(onRegisterExternalAccount, R"({"statusCode":1000})");
    EXPECT_EQ(ResultOf(Step::ExternalAccount), 0);
    EXPECT_EQ(GameManager->Account->ExternalID, "g");

    QuillonHubMain::CheckExternalFacebookAccount("1");
    Receive(onCheckExternalAccountStatus, R"({"statusCode":5})");
    EXPECT_EQ(ResultOf(Step::FacebookAccount), 1103);
    // A failed check also clears the id "g" that the earlier link had set.
    EXPECT_EQ(GameManager->Account->ExternalID, "");

    QuillonHubMain::LoginBasicExternalAccount();
    // This code isn't treated as an error: the step ends with 0, and the player's cancellation is
    // remembered in the local data.
    Receive(onFailedExternalLogin, R"({"statusCode":113})");
    EXPECT_EQ(ResultOf(Step::ExternalAccount), 0);
    EXPECT_TRUE(DataManager::Instance().Local->Get(PlayerLocalData::Key::External_Login_UserCancel, false));
}

TEST_F(HubCallbacksTest, LeavingNeedsAConfirmationIfReturningIsNotImmediatelyPossible) {
    // A response without a timestamp throws and doesn't count as permission to leave.
    EXPECT_ANY_THROW(Receive(onGetRejoinTimestamp, "{}"));
    Receive(onGetRejoinTimestamp, R"({"result":{"timestamp":7200000}})");
    QuillonAPICallbackMgr::onShowYesNoDialog("Yes");
    QuillonAPICallbackMgr::onShowYesNoDialog("yes");
    ASSERT_TRUE(RunFramesUntil([] { return QuillonHubMain::callbackMsg().starts_with("onFailedToUnRegister"); }));
    // The extra half second gives a second leave request time to arrive; without it the count of 1
    // would prove little.
    Run(0.5f);
    // The space at the end makes the whole path match and not just its beginning.
    auto isLeave = [](auto& request) { return request.starts_with("POST /account/idp/v1/leave "); };
    EXPECT_EQ(std::ranges::count_if(hub.TakeRequests(), isLeave), 1);
}

TEST_F(HubCallbacksTest, EachWebApiCallGetsItsOwnResponseOnce) {
    LocalClock::Set(DateTime() + Minutes(1000)); // all in one millisecond
    Texts responses;
    for (std::string name : {"a", "b"})
        QuillonHubPlugin::WebApi(
            "/x", "GET", "", [&responses, name](std::string msg) { responses.push_back(name + msg); });
    // The second call is answered first, and the first one twice. Each response reuses the JSON of
    // its recorded call, with n put in front, so it carries what identifies the call.
    for (auto& call : {heard.at(1), heard.at(0), heard.at(0)})
        QuillonAPICallbackMgr::onWebApi(R"({"n":1,)" + call.substr(call.find('{') + 1));
    // The repeated response is dropped, and the callers see n without the fields that identified
    // their call.
    EXPECT_EQ(responses, (Texts{R"(b{"n":1})", R"(a{"n":1})"}));
}

TEST_F(HubCallbacksTest, ChatRoomsNotifyTheirMembers) {
    using namespace QuillonChattingHelper;
    GameConfig::Build->QuillonPublicRoomKey = "public_room";
    // Makes a callback that notes its event and room. A room without a name is the public one and
    // is noted as "everybody".
    auto say = [this](const char* what) {
        return [this, what](RoomName room) { heard.push_back(what + (" " + room.value_or("everybody"))); };
    };
    auto failed = [this](RoomName, int status, std::string) { heard.push_back("failed " + std::to_string(status)); };
    auto incoming = [this](RoomName, std::vector<ChattingMessage> messages) {
        for (auto& message : messages) heard.push_back(message.ToString());
    };
    // The last two callbacks are left out, so the disconnection below must pass without a call and
    // without a crash.
    EnterRoom({}, say("entered"), failed, incoming, nullptr, nullptr);
    const char* message = R"({"room_name":"public_room","message_list":[
        {"user_id":"1","nickname":"Ann","msg":"Hi","msg_time":5}]})";
    onEnterRoom(message);
    onIncomingMessage(message);
    onDisconnectedRoom(message);
    // The message shows up once, though it was in two responses: the list that comes with entering
    // isn't passed on.
    EXPECT_EQ(TakeCalls(), (Texts{"entered everybody", "userId:1 nickName:Ann message:Hi timestamp:5\r\n"}));
    LeaveRoom({}, say("left"));
    // The messages stop as soon as leaving is requested, before the room has confirmed it.
    onIncomingMessage(message);
    onLeaveRoom(message);
    onFailedToEnterRoom(R"({"room_name":"public_room","statusCode":3})");
    EXPECT_EQ(heard, (Texts{"left everybody", "failed 3"}));
}
}
