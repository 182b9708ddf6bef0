#include "platform/publisher/zentro_adapter.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/locale.h"
#include "core/startup/entry_meta_info.h"
#include "engine/object/scene.h"
#include "foundation/json_util.h"
#include "foundation/scene_helper.h"
#include "foundation/string_util.h"
#include "net/network_manager.h"
#include "platform/console/log_channels.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/publisher/koru_one_sdk.h"
#include "platform/publisher/koru_sdk_engine_wrapper.h"
#include "platform/publisher/zentro_account.h"
#include "state/account_info.h"
#include "state/game_config.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/framework/widgets/question_widget.h"
#include <ranges>

using nlohmann::json;

static constexpr char accountCentre[] = "com.zentro.sdk.account.ZentroAccount";

namespace {
void AskToQuit() {
    WidgetManager::Instance().Show<QuestionWidget>([](auto question) {
        question->questionText = StringUtil::GetAppUIString("Question_ApplicationQuit");
        question->applicationQuit = true;
        question->resultCallback = [](QuestionResult result) {
            if (result == QuestionResult::Yes) GameManager->Quit();
        };
    });
}

class ZentroAdapterDelegate;

struct AdapterState final : Obj {
    Ref<ZentroAdapterDelegate> sdkDelegate;
    Ptr<KoruOneSDK> sdk;
    ZentroAdapter::InstallHandler installHandler;
    ZentroAdapter::LoginHandler loginHandler;
    Action<bool> openSessionHandler;
    bool sdkInstalled = false;
    json loginResult; // null: not logged in
    DateTime lastHeartBeatAt;
};
PerGame<AdapterState> adapter;

void LeaveTheGame() {
    NetworkManager::Instance().CloseTownServer();
    SceneHelper::BackToFrontendMenu();
}

void AnswerLogin(int code, const std::string& value) {
    if (auto handler = adapter->loginHandler) handler->Do(code, value);
}

void OnLoggedOut() {
    if (std::exchange(adapter->loginResult, {}).is_null()) return; // the game is out already
    LeaveTheGame();
}

// What the passport service answers.
class PassportDelegate final : public ZentroAccount::IDelegate {
public:
    void OnOpenSession(bool isLoggedIn) override {
        LCon::Log("[Zensdk] Session opened, isLoggedIn: {0}", isLoggedIn ? "True" : "False");
        Call(adapter->openSessionHandler, isLoggedIn);
    }
    void OnLoginSuccess(const ZentroSession& session) override {
        LCon::Log("[Zensdk] OnLoginSuccess : {0}", session.Ztid);
        adapter->loginResult = {{"ztid", session.Ztid}, {"sessionKey", session.SessionKey}};
        AnswerLogin(0, session.Ztid);
    }
    void OnLoginError(const ZentroError& error) override {
        LCon::Log("[Zensdk] SDK failed to login, error: [{0}] {1}", error.ErrorCode, error.ErrorMsg);
        AnswerLogin(1, error.ErrorMsg);
    }
    void OnLogout() override {
        LCon::Log("[Zensdk] Logged out");
        OnLoggedOut();
    }
    void OnBindAccountSuccess(const ZentroSession& session) override {
        LCon::Log("[Zensdk] SDK binded account successfully, ID: {0}, AccountType: {1}", session.Ztid,
            Name(session.AccountType));
    }
    void OnBindAccountError(const ZentroError& error) override {
        LCon::Log("[Zensdk] SDK failed to bind account, message: [{0}] {1}", error.ErrorCode, error.ErrorMsg);
    }
};

// What the SDK answers.
class ZentroAdapterDelegate final : public KoruOneSDK::ICallBack {
public:
    void onKoruSdkInitSuccess() override {
        LCon::Log("[Zensdk] SDK successfully installed");
        if (adapter->sdkInstalled) return;
        adapter->sdkInstalled = true;
        adapter->installHandler->Do("", "");
    }
    void onKoruSdkInitFail(const std::string& errorMsg) override {
        LCon::Log("[Zensdk] SDK failed to installed, error: {0}", errorMsg);
        adapter->installHandler->Do(errorMsg.empty() ? "unknown" : errorMsg, ""); // an empty text is a success
    }

    void onKoruSdkLoginSuccess(const std::string& loginJson) override {
        LCon::Log("[Zensdk] onKoruSdkLoginSuccess : {0}", loginJson);
        auto account = JsonUtil::Read(loginJson);
        adapter->loginResult = account.is_object() ? account : json();
        AnswerLogin(0, loginJson);
    }
    void onKoruSdkLoginFail(const std::string& errorMsg) override {
        LCon::Log("[Zensdk] onKoruSdkLoginFail : {0}", errorMsg);
        AnswerLogin(1, errorMsg);
    }
    void onKoruSdkLoginCancel() override {
        LCon::Log("[Zensdk] onKoruSdkLoginCancel");
        AnswerLogin(2, "cancel");
    }
    void onKoruSdkLogoutSuccess() override {
        LCon::Log("[Zensdk] onKoruSdkLogoutSuccess");
        OnLoggedOut();
    }
    void onKoruSdkLogoutFailed(const std::string& msg) override {
        LCon::Log("[Zensdk] onKoruSdkLogoutFailed : {0}", msg);
    }
    void onKoruSdkSwitchAccount(const std::string& msg) override {
        LCon::Log("[Zensdk] onKoruSdkSwitchAccount : {0}", msg);
        auto account = JsonUtil::Read(msg);
        if (!JsonUtil::IsTrue(account, "isSuccess")) return;
        adapter->loginResult = std::move(account);
        LeaveTheGame();
    }

    void onKoruSdkPaySuccess(const std::string&) override {} // TODO payments
    void onKoruSdkPayFail(const std::string&) override {}
    void onKoruSdkPayCancel(const std::string&) override {}
    void onKoruSdkPayOrdered(const std::string&) override {}

    void commonCallBack(const std::string& json) override { LCon::Log("[Zensdk] commonCallBack : {0}", json); }
    void onKoruSDKComplete() override { LCon::Log("[Zensdk] onKoruSDKComplete"); }
    void onKoruSdkUnreadCacheCount(const std::string& count) override {
        LCon::Log("[Zensdk] onKoruSdkUnreadCacheCount : {0}", count);
    }
    void onKoruSdkChannelHasExitView() override { // and the player has said yes there
        LCon::Log("[Zensdk] onKoruSdkChannelHasExitView");
        GameManager->Quit();
    }
    void onKoruSdkGameHasExitView() override {
        LCon::Log("[Zensdk] onKoruSdkGameHasExitView");
        AskToQuit();
    }
    void onKoruSDKShareCallback(const std::string& resp) override {
        LCon::Log("[Zensdk] onKoruSDKShareCallback : {0}", resp);
        ScriptManager::CallFunc("ZentroSdk", "onKoruSDKShareCallback", {resp});
    }
};

void Submit(UserInfoType type) {
    const AccountInfo& account = *GameManager->Account;
    UserInfo user;
    user.balance = user.partyName = user.roleCreateTime = user.vip = "0";
    user.lv = std::to_string(account.Level);
    user.roleId = std::to_string(account.NoShardUserID());
    user.roleName = account.Nickname;
    user.zoneId = account.ShardID();
    user.zoneName = std::to_string(account.ShardID());
    KoruOneSDK::koruOpenSDKSubmitUserInfo(type, user);
}

void HeartBeat() {
    if (!GameManager->IsTownActive()) return;
    adapter->lastHeartBeatAt = NetworkManager::Instance().Now();
    ZentroAdapter::TraceHeart();
    JobHelper::Push(Action<>(&ZentroAdapter::StartHeartBeat));
}
}

namespace ZentroAdapter {
void Install(InstallHandler handler) {
    if (!adapter->sdkDelegate) {
        adapter->sdkDelegate = New<ZentroAdapterDelegate>();
        ZentroAccount::SetDelegate(New<PassportDelegate>());
    }
    adapter->installHandler = handler;
    LCon::Log("[Zensdk] Install start");
    LCon::Log("[Zensdk] Install ZentroEnvironment : {0}  KoruOneDebug : {1}",
        GameConfig::BuildSettings::ZentroEnvironment, GameConfig::BuildSettings::KoruOneDebug ? "True" : "False");
    if (!adapter->sdk) {
        adapter->sdk = SceneObject::Create("__SDKGameObject")->Add<KoruOneSDK>(); // the SDK knows it by this name
        adapter->sdk->SetDelegate(adapter->sdkDelegate);
    }
    if (adapter->sdkInstalled)
        handler->Do("", "");
    else
        adapter->sdk->koruOpenSDKInit();
    LCon::Log("[Zensdk] Install end");
}

bool IsSdkInstalled() { return adapter->sdkInstalled; }

void Login(LoginHandler handler) {
    adapter->loginHandler = handler;
    if (!adapter->loginResult.is_null())
        handler->Do(0, "");
    else
        KoruSdkEngineWrapper::koruOpenSDKLogin();
}

void Login(LoginType loginType, LoginHandler handler) {
    adapter->loginResult = {}; // else the old account would answer
    adapter->sdk->koruOpenSDKLogout();
    KoruOneSDK::koruOpenSDKSetLoginType(loginType);
    Login(handler);
}

bool IsLogin() { return KoruSdkEngineWrapper::koruOpenSDKCheckLogin(); }

std::string GetLoginResult(const std::string& key) { return JsonUtil::ToText(adapter->loginResult.at(key)); }

void Logout(bool force) {
    LCon::Log("[ZentroSDK] Logout force : {0}", force ? "True" : "False");
    if (force) adapter->loginResult = {};
    if (adapter->sdk) adapter->sdk->koruOpenSDKLogout();
}

std::string GetChannelHead() {
    if (!IsChannelZentro()) return "";
    std::string answer;
    try {
        answer = KoruSdkEngineWrapper::koruOpenMethodReturnStr("getUserInfo", accountCentre);
        LCon::Log("getUserInfo : {0}", answer);
        auto user = json::parse(answer).get<json::object_t>();
        auto picture = user.find("pic");
        return picture != user.end() && picture->second.is_string() ? picture->second.get<std::string>() : "";
    } catch (const std::exception& e) {
        TraceZLog(1000, "Deserialize the head image error : " + answer, e.what());
        LCon::LogError("Deserialize the channel head image error : " + answer + " : " + e.what());
        return "";
    }
}

void OpenSession(Action<bool> handler) {
    adapter->openSessionHandler = handler;
    ZentroAccount::OpenSession();
}

void OnZentroSdkPushRegisterReadyMessage(const std::string& message) {
    LCon::Log("[Zensdk] SDK push register ready message");
    auto registered = JsonUtil::Read(message);
    bool isRegistered = false;
    Parse(JsonUtil::GetText(registered, "isRegister"), isRegistered);
    if (isRegistered && GameConfig::Build->UseQuillonHub)
        QuillonHubMain::SetPushToken(JsonUtil::GetText(registered, "pushToken"));
}

void OnPushNotificationClickBack(const std::string& message) {
    LCon::Log("[Zensdk] SDK push click back message, message: {0}", message);
    auto body = JsonUtil::Read(JsonUtil::GetText(JsonUtil::Read(message), "pushMessage")); // an object within a text
    GameManager->SetPushReward(JsonUtil::GetText(body, "reward_key"));
}

void ShowUserCenter() { KoruSdkEngineWrapper::koruOpenRunSupportedMethod("showUserCenter", accountCentre); }

void OpenSDKExit() { adapter->sdkInstalled ? KoruSdkEngineWrapper::koruOpenSDKExit() : AskToQuit(); }

void SetLoginUser(const std::string& userID) {
    LCon::Log("[Zensdk] Login User: {0}", userID);
    Submit(UserInfoType::LOGIN);
}

void SetNewUser(const std::string& userID) {
    LCon::Log("[Zensdk] New User: {0}", userID);
    Submit(UserInfoType::CREATE_ROLE);
}

void UpdateUserInfo() {
    const AccountInfo& account = *GameManager->Account;
    LCon::Log("[Zensdk] UpdateUserInfo userID: {0}, nickname: {1}, level: {2}", account.NoShardUserID(),
        account.Nickname, account.Level);
    Submit(UserInfoType::ROLE_LEVEL_CHANGE);
    ScriptManager::CallFunc("ZentroSdk", "UpdateUserInfo");
}

void LogoutUser() {
    LCon::Log("[Zensdk] Logout User");
    if (adapter->sdkInstalled) Submit(UserInfoType::EXIST);
}

void StartGameServer() {
    LCon::Log("[Zensdk] Start game server");
    if (adapter->sdkInstalled) KoruSdkEngineWrapper::koruOpenSDKGameServerIn();
}

void EndGameServer() {
    LCon::Log("[Zensdk] End game server");
    if (adapter->sdkInstalled) KoruSdkEngineWrapper::koruOpeSDKGameServerOut();
}

void StartHeartBeat() { TimerManager::Instance().RunAt(adapter->lastHeartBeatAt + Minutes(1), Action<>(&HeartBeat)); }

void ShareWithImage(const std::string& imagePath, bool friends) {
    LCon::Log("[Zensdk] ShareWithImage imagePath:{0}  friends:{1}", imagePath, friends ? "True" : "False");
    ShareContent share{
        SharePlatformType::WECHAR, ShareType::PIC, "title", "description", "content", imagePath, "0", "", friends};
    KoruSdkEngineWrapper::koruOpenSDKShare(share.ToJson());
}

int GetChannelId() { return KoruSdkEngineWrapper::koruOpenSDKGetChannelId(); }

std::string GetLanguage() { return Locale::Current()->Lang() + "_" + std::to_string(GetChannelId()); }

bool IsHelpshiftAvailable() { return adapter->sdkInstalled && GameManager->Account->UserID() > 0 && IsOpenHelpshift(); }

bool IsOpenHelpshift() {
    auto meta = GameManager->EntryMeta; // none: it could not be loaded
    const std::string stores = meta ? meta->HelpshiftEnabled : "", here = std::to_string(GetChannelId());
    return stores.empty() || std::ranges::any_of(std::views::split(stores, ','),
                                 [&](auto store) { return std::ranges::equal(store, here); });
}

void RequestUnreadMessagesCount(bool isRemote) {
    LCon::Log("[Zensdk] RequestUnreadMessagesCount isRemove={0}", isRemote ? "True" : "False");
}
}
