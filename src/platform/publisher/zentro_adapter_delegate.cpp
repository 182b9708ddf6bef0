/*
 * Receives the answers of both publisher SDKs and turns them into calls of the handlers that
 * ZentroAdapter stored, into script calls or into log lines. An account is put into loginResult
 * before the login handler hears of it, since null there means that nobody is logged in. The
 * logouts of both SDKs meet in OnLoggedOut, which clears the account and takes the player to the
 * title through LeaveTheGame. A switched account goes the same way, but stays stored. From an
 * active town, the way to the title first waits for the town server's pending responses.
 */
#include "platform/publisher/zentro_adapter_delegate.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/string_util.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "jobs/session/scene_helper.h"
#include "net/network_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/script/script_manager.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/ui_state_idle.h"

namespace {
// The order gives the values 0, 1 and 2 that LoginHandler documents. ZentroAdapter::Login passes a
// plain 0 for an account that is already stored, so the values mustn't move.
enum LoginCode { loggedIn, loginFailed, loginCancelled };

void ShowTheTitle() {
    NetworkManager::Instance().CloseTownServer();
    SceneHelper::BackToFrontendMenu();
}

// Gives up if the server is silent for some seconds, so that players can always change their account.
Routine ShowTheTitleAfterResponses() {
    // The wait ends when no response is pending or the latency counts as high, whichever comes
    // first. Only then is the connection closed, so changes that were just sent can still be
    // answered.
    auto& server = NetworkManager::Instance().Client(TSocketType::TS);
    while (server.IsAwaitingResponse() && !server.IsHighLatency()) YIELD();
    ShowTheTitle();
}

// Outside an active town the title is shown directly. Inside one, the idle state is set first and
// the wait queued second, so that the wait also covers the requests sent by closing screens.
void LeaveTheGame() {
    if (!GameManager->IsTownScene() || !GameManager->IsTownActive()) return ShowTheTitle();
    UIManager::Instance().ChangeState(New<UIStateIdle>()); // closes the screens, some of which then send their changes
    JobHelper::Push(ShowTheTitleAfterResponses());
}

void LogFailure(const char* what, const ZentroError& error) {
    LCon::Log("[Zensdk] SDK failed to {0}: [{1}] {2}", what, error.ErrorCode, error.ErrorMsg);
}

void LogBinding(const char* what, const ZentroSession& session) {
    LCon::Log("[Zensdk] SDK {0} account successfully, ID: {1}, AccountType: {2}", what, session.Ztid,
        Name(session.AccountType));
}

// The scripts' functions are found by their text, so a name passed here has to change together
// with the function in ZentroSdk.
void TellScripts(const char* function, const ScriptArgs& args = {}) {
    ScriptManager::CallFunc("ZentroSdk", function, args);
}
}

// Doesn't use the SDK, so OpenSDKExit can call it before the installation. The game quits only on
// Yes; other results do nothing here.
void ZentroAdapterDelegate::AskToQuit() {
    WidgetManager::Instance().Show<QuestionWidget>([](auto question) {
        question->questionText = StringUtil::GetAppUIString("Question_ApplicationQuit");
        question->applicationQuit = true;
        question->resultCallback = [](QuestionResult result) {
            if (result == QuestionResult::Yes) GameManager->Quit();
        };
    });
}

// Does nothing if no handler was stored. The handler isn't reset after the call, so a further
// failure message would reach it again.
void ZentroAdapterDelegate::CallInstallHandler(Text error, Text config) {
    if (auto handler = installHandler) handler->Do(error, config);
}

void ZentroAdapterDelegate::FailInstall(Text error) {
    CallInstallHandler(error.empty() ? "unknown" : error, ""); // an empty string would mean success
}

// The handler stays stored after the call, so later login answers reach it too, until
// ZentroAdapter::Login sets another. Calling it through a local copy lets it start a new Login,
// which replaces loginHandler, while it is still running.
void ZentroAdapterDelegate::CallLoginHandler(int code, Text value) {
    if (auto handler = loginHandler) handler->Do(code, value);
}

// Takes and clears the account in one step. A repeated logout message, or one that follows
// ZentroAdapter::Logout(true), finds null and returns, so the game is left only once for each
// stored login.
void ZentroAdapterDelegate::OnLoggedOut() {
    if (std::exchange(loginResult, {}).is_null()) return; // the player is already logged out
    LeaveTheGame();
}

// ---- the publisher's own SDK

void ZentroAdapterDelegate::OnSdkInstallSuccess(Text config) {
    LCon::Log("[Zensdk] SDK successfully installed, message: {0}", config);
    // The flag and the delegates are set before the handler runs, so that it can already call
    // ZentroAdapter::OpenSession, which is refused as long as ZentroAccount has no delegate.
    sdkInstalled = true;
    ZentroSdkUtils::SetDelegate(this);
    ZentroAccount::SetDelegate(this);
    ZentroPayment::SetDelegate(this);
    ZentroHelpshift::SetDelegate(this);
    CallInstallHandler("", config);
}

void ZentroAdapterDelegate::OnSdkInstallError(const ZentroError& error) {
    LogFailure("installed, error", error);
    // The handler gets the localized text, while the log line above has the code and the plain
    // message.
    FailInstall(error.ErrorLocalizedMsg);
}

void ZentroAdapterDelegate::OnReceiveNotificationMessage(Text message) {
    LCon::Log("[Zensdk] SDK received notification, message: {0}", message);
}

void ZentroAdapterDelegate::OnZentroSdkPushRegisterReadyMessage(Text message) {
    LCon::Log("[Zensdk] SDK push register ready message, message: {0}", message);
    auto registration = JsonUtil::Read(message);
    // The flag arrives as text and has to be parsed. The token is passed on only if the flag is
    // true and the build uses the hub.
    bool isRegistered = false;
    Parse(JsonUtil::GetText(registration, "isRegister"), isRegistered);
    if (isRegistered && GameConfig::Build->UseQuillonHub)
        QuillonHubMain::SetPushToken(JsonUtil::GetText(registration, "pushToken"));
}

void ZentroAdapterDelegate::OnReceiveMarketingMessage(Text message) {
    LCon::Log("[Zensdk] SDK received marketing message, message: {0}", message);
}

// The message is JSON within JSON: {"pushMessage": "{\"reward_key\": \"k1\"}"} first gives the
// inner text, which is read again and gives k1 as the reward. A missing or empty value at either
// level ends the method without setting a reward.
void ZentroAdapterDelegate::OnPushNotificationClickBack(Text message) {
    LCon::Log("[Zensdk] SDK push click back message, message: {0}", message);
    std::string body = JsonUtil::GetText(JsonUtil::Read(message), "pushMessage"); // a JSON object in a string
    if (body.empty()) return;
    LCon::Log("strMessageBody : {0}", body);
    std::string rewardKey = JsonUtil::GetText(JsonUtil::Read(body), "reward_key");
    if (rewardKey.empty()) return;
    LCon::Log("Reward Key(Android) : {0}", rewardKey);
    GameManager->SetPushReward(rewardKey);
}

void ZentroAdapterDelegate::ztDidReceiveUnreadMessagesCount(int count) {
    LCon::Log("[Zensdk] ztDidReceiveUnreadMessagesCount count = {0}", count);
}

void ZentroAdapterDelegate::OnOpenSession(bool isLoggedIn) {
    LCon::Log("[Zensdk] Session opened, isLoggedIn: {0}", isLoggedIn);
    if (auto handler = openSessionHandler) handler->Do(isLoggedIn);
}

void ZentroAdapterDelegate::OnLoginSuccess(const ZentroSession& session) {
    LCon::Log("[Zensdk] OnLoginSuccess : {0}", session.ToJsonString());
    // These are the keys that callers of GetLoginResult use. They are stored before the handler is
    // called, so it can read them right away.
    loginResult = {{"ztid", session.Ztid}, {"sessionKey", session.SessionKey}};
    CallLoginHandler(loggedIn, session.ToJsonString());
}

// Leaves loginResult as it is; the handler learns of the failure from the code and the text.
void ZentroAdapterDelegate::OnLoginError(const ZentroError& error) {
    LogFailure("login, error", error);
    CallLoginHandler(loginFailed, error.ErrorMsg);
}

void ZentroAdapterDelegate::OnResetPasswordSuccess(Text ztid) {
    LCon::Log("[Zensdk] SDK reset password successfully, ID: {0}", ztid);
}

void ZentroAdapterDelegate::OnResetPasswordError(const ZentroError& error) {
    LogFailure("reset password, message", error);
}

void ZentroAdapterDelegate::OnLogout() {
    LCon::Log("[Zensdk] Logged out");
    OnLoggedOut();
}

// Binding and unbinding don't touch loginResult. ZentroAccount has already stored the new session
// when it calls these methods, so they only log it.
void ZentroAdapterDelegate::OnBindAccountSuccess(const ZentroSession& session) { LogBinding("binded", session); }

void ZentroAdapterDelegate::OnBindAccountError(const ZentroError& error) { LogFailure("bind account, message", error); }

void ZentroAdapterDelegate::OnUnbindAccountSuccess(const ZentroSession& session) { LogBinding("unbinded", session); }

void ZentroAdapterDelegate::OnUnbindAccountError(const ZentroError& error) {
    LogFailure("unbind account, message", error);
}

void ZentroAdapterDelegate::OnCloseUserCenter() {
    LCon::Log("[Zensdk] user center closed");
    TellScripts("OnCloseUserCenter");
}

void ZentroAdapterDelegate::OnGetUserData(Text userInfo) {
    LCon::Log("[Zensdk] OnGetUserData : {0}", userInfo);
    TellScripts("OnGetUserData", {userInfo});
}

void ZentroAdapterDelegate::OnShareSuccess() {
    LCon::Log("[Zensdk] OnShareSuccess");
    TellScripts("OnShareSuccess");
}

void ZentroAdapterDelegate::OnShareError(Text message) {
    LCon::Log("[Zensdk] OnShareError : {0}", message);
    TellScripts("OnShareError", {message});
}

void ZentroAdapterDelegate::OnWeChatInstalled(bool isInstalled) {
    LCon::Log("[Zensdk] OnWeChatInstalled : {0}", isInstalled);
    TellScripts("OnWeChatInstalled", {isInstalled});
}

// ---- the regional SDK

void ZentroAdapterDelegate::onKoruSdkInitSuccess() {
    LCon::Log("[Zensdk] SDK successfully installed");
    // A repeated message, or one that follows OnSdkInstallSuccess, ends here, so that the install
    // handler isn't told of the same success twice.
    if (sdkInstalled) return;
    sdkInstalled = true;
    CallInstallHandler("", "");
}

void ZentroAdapterDelegate::onKoruSdkInitFail(Text errorMsg) {
    LCon::Log("[Zensdk] SDK failed to installed, error: {0}", errorMsg);
    FailInstall(errorMsg);
}

void ZentroAdapterDelegate::onKoruSdkLoginSuccess(Text loginJson) {
    LCon::Log("[Zensdk] onKoruSdkLoginSuccess : {0}", loginJson);
    auto account = JsonUtil::Read(loginJson);
    // Anything but an object is stored as null, which stands for "not logged in", so that
    // GetLoginResult isn't left with a list or a bare text to look up keys in.
    loginResult = account.is_object() ? account : nlohmann::json();
    CallLoginHandler(loggedIn, loginJson);
}

void ZentroAdapterDelegate::onKoruSdkLoginFail(Text errorMsg) {
    LCon::Log("[Zensdk] onKoruSdkLoginFail : {0}", errorMsg);
    CallLoginHandler(loginFailed, errorMsg);
}

void ZentroAdapterDelegate::onKoruSdkLoginCancel() {
    LCon::Log("[Zensdk] onKoruSdkLoginCancel");
    CallLoginHandler(loginCancelled, "cancel");
}

void ZentroAdapterDelegate::onKoruSdkLogoutSuccess() {
    LCon::Log("[Zensdk] onKoruSdkLogoutSuccess");
    OnLoggedOut();
}

// After a logout without force the account is still in loginResult, so the player stays logged in
// and in the game.
void ZentroAdapterDelegate::onKoruSdkLogoutFailed(Text msg) { LCon::Log("[Zensdk] onKoruSdkLogoutFailed : {0}", msg); }

void ZentroAdapterDelegate::onKoruSdkSwitchAccount(Text msg) {
    LCon::Log("[Zensdk] onKoruSdkSwitchAccount : {0}", msg);
    auto account = JsonUtil::Read(msg);
    // A failed switch keeps the old account and the running game.
    if (!JsonUtil::IsTrue(account, "isSuccess")) return;
    // OnLoggedOut isn't used here because it would clear the account. The new one has to last
    // until the next ZentroAdapter::Login, which finds it and answers at once.
    loginResult = std::move(account);
    LeaveTheGame();
}

void ZentroAdapterDelegate::commonCallBack(Text json) { LCon::Log("[Zensdk] commonCallBack : {0}", json); }

void ZentroAdapterDelegate::onKoruSDKComplete() { LCon::Log("[Zensdk] onKoruSDKComplete"); }

// Quits without a question of the game, unlike onKoruSdkGameHasExitView.
void ZentroAdapterDelegate::onKoruSdkChannelHasExitView() {
    LCon::Log("[Zensdk] onKoruSdkChannelHasExitView");
    GameManager->Quit();
}

void ZentroAdapterDelegate::onKoruSdkGameHasExitView() {
    LCon::Log("[Zensdk] onKoruSdkGameHasExitView");
    AskToQuit();
}

void ZentroAdapterDelegate::onKoruSdkUnreadCacheCount(Text count) {
    LCon::Log("[Zensdk] onKoruSdkUnreadCacheCount : {0}", count);
}

// Brings the result of ZentroAdapter::ShareWithImage; the scripts get the SDK's text unparsed.
void ZentroAdapterDelegate::onKoruSDKShareCallback(Text resp) {
    LCon::Log("[Zensdk] onKoruSDKShareCallback : {0}", resp);
    TellScripts("onKoruSDKShareCallback", {resp});
}
