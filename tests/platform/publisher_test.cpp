// What the publisher is told, and its accounts without a store.
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_manager.h"
#include "game_test.h"
#include "loopback_server.h"
#include "net/network_manager.h"
#include "platform/hub/notice_net_client.h"
#include "platform/hub/quillon_chatting_helper.h"
#include "platform/native/device_answers.h"
#include "platform/native/t_native_calls.h"
#include "platform/publisher/zentro_account.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/factory.h"
#include "state/account_info.h"
#include "state/connection_info.h"
#include "state/data_manager.h"
#include "state/game_config.h"
#include "state/player_local_data.h"
#include "state/system_result.h"
#include "state/town_data.h"
#include <chrono>
#include <nlohmann/json.hpp>

namespace {
using nlohmann::json;

class PublisherTest : public GameTest {
protected:
    Texts heard;
    PublisherTest() {
        GameManager->applicationFocusedAt = {};
        DeviceAnswers->heard = [this](std::string call, std::string text) {
            heard.push_back(text.empty() ? call : call + " " + text);
        };
    }
    static void Install() {
        ZentroAdapter::Install(GOAction<std::string, std::string>::New());
        Frames(2);
    }
    json TakeEvent(const std::string& name) { // null: it was not sent
        json properties;
        std::string start = "koruOpenSDKBiCustome " + name + " ";
        for (auto& text : std::exchange(heard, {}))
            if (text.starts_with(start)) properties = json::parse(text.substr(start.size()));
        return properties;
    }
    template<class F> static bool Until(F done) {
        auto end = std::chrono::steady_clock::now() + std::chrono::seconds(20); // the wire is real
        while (!done() && std::chrono::steady_clock::now() < end) Frames(1, 0.01f);
        return done();
    }
};
}

TEST_F(PublisherTest, NothingIsToldBeforeTheSdkIsInstalled) {
    ZentroAdapter::TraceLogin();
    ZentroAdapter::TraceMoney(1, 2, "a");
    ZentroAdapter::LogoutUser();
    EXPECT_EQ(heard, Texts());
    Install();
    ZentroAdapter::TraceLogout();
    EXPECT_EQ(TakeEvent("logout"), json()) << "nobody was in";
    ZentroAdapter::TraceLogin();
    EXPECT_EQ(TakeEvent("login")["stepnumid"], "2050");
    ZentroAdapter::TraceLogout();
    EXPECT_EQ(TakeEvent("logout")["valueamount"], 0);
    ZentroAdapter::TraceLogout();
    EXPECT_EQ(TakeEvent("logout"), json());
}

TEST_F(PublisherTest, EventsTellWhatHappened) {
    GameConfig::Build->AdjustTokens = {"aaaaaa", "bbbbbb", "cccccc", "dddddd", "eeeeee"};
    Install();
    ZentroAdapter::TraceMoney(-5, 7, "shop");
    auto money = TakeEvent("money");
    EXPECT_EQ(money["quantity"], 5);
    EXPECT_EQ(money["action"], -1);
    ZentroAdapter::TraceLevelUp(5, 6);
    EXPECT_EQ(heard.back(), "adjustTrackEvent cccccc");
    ZentroAdapter::TraceLevelUp(6, 7);
    EXPECT_EQ(heard.back().substr(0, 28), "koruOpenSDKBiCustome levelup");
    ZentroAdapter::TraceNewStages(3999);
    EXPECT_EQ(heard.back(), "adjustTrackEvent aaaaaa");
    EXPECT_EQ(TakeEvent("tutorial")["tutorialstep_id"], "8008");

    auto item = New<Orvo::MaterialItem>();
    item->ItemRef = 3;
    item->Count = 2;
    ZentroAdapter::TraceOrderCompletion("board", "1", {item}, nullptr);
    auto order = TakeEvent("ordercompletion");
    EXPECT_EQ(order["c_item_supplied"][0]["m_item_amount"], "2");
    EXPECT_FALSE(order.contains("c_item_gethelped"));

    ZentroAdapter::TraceClientError(*SystemResult::New("10.0.0.1", 7, SystemResultCode::Network_ConnectionFailed));
    EXPECT_EQ(TakeEvent("clienterror")["serveraddr"], "10.0.0.1:7");
    ZentroAdapter::TraceClientError(SystemResultOnQuillonHub(SystemResultCode::QuillonHub_LoginFailed, 5103, ""));
    EXPECT_EQ(TakeEvent("clienterror")["hubstatuscode"], 5103);
}

TEST_F(PublisherTest, ThePictureOfTheAccountIsThePublishers) {
    DeviceAnswers->Set("account", "pic", "http://a/me.png");
    EXPECT_EQ(ZentroAdapter::GetChannelHead(), "") << "other stores have none";
    DeviceAnswers->Set("account", "channel", "8");
    EXPECT_EQ(ZentroAdapter::GetChannelHead(), "http://a/me.png");
    DeviceAnswers->Set("account", "pic", "");
    EXPECT_EQ(ZentroAdapter::GetChannelHead(), "");
}

TEST_F(PublisherTest, ANotificationThatWasTappedPromisesItsReward) {
    auto reward = [] { return DataManager::Instance().Local->Get(PlayerLocalData::Key::PushReward_ID, ""); };
    for (auto message : {"", "no", "{}", R"({"pushMessage":"no"})", R"({"pushMessage":"{\"reward_key\":\"\"}"})"}) {
        ZentroAdapter::OnPushNotificationClickBack(message);
        EXPECT_EQ(reward(), "") << message;
    }
    ZentroAdapter::OnPushNotificationClickBack(R"({"pushMessage":"{\"reward_key\":\"gift\"}"})");
    EXPECT_EQ(reward(), "gift");
}

TEST_F(PublisherTest, AnAccountOfThePassportServiceIsAskedForWithASignature) {
    std::string request;
    LoopbackServer server([&](std::string text) {
        request = text;
        return LoopbackServer::Ok(R"({"status":1,"data":{"ztid":"7","session_key":"k","session_expire_in":60}})");
    });
    GameConfig::Build->ZentroPassportUrl = server.Url();
    GameConfig::Build->ZentroPassportDeviceID = "a b&c";
    GameConfig::Build->ZentroGameKey = "key";
    Install();
    bool isLoggedIn = true;
    ZentroAdapter::OpenSession([&](bool on) { isLoggedIn = on; });
    EXPECT_FALSE(isLoggedIn);
    ZentroAccount::Login();
    ASSERT_TRUE(Until([] { return ZentroAccount::IsUserLoggedIn(); }));
    EXPECT_EQ(ZentroAdapter::GetLoginResult("ztid"), "7");
    EXPECT_NE(request.find("Authorization: ZT 9525:"), std::string::npos) << request;
    EXPECT_NE(request.find("game_id=9525&method=express_signin&idfa=a%20b%26c&guid="), std::string::npos) << request;
    ZentroAccount::Login();
    EXPECT_EQ(TakeErrors(), Texts{"[zensdk] Session has already been activated."});
}

TEST_F(PublisherTest, ThePlayerMayRefuseWhatTheGameAsksOfThePhone) {
    DeviceAnswers->Set("permissions", "storage", "0");
    DeviceAnswers->Set("failures", "permission", "refused");
    TNativeCalls::RequestStoragePermission();
    EXPECT_FALSE(TNativeCalls::CheckStoragePermission());
    DeviceAnswers->Set("failures", "permission", "");
    TNativeCalls::RequestStoragePermission();
    EXPECT_TRUE(TNativeCalls::CheckStoragePermission());
}

TEST_F(PublisherTest, NoticesAreAcknowledgedAndCountAnewInANewSession) {
    using namespace std::string_literals;
    GameManager->Account->SetUserID(1000000000000010001);
    GameManager->Connection->GlobalSessionKey = 5;
    Texts sent, notices;
    auto session = New<NoticeSession>();
    session->send = [&](std::string frame) { sent.push_back(frame); };
    session->on = [&](std::string type, std::string body) { notices.push_back(type + body); };
    session->Register();
    EXPECT_EQ(sent.back(), "\2\0\0\0\0"s);
    session->Receive("\0\0\0\0\0\7\0\0\0\xa9\x33\xf2\x54\2\0{}"s); // 1425159081
    EXPECT_EQ(notices, Texts{"PlayerLoginAck{}"});
    EXPECT_EQ(sent.back(), "\1\7\0\0\0"s);
    session->Receive("\3\1\0s\1\0t"s);
    EXPECT_EQ(sent.back().substr(0, 9), "\0\xff\xff\xff\xff\0\0\0\0"s);
    EXPECT_THROW(session->Receive("\0\0"s), std::runtime_error);
}

TEST_F(PublisherTest, TheHeartBeatsOnceAMinuteWhileATownIsOnScreen) {
    Install();
    JobManager::Instance().Awake();
    auto& network = NetworkManager::Instance();
    auto beats = [&](double after) {
        network.UpdateServerTime(network.Now() + Seconds(after));
        TimerManager::Instance().Update();
        Frames(3);
        return !TakeEvent("heart").is_null();
    };
    ZentroAdapter::StartHeartBeat();
    EXPECT_FALSE(beats(0)) << "there is no town";
    DataManager::Instance().Town = New<TownData>();
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
    ZentroAdapter::StartHeartBeat();
    EXPECT_TRUE(beats(0));
    EXPECT_FALSE(beats(50));
    EXPECT_TRUE(beats(11));
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Prepare);
    EXPECT_FALSE(beats(61));
}

TEST_F(PublisherTest, ChatRoomsTellThoseWhoAreInThem) {
    using namespace QuillonChattingHelper;
    GameConfig::Build->QuillonPublicRoomKey = "public_room";
    auto say = [this](const char* what) {
        return [this, what](RoomName room) { heard.push_back(what + (" " + room.value_or("everybody"))); };
    };
    RoomDelegates delegates;
    delegates.enter = say("entered");
    delegates.incomingMessage = [this](RoomName, std::vector<ChattingMessage> messages) {
        for (auto& m : messages) heard.push_back(m.NickName + ": " + m.Message);
    };
    delegates.failedToEnter = [this](RoomName, int status) { heard.push_back("failed " + std::to_string(status)); };
    EnterRoom({}, delegates);
    Receive(RoomCallback::onEnterRoom, R"({"room_name":"public_room"})");
    const char* message = R"({"room_name":"public_room","message_list":[
        {"user_id":"1","nickname":"Ann","msg":"Hi","msg_time":5}]})";
    Receive(RoomCallback::onIncomingMessage, message);
    EXPECT_EQ(std::exchange(heard, {}), (Texts{"entered everybody", "Ann: Hi"}));
    LeaveRoom({}, say("left"));
    Receive(RoomCallback::onIncomingMessage, message);
    Receive(RoomCallback::onLeaveRoom, R"({"room_name":"public_room"})");
    Receive(RoomCallback::onFailedToEnterRoom, R"({"room_name":"public_room","statusCode":3})");
    EXPECT_EQ(heard, (Texts{"left everybody", "failed 3"}));
}
