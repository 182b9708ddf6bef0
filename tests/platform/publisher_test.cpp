// What is reported to the publisher, and how its SDK responds.
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/job_manager.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/platform_test.h"
#include "platform/publisher/zentro_adapter_delegate.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/json.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "state/avatar/my_avatar_data.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/iap_data.h"
#include "state/session/player_local_data.h"
#include "state/town/town_data.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"

namespace {
using json = nlohmann::ordered_json;

class PublisherTest : public PlatformTest {
protected:
    PublisherTest() { GameManager->applicationFocusedAt = {}; }
    // Takes the whole record, so calls of other names that came before are gone afterwards. If the
    // event was sent more than once, the last one is returned.
    json TakeEvent(const std::string& name) { // null: it was not sent
        json properties;
        // The space at the end keeps a name from matching a longer one that begins with it, and
        // leaves only the JSON for the parser.
        std::string start = "koruOpenSDKBiCustome " + name + " ";
        for (auto& text : TakeCalls())
            if (text.starts_with(start)) properties = json::parse(text.substr(start.size()));
        return properties;
    }
    // Works on ordered JSON, so the keys keep the order in which they were sent. For example,
    // {"code":"c","roleid":7} becomes "code,roleid#".
    static std::string Shape(const json& properties) { // its keys in order; # marks numbers
        std::string shape;
        for (auto& [key, value] : properties.items())
            shape += (shape.empty() ? "" : ",") + key + (value.is_number() ? "#" : "");
        return shape;
    }
};
}

TEST_F(PublisherTest, NothingIsReportedBeforeTheSdkIsInstalled) {
    ZentroAdapter::TraceLogin();
    ZentroAdapter::TraceMoney(1, 2, "a");
    ZentroAdapter::LogoutUser();
    // None of the three calls may reach the phone, and none is kept for later: the logout after
    // Install still finds nobody logged in.
    EXPECT_EQ(heard, Texts());
    Install();
    ZentroAdapter::TraceLogout();
    EXPECT_EQ(TakeEvent("logout"), json()) << "nobody was logged in";
    ZentroAdapter::TraceLogin();
    EXPECT_EQ(TakeEvent("login")["stepnumid"], "2050");
    ZentroAdapter::TraceLogout();
    EXPECT_EQ(TakeEvent("logout")["valueamount"], 0);
    // The first logout has ended the login, so a second one has nothing to report.
    ZentroAdapter::TraceLogout();
    EXPECT_EQ(TakeEvent("logout"), json());
}

TEST_F(PublisherTest, EventsDescribeWhatHasHappened) {
    // The tokens all differ, so the recorded call tells which entry was chosen: level 6 takes the
    // third, stage 3999 the first.
    GameConfig::Build->AdjustTokens = {"aaaaaa", "bbbbbb", "cccccc", "dddddd", "eeeeee"};
    Install();
    ZentroAdapter::TraceMoney(-5, 7, "shop");
    auto money = TakeEvent("money");
    // The sign moves to a field of its own: a change of -5 is sent as quantity 5 with action -1.
    EXPECT_EQ(money["quantity"], 5);
    EXPECT_EQ(money["action"], -1);
    ZentroAdapter::TraceLevelUp(5, 6);
    EXPECT_EQ(heard.back(), "adjustTrackEvent cccccc");
    ZentroAdapter::TraceLevelUp(6, 7);
    // Level 7 has no token call after it, so the levelup event itself is the last call. Its first
    // 28 characters are the call's name and the event's name.
    EXPECT_EQ(heard.back().substr(0, 28), "koruOpenSDKBiCustome levelup");
    ZentroAdapter::TraceNewStages(3999);
    // The last call must be checked before TakeEvent, which empties the record.
    EXPECT_EQ(heard.back(), "adjustTrackEvent aaaaaa");
    EXPECT_EQ(TakeEvent("tutorial")["tutorialstep_id"], "8008");

    auto item = New<Orvo::MaterialItem>();
    item->ItemRef = 3;
    item->Count = 2;
    ZentroAdapter::TraceOrderCompletion("board", "1", {item}, nullptr);
    auto order = TakeEvent("ordercompletion");
    EXPECT_EQ(order["c_item_supplied"][0]["m_item_amount"], "2");
    // With null as the last argument the key is left out altogether, not sent with an empty list.
    EXPECT_FALSE(order.contains("c_item_gethelped"));

    ZentroAdapter::TraceClientError(*SystemResult::New("10.0.0.1", 7, SystemResultCode::Network_ConnectionFailed));
    // Address and port are joined with a colon in one text, while the hub's status below is sent
    // as a number.
    EXPECT_EQ(TakeEvent("clienterror")["serveraddr"], "10.0.0.1:7");
    ZentroAdapter::TraceClientError(SystemResultOnQuillonHub(SystemResultCode::QuillonHub_LoginFailed, 5103, ""));
    EXPECT_EQ(TakeEvent("clienterror")["hubstatuscode"], 5103);
}

// Compares the order of the keys and whether each value is a number. The same key can differ
// between events: level is a text in login and rewardcode, but a number in item and payment.
TEST_F(PublisherTest, EventsHaveTheKeysThatThePublisherExpects) {
    using namespace ZentroAdapter;
    Install();
    struct {
        const char* event;
        Action<> send;
        // Written as Shape returns it. The payment here is made with null rewards, so its keys end
        // at iap_product_type; the reward lists are covered by the next test.
        const char* shape;
    } cases[] = {{"login", [] { TraceLogin(); },
                     "app_version,os,os_version,device,lang,ip,level,install_ts,install_source,stepnumid,serverid,"
                     "gamechannel,accname,roleid#,rolename,device id,valueamount#,user_group,memory,support_etc2"},
        {"item", [] { TraceItem("s", "t", 1, 2); },
            "app_version,level#,serverid,stepnumid,quantity#,causeid,itemtypeid,itemid,roleid,vip,location,action#"},
        {"rewardcode", [] { TraceRewardCode("c", "r"); },
            "code,app_version,os,os_version,device,country,serverid,roleid#,level,network#,rewardId"},
        {"facebook", [] { TraceFacebook("1", "e", "f", "l"); }, "app_version,facebook_id,email,first_name,last_name"},
        {"payment", [] { TracePayment(*New<MarketPaymentInfo>(), EventLogArgs::New(nullptr, nullptr)); },
            "app_version,os,os_version,device,lang,ip,level#,facebook_id,currency,amount,transaction_id,android_id,mac_"
            "address,gaid,payment_processor,iap_product_id,iap_product_name,iap_product_type"}};
    for (auto& c : cases) {
        c.send();
        EXPECT_EQ(Shape(TakeEvent(c.event)), c.shape);
    }
}

TEST_F(PublisherTest, APendingPaymentIsCollectedAndReportedWithItsRewards) {
    Install();
    DataManager::Instance().MyAvatar = New<MyAvatarData>();
    JobManager::Instance().Awake();
    // DuplicatedOrderId counts as a success here: the payment leaves the pending list and is
    // reported with the rewards in this answer. The changes include losses and repeated items, to
    // show how they are filtered and summed.
    auto ack = As<Orvo::SaleItemPaymentCollectAck>(FromJson(R"({"Orvo.SaleItemPaymentCollectAck":{
        "Result":"DuplicatedOrderId","MoneyChangeList":[{"AvatarMoneyChangeCrystal":{"DeltaCrystal":60}}],
        "BarnChangeList":[{"BarnItemChangeCount":{"BarnItemRef":4,"DeltaItemCount":2}},
            {"BarnItemChangeCount":{"BarnItemRef":5,"DeltaItemCount":-1}},
            {"BarnItemChangeCount":{"BarnItemRef":4,"DeltaItemCount":3}}],
        "ArtifactChangeList":[{"ArtifactItemChangeCount":{"ArtifactRef":6,"DeltaItemCount":-1,"NewItemCount":3}},
            {"ArtifactItemChangeCount":{"ArtifactRef":7,"DeltaItemCount":1,"NewItemCount":20}},
            {"ArtifactItemChangeCount":{"ArtifactRef":8,"DeltaItemCount":2,"NewItemCount":2}}],
        "MailChangeList":[{"MailChangeAdd":{"NewMail":{"Heart":1,"Furniture":[{"ItemRef":9,"Count":1}]}}}]}})"));
    auto& network = NetworkManager::Instance();
    // The lambda holds ack by reference, so changing its Result further down also changes the
    // server's next answer.
    network.Client(TSocketType::TS).UseFakeServer([&](const Record&) { return ack; });
    // Sends one pending payment through the whole chain: it is queued, handed to the server,
    // answered in Update, and handled within the next frames. Only then can the event be looked
    // for.
    auto collect = [&] {
        auto payment = New<MarketPaymentInfo>();
        payment->TransanctionID = "t1";
        payment->Amount = "19.99";
        DataManager::Instance().IAP->AddPendingPayment(payment);
        QuillonHubMain::HandlePendingPayments();
        network.Update();
        RunFrames(5);
        return TakeEvent("payment");
    };
    auto event = collect();
    EXPECT_TRUE(DataManager::Instance().IAP->PendingPayments.empty());
    // The decimal point is dropped: 19.99 is sent as 1999 hundredths.
    EXPECT_EQ(event["amount"], "1999");
    // The 60 crystals come from the money changes and the heart from the new mail, so attachments
    // count as received too.
    EXPECT_EQ(event["c_currency_received"], json::parse(R"([{"d_currency_type":"dia","m_currency_amount":"60"},
        {"d_currency_type":"heart","m_currency_amount":"1"}])"));
    // Changes of the same item are added up: item 4 gets 2 + 3 = 5. Losses, such as item 5 and
    // artifact 6, are left out. Artifact 7 is reported with its gain of 1, not with its new total
    // of 20. Furniture 9 comes from the mail.
    EXPECT_EQ(event["c_item_received"], json::parse(R"([
        {"d_item_id":"4","d_item_name":"","d_item_type":"stuff","m_item_amount":"5","d_item_class":"consumable"},
        {"d_item_id":"7","d_item_name":"","d_item_type":"artifact","m_item_amount":"1","d_item_class":"durable"},
        {"d_item_id":"8","d_item_name":"","d_item_type":"artifact","m_item_amount":"2","d_item_class":"durable"},
        {"d_item_id":"9","d_item_name":"","d_item_type":"furniture","m_item_amount":"1","d_item_class":"durable"}])"));
    ack->Result = Orvo::SaleItemPaymentResult::BadSignature;
    // A rejected signature gives no event, although the answer still contains the same rewards.
    EXPECT_EQ(collect(), json());
}

TEST_F(PublisherTest, TheAccountsPictureComesFromThePublisher) {
    DeviceAnswers->Set("account", "pic", "http://a/me.png");
    // The account has a picture already, but it is returned only once the channel is "8".
    EXPECT_EQ(ZentroAdapter::GetChannelHead(), "") << "other stores have none";
    DeviceAnswers->Set("account", "channel", "8");
    EXPECT_EQ(ZentroAdapter::GetChannelHead(), "http://a/me.png");
    DeviceAnswers->Set("account", "pic", "");
    ZentroAdapter::ChannelHead() = "known";
    // Without a picture in the account, the value kept in ChannelHead is the fallback.
    EXPECT_EQ(ZentroAdapter::GetChannelHead(), "known");
    Install();
    // Makes the SDK answer the request for the user's data with an array where an object is
    // needed. The result is then empty, even though "known" was stored before.
    DeviceAnswers->Set("failures", "userInfo", "[]");
    EXPECT_EQ(ZentroAdapter::GetChannelHead(), "");
    // Compares the whole record, so the earlier lookups and Install must not have left any calls
    // in it.
    EXPECT_EQ(heard, Texts{"koruOpenSDKBiZLog 1000 Deserialize the head image error : []"});
    TakeErrors();
}

// The value of pushMessage is itself JSON in a string, so it has to be parsed a second time. The
// loop breaks each layer in turn: no text, no JSON, no key, no inner JSON, and an empty reward
// key. None of them may store a reward.
TEST_F(PublisherTest, ATappedNotificationStoresItsReward) {
    auto reward = [] { return DataManager::Instance().Local->Get(PlayerLocalData::Key::PushReward_ID, ""); };
    for (auto message : {"", "no", "{}", R"({"pushMessage":"no"})", R"({"pushMessage":"{\"reward_key\":\"\"}"})"}) {
        ZentroAdapter::sdkDelegate->OnPushNotificationClickBack(message);
        EXPECT_EQ(reward(), "") << message;
    }
    ZentroAdapter::sdkDelegate->OnPushNotificationClickBack(R"({"pushMessage":"{\"reward_key\":\"gift\"}"})");
    EXPECT_EQ(reward(), "gift");
}

TEST_F(PublisherTest, AHeartbeatIsSentOncePerMinuteWhileATownIsOnScreen) {
    Install();
    JobManager::Instance().Awake();
    // Moves the server's clock on from where it stands, so the steps add up, and tells whether a
    // heartbeat was sent in the meantime.
    auto beats = [&](double after) {
        ServerClock->Set(ServerClock->Now() + Seconds(after));
        TimerManager::Instance().Update();
        RunFrames(3);
        return !TakeEvent("heart").is_null();
    };
    ZentroAdapter::StartHeartBeat();
    EXPECT_FALSE(beats(0)) << "there is no town";
    DataManager::Instance().Town = New<TownData>();
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Loaded);
    ZentroAdapter::StartHeartBeat();
    // The first beat comes at once. After 50 seconds there is none, and 11 seconds later, at 61,
    // the next one is due.
    EXPECT_TRUE(beats(0));
    EXPECT_FALSE(beats(50));
    EXPECT_TRUE(beats(11));
    GameManager->SetCurrentTownScenePhase(TownScenePhase::Prepare);
    // More than a minute has passed, but the town is no longer in the Loaded phase, so the beat is
    // withheld.
    EXPECT_FALSE(beats(61));
}

TEST_F(PublisherTest, ValuesAreConvertedToTheSdksCodes) {
    KoruOneSDK::koruOpenSDKSetLoginType(LoginType::GUEST);
    // 7 is handled as an unknown login type, which is sent as 1 instead of being passed through.
    KoruOneSDK::koruOpenSDKSetLoginType(LoginType(7));
    EXPECT_EQ(TakeCalls(), (Texts{"koruOpenSDKSetLginType 3", "koruOpenSDKSetLginType 1"}));
    // The enum values are sent as the SDK's own codes, in strings: QQ as "2" and WEBPAGE as "4".
    KoruOneSDK::koruOpenSDKShare(SharePlatformType::QQ, ShareType::WEBPAGE, "t", "d", "c", "p", "0", "u", true);
    EXPECT_TRUE(heard.back().starts_with(R"(koruOpenSDKShare {"plat":"2","shareType":"4","title":"t")"))
        << heard.back();
    // The quote has to be escaped, and the byte 0xff can't occur in UTF-8, so it is replaced with
    // U+FFFD. Without this the user's data could not be written as valid JSON.
    GameManager->Account->Nickname = "A\"\xff"; // names come from the servers
    ZentroAdapter::SetLoginUser("1");
    // sizeof also counts the literal's terminating zero, which makes up for the space after the 1,
    // so the rest starts at the JSON.
    auto user = json::parse(heard.back().substr(sizeof "koruOpenSDKSubmitUserInfo 1"));
    EXPECT_EQ(user["roleName"], "A\"\uFFFD");
}

TEST_F(PublisherTest, TheStoreRespondsToAnOrderWithItsExtraData) {
    // Notes the responses in the order in which they come, so that a test sees both which ones
    // were sent and what came first.
    struct Till final : ZentroAdapterDelegate {
        Texts responses;
        void onKoruSdkPayOrdered(Text) override { responses.push_back("ordered"); }
        void onKoruSdkPaySuccess(Text text) override { responses.push_back("paid " + text); }
        void onKoruSdkPayFail(Text text) override { responses.push_back("failed " + text); }
        void onKoruSdkPayCancel(Text text) override { responses.push_back("cancelled " + text); }
    };
    auto till = New<Till>();
    auto sdk = SceneObject::Create("Shop")->Add<KoruOneSDK>();
    sdk->SetDelegate(till);
    // The first delegate stays: all the responses below still reach the till.
    sdk->SetDelegate(&*ZentroAdapter::sdkDelegate); // too late
    OrderParam order;
    order.gameExtra = "7";
    auto pay = [&](const char* failure) {
        DeviceAnswers->Set("failures", "pay", failure);
        KoruOneSDK::koruOpenSDKPay(order);
        RunFrames(2);
        return std::exchange(till->responses, {});
    };
    // Without a login the order fails at once, with a plain text that says so and without
    // "ordered" before it.
    EXPECT_EQ(pay(""), Texts{"failed 未登录"});
    KoruOneSDK::koruOpenSDKLogin();
    EXPECT_EQ(pay(""), (Texts{"ordered", R"(paid {"msg":"7"})"}));
    // A cancelled order returns the bare extra data and was never reported as ordered. A failure
    // after the order, as below, has the reason in msg and the extra data in throught_cargo.
    EXPECT_EQ(pay("cancel"), Texts{"cancelled 7"});
    EXPECT_EQ(pay("poor"), (Texts{"ordered", R"(failed {"msg":"poor","throught_cargo":"7"})"}));
}

TEST_F(PublisherTest, TheGameAsksBeforeItQuitsUnlessTheStoreHasAsked) {
    WidgetManager::Instance().Start();
    Install();
    ZentroAdapter::OpenSDKExit();
    RunFrames(2);
    // The store has no exit dialog here, so the game shows its own question and keeps running
    // until it is answered.
    EXPECT_TRUE(WidgetManager::Instance().Get<QuestionWidget>()->applicationQuit);
    EXPECT_FALSE(Application::Quitting());
    // Now the store has a dialog of its own, and a second question would be one too many, so the
    // game quits directly.
    DeviceAnswers->Set("account", "exitDialog", "1");
    ZentroAdapter::OpenSDKExit();
    RunFrames(2);
    EXPECT_TRUE(Application::Quitting());
}

TEST_F(PublisherTest, TheHelpDeskIsOpenInTheStoresThatTheEntryMetaNames) {
    GameManager->EntryMeta = New<EntryMetaInfo>();
    GameManager->Account->SetUserID(1000000000000010001);
    DeviceAnswers->Set("account", "channel", "10");
    EXPECT_FALSE(ZentroAdapter::IsHelpshiftAvailable()) << "the SDK is not installed";
    Install();
    // An empty list opens the help desk in store 10. Otherwise an entry must equal the store
    // exactly: "8, 10" fails because of the space before the 10, and "1,100" because parts of an
    // entry don't count.
    for (auto [stores, isOpen] : {std::pair{"", true}, {"8,10", true}, {"8, 10", false}, {"1,100", false}}) {
        GameManager->EntryMeta->HelpDeskEnabled = stores;
        EXPECT_EQ(ZentroAdapter::IsHelpshiftAvailable(), isOpen) << stores;
    }
}
