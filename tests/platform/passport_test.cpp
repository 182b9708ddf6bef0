// The publisher's accounts for builds without a store.
#include "core/config/game_config.h"
#include "engine/time/local_clock.h"
#include "foundation/time/time_util.h"
#include "platform/platform_test.h"
#include "platform/publisher/zentro_adapter_delegate.h"
#include "platform/publisher/zentro_request_passtport.h"
#include "recording_server.h"

namespace passports {
using enum ZentroAccountType;

// Receives the publisher's callbacks in place of the game's adapter and notes each as a short
// text, so tests can compare which one came and for whom.
struct Outcomes final : ZentroAdapterDelegate {
    Texts all;
    void OnLoginSuccess(const ZentroSession& session) override { all.push_back("login " + session.Ztid); }
    void OnLoginError(const ZentroError& error) override {
        all.push_back("no login " + std::to_string(error.ErrorCode));
    }
    void OnBindAccountSuccess(const ZentroSession& session) override { all.push_back("bound " + session.Ztid); }
    void OnLogout() override { all.push_back("logout"); }
};

// Fixture with a local passport server and a fixed device ID, whose space and ampersand need
// encoding in a request.
class PassportTest : public PlatformTest {
protected:
    RecordingServer server;

    PassportTest() {
        GameConfig::Build->ZentroPassportUrl = server.Url("/");
        GameConfig::Build->ZentroPassportDeviceID = "a b&c";
    }
    // The delegate is set before the installation, and two frames pass before a test uses the SDK.
    static void InstallOwnSdk(Ptr<ZentroAdapterDelegate> delegate) {
        ZentroSdk::SetDelegate(delegate);
        ZentroSdk::Install("", "key", "sandbox");
        RunFrames(2);
    }
    // The key "Secret" is a marker that can be searched for in the log, and 60 is the session's
    // lifetime in seconds.
    void RespondWithLoginOf(const std::string& ztid) {
        server.SetOkResponse(
            R"({"status":1,"data":{"ztid":")" + ztid + R"(","session_key":"Secret","session_expire_in":60}})");
    }
    // Returns the first outcome and clears the list, so each call belongs to one step; "" means
    // that nothing came.
    static std::string Await(Outcomes& outcomes) {
        return RunFramesUntil([&] { return !outcomes.all.empty(); }) ? std::exchange(outcomes.all, {}).at(0) : "";
    }
};

TEST_F(PassportTest, ALoginIsSignedAndReachesTheAdapter) {
    Texts opened;
    auto onOpen =
        GOAction<bool>::New()->OnAlways([&](bool isLoggedIn) { opened.push_back(isLoggedIn ? "in" : "out"); });
    ZentroAdapter::OpenSession(onOpen);
    EXPECT_EQ(TakeErrors(), Texts{"[zensdk] Please call ZentroAccount.SetDelegate() first."});
    InstallOwnSdk(&*ZentroAdapter::sdkDelegate);
    ZentroAdapter::OpenSession(onOpen);
    ZentroAdapter::OpenSession(onOpen);
    // Of the three calls only the second answers. The first has no delegate and the third finds
    // the session open, so both just log an error.
    EXPECT_EQ(opened, Texts{"out"});
    EXPECT_EQ(TakeErrors(), Texts{"[zensdk] Session has been opened, no need to open it again."});

    LocalClock::Set(ToDateTimeFromEpoch(1000));
    RespondWithLoginOf("7");
    ZentroAccount::Login();
    ASSERT_TRUE(RunFramesUntil(ZentroAccount::IsUserLoggedIn));
    EXPECT_EQ(ZentroAdapter::GetLoginResult("ztid"), "7");
    // The clock was set to 1000 and the session lasts 60 seconds, which gives 1060, or slightly
    // more if the clock has moved on.
    EXPECT_GE(ZentroAdapter::GetSession()->ExpireOn, 1060);
    std::string request = server.TakeRequests().at(0);
    // An ampersand left unencoded would split the device ID into two fields. The whole end of the
    // request is compared, so a change in the order of fields shows as well.
    EXPECT_TRUE(
        request.ends_with("game_id=9525&method=express_signin&idfa=a%20b%26c&guid=8e193f79dcba7d1b300ede08603f81d3"))
        << request;
    // Compared literally, so any change to the signature fails here.
    EXPECT_NE(request.find("Authorization: ZT 9525:"
                           "MGNhYmZmNzBkZjExZDA2NzcwN2YyZDYxNmQzNmE2ODQ2NzJhNzQ4Mjc2NTMxYWRlNTE3OWJjNjgxZmFkMTg2Yg=="
                           "\r\n"),
        std::string::npos)
        << request;
}

TEST_F(PassportTest, ALoginBindsAccountsOnlyWhileSomebodyIsLoggedIn) {
    auto outcomes = New<Outcomes>();
    InstallOwnSdk(outcomes);
    ZentroAccount::OpenSession();
    RespondWithLoginOf("7");
    ZentroRequestPasstport::Register("a@b", "pw");
    EXPECT_EQ(Await(*outcomes), "login 7");
    // Somebody is logged in already, so this only logs an error and leaves the session as it is.
    ZentroAccount::Login();
    EXPECT_EQ(TakeErrors(), Texts{"[zensdk] Session has already been activated."});
    RespondWithLoginOf("8");
    ZentroAccount::BindAccount(ZTAccountTypeExpress);
    // The server answers with 8, but binding keeps the player who is logged in. After the logout
    // the same answer logs 8 in.
    EXPECT_EQ(Await(*outcomes), "bound 7");
    ZentroAccount::Logout();
    EXPECT_EQ(Await(*outcomes), "logout");
    ZentroAccount::Login();
    EXPECT_EQ(Await(*outcomes), "login 8");
}

TEST_F(PassportTest, InvalidResponsesLogNobodyInAndLogNoSecret) {
    auto outcomes = New<Outcomes>();
    InstallOwnSdk(outcomes);
    ZentroAccount::OpenSession();
    // Looks at every line logged from here on, including those about the damaged responses that
    // contain the key.
    Log::console = [](const LogLine& line) { EXPECT_EQ(line.text.find("Secret"), std::string::npos) << line.text; };
    auto ok = [](const char* body) { return LoopbackServer::Ok(body); };
    // A failed request gives 1207, and a body that is empty, incomplete or cut off gives 1208,
    // while an error sent by the server keeps its own code, 1111. Only the first pair names its
    // type; the compiler deduces the others from it.
    for (auto [bad, code] : {std::pair{std::string("HTTP/1.1 500 No\r\nContent-Length: 0\r\n\r\n"), "1207"},
             {ok(""), "1208"}, {ok(R"({"status":1})"), "1208"}, {ok(R"({"status":0,"error":1111})"), "1111"},
             {ok(R"({"status":1,"data":{"session_key":"Secret"}})"), "1208"},
             {ok(R"({"status":1,"data":{"session_key":"Secret)"), "1208"}}) {
        server.SetResponse(bad);
        ZentroAccount::Login();
        EXPECT_EQ(Await(*outcomes), std::string("no login ") + code) << bad;
        EXPECT_FALSE(ZentroAccount::IsUserLoggedIn());
    }
}

TEST_F(PassportTest, RecordsSurviveTheConversionToTextAndBack) {
    // The account type is read regardless of case and written in small letters. Missing fields
    // become empty texts, and the escaped quote must survive both ways.
    auto session =
        ZentroSession::FromMessage(R"({"ztid":"7","session_key":"a\"b","account_type":"WeChat","expire_on":5})");
    EXPECT_EQ(session->ToJsonString(), R"({"account_type": "wechat", "ztid": "7", "email": "", "session_key": "a\"b", )"
                                       R"("sns_platform": "", "sns_id": "", "sns_name": "", "expire_on": 5})");
    // A session without a type counts as an express account, whereas an unknown name gives not
    // specified.
    EXPECT_EQ(ZentroSession::FromMessage(R"({"ztid":"7","session_key":"k"})")->AccountType, ZTAccountTypeExpress);
    EXPECT_EQ(ZentroAccountTypeUtils::FromString("qq"), ZTAccountTypeNotSpecified);
    EXPECT_EQ(ZentroAccountTypeUtils::ToString(ZTAccountTypeUnknown), "unknown");
    EXPECT_EQ(ZentroError::FromMessage(ZentroError::E(1129).ToJsonString()).ErrorLocalizedMsg, "Session has expired");
    // Valid records log nothing. This also empties the list for the count at the end.
    EXPECT_EQ(TakeErrors(), Texts());

    // Without a ztid there is no session at all.
    EXPECT_FALSE(ZentroSession::FromMessage(R"({"session_key":"k"})"));
    EXPECT_EQ(ZentroError::FromMessage("not json").ErrorCode, 9999);
    // The second product lacks its transaction, so it is skipped and the first is still restored.
    auto restored = RestoreProduct::FromAppleRestoreMessage(
        R"([{"product_id":"p","transaction_id":"t","verification_results":true},{"product_id":"q"}])");
    ASSERT_EQ(restored.size(), 1u);
    EXPECT_EQ(restored[0].GetTransactionID(), "t");
    // One error each for the session, the text that isn't JSON and the skipped product.
    EXPECT_EQ(TakeErrors().size(), 3u);
}
}
