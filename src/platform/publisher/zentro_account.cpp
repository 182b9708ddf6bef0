/*
 * Keeps the state of the passport account and reports its changes to the one registered delegate.
 * Requests first check the session state held by ZentroRequestPasstport, then start a request
 * there or change that state themselves. The functions for the responses take the answers as text,
 * log them and pass them on to the delegate. The session in zentroAccount is replaced by a
 * readable login, bind or unbind answer and cleared by a logout. SetDelegate has to come first,
 * because the answers are passed on without a check for a delegate; then follow OpenSession and a
 * login.
 */
#include "platform/publisher/zentro_account.h"
#include "engine/object/per_game.h"
#include "foundation/text/json_util.h"
#include "platform/publisher/zentro_request_passtport.h"
#include "platform/publisher/zentro_sdk.h"

namespace {
struct ZentroAccountState final : Obj {
    Ptr<ZentroAccount::IDelegate> delegate;
    Ref<ZentroSession> session;
    bool openSessonCall = false; // OpenSession was called, and its response is pending
};
PerGame<ZentroAccountState> zentroAccount;
}

namespace ZentroAccount {
namespace Passport = ZentroRequestPasstport;

static IDelegate& Delegate() { return *zentroAccount->delegate; }

static std::string FormatLogLine(Text what, Text message) { return "[zensdk] " + what + ": " + message + "."; }

// Allows a login only while the session is opened, but neither being authenticated nor active.
// Each of the other states puts its text into refusal, which is then logged. If several held at
// once, the last text would win.
static bool MayLogIn() {
    const char* refusal = nullptr;
    if (Passport::IsSessoinClose()) refusal = "[zensdk] Session has not been opened, please open session first.";
    if (Passport::IsSessoinActivating()) refusal = "[zensdk] Another authenticating process is going on.";
    if (Passport::IsSessoinActived()) refusal = "[zensdk] Session has already been activated.";
    if (refusal) Log::Error(refusal);
    return !refusal;
}

// Only writes to the log. The callers carry on in either case, so EmailRegister still starts its
// request when nobody is logged in.
static void LogErrorUnlessLoggedIn() {
    if (!Passport::IsSessoinActived()) Log::Error("[zensdk] Please login first.");
}

static void LogMissingPage(Text page) {
    LogErrorUnlessLoggedIn();
    Log::Info("[zensdk] Calling ZentroAccountStub." + page + "().");
}

void SetDelegate(Ptr<IDelegate> sdkDelegate) { ZentroSdk::SetPartDelegateOnce(zentroAccount->delegate, sdkDelegate); }

void OpenSession() {
    if (!zentroAccount->delegate) return Log::Error("[zensdk] Please call ZentroAccount.SetDelegate() first.");
    Log::Info("[zensdk] Trying to open session.");
    // Has to be set before the call of OnAccountOpenSession below, which drops the answer while
    // the flag is false.
    zentroAccount->openSessonCall = true;
    if (!Passport::IsSessoinClose()) return Log::Error("[zensdk] Session has been opened, no need to open it again.");
    Passport::setSessionStateOpen();
    // The answer is made here instead of by the service, so the delegate's OnOpenSession(false)
    // runs before OpenSession returns.
    OnAccountOpenSession(R"({"is_logged_in": false})");
}

void Login(ZentroAccountType) {
    if (MayLogIn()) Passport::ExpressLogin();
}

void EmailLogin() {
    if (MayLogIn()) Passport::EmailLogin();
}

void EmailRegister() {
    LogErrorUnlessLoggedIn();
    Passport::EmailRegister();
}

// The express type starts the same request as Login, but without MayLogIn, which would refuse a
// session that is already active. Other types start no request.
void BindAccount(ZentroAccountType type) {
    LogErrorUnlessLoggedIn();
    if (type == ZentroAccountType::ZTAccountTypeExpress) Passport::ExpressLogin();
}

void Logout() {
    if (!Passport::IsSessoinActived()) return Log::Error("[zensdk] Session has not been activated.");
    // The state goes back to opened, not closed, so that MayLogIn accepts the next login without
    // another OpenSession.
    Passport::setSessionStateOpen();
    OnAccountLogout("");
}

// Without a delegate the answer is false, whatever the passport state says.
bool IsUserLoggedIn() { return zentroAccount->delegate && Passport::IsSessoinActived(); }

Ref<ZentroSession> GetSession() { return zentroAccount->session; }

void ShowUserCenter() { LogMissingPage("ShowUserCenter"); }

void GetUserData() { LogMissingPage("GetUserData"); }

void BindAccount() { LogMissingPage("BindAccount"); }

// ---- responses

// Reads a session from the message, stores it and calls `done`. If it can't be read, calls `failed`.
static void TakeSession(
    Text message, void (IDelegate::*done)(const ZentroSession&), void (IDelegate::*failed)(const ZentroError&)) {
    constexpr int unreadable = 1208;
    auto session = ZentroSession::FromMessage(message);
    // If the message holds no readable session, the stored one stays as it was and the failure
    // callback gets an error made here.
    if (!session) return (Delegate().*failed)(ZentroError::E(unreadable));
    // Stored before the callback runs, so that GetSession already returns the new session inside
    // it.
    zentroAccount->session = session;
    (Delegate().*done)(*session);
}

// Returns a value only for a JSON boolean. {"is_logged_in": "true"} holds a string, so it gives
// nothing, just like a missing key. The callers then don't call the delegate, so an unknown answer
// isn't reported as false.
static std::optional<bool> ReadFlag(Text message, const char* key, Text failure) {
    auto flag = JsonUtil::Get(JsonUtil::Read(message), key);
    if (flag.is_boolean()) return flag.get<bool>();
    Log::Error(FormatLogLine(failure, std::string("no ") + key));
    return {};
}

void OnAccountGetAvailableAccountTypesSuccess(Text message) { Log::Info(FormatLogLine("Got account types", message)); }

void OnAccountGetAvailableAccountTypesError(Text message) {
    Log::Error(FormatLogLine("Failed to get account types", message));
}

void OnAccountOpenSession(Text message) {
    Log::Info(FormatLogLine("OnAccountOpenSession, message", message));
    // Reads and clears the flag in one step: an answer that nobody asked for ends after its log
    // line, and a second answer to the same OpenSession does too.
    if (!std::exchange(zentroAccount->openSessonCall, false)) return;
    if (auto isLoggedIn = ReadFlag(message, "is_logged_in", "Failed to open session"))
        Delegate().OnOpenSession(*isLoggedIn);
}

void OnAccountLoginSuccess(Text message) {
    Log::Info(FormatLogLine("Account Login Success", message));
    TakeSession(message, &IDelegate::OnLoginSuccess, &IDelegate::OnLoginError);
}

void OnAccountLoginError(Text message) {
    Log::Error(FormatLogLine("Account Login Error", message));
    Delegate().OnLoginError(ZentroError::FromMessage(message));
}

void OnAccountResetPasswordSuccess(Text message) {
    Log::Info(FormatLogLine("Account Reset password Success", message));
    // The whole message is handed over as the ID, without any parsing.
    Delegate().OnResetPasswordSuccess(message);
}

void OnAccountResetPasswordError(Text message) {
    Log::Info(FormatLogLine("Account Reset Password Error", message));
    Delegate().OnResetPasswordError(ZentroError::FromMessage(message));
}

void OnAccountLogout(Text message) {
    Log::Info(FormatLogLine("Account Logout", message));
    // Cleared before the callback, so that GetSession returns null by the time the delegate hears
    // of the logout.
    zentroAccount->session = nullptr;
    Delegate().OnLogout();
}

void OnAccountBindAccountSuccess(Text message) {
    Log::Info(FormatLogLine("Bind Account Success", message));
    TakeSession(message, &IDelegate::OnBindAccountSuccess, &IDelegate::OnBindAccountError);
}

void OnAccountBindAccountError(Text message) {
    Log::Error(FormatLogLine("Bind Account Error", message));
    Delegate().OnBindAccountError(ZentroError::FromMessage(message));
}

void OnAccountUnbindAccountSuccess(Text message) {
    Log::Info(FormatLogLine("Unbind Account Success", message));
    TakeSession(message, &IDelegate::OnUnbindAccountSuccess, &IDelegate::OnUnbindAccountError);
}

void OnAccountUnbindAccountError(Text message) {
    Log::Error(FormatLogLine("Unbind Account Error", message));
    Delegate().OnUnbindAccountError(ZentroError::FromMessage(message));
}

void OnAccountCloseUserCenter(Text message) {
    Log::Info(FormatLogLine("On Close User Center", message));
    Delegate().OnCloseUserCenter();
}

void OnAccountGetUserData(Text userInfo) {
    Log::Info(FormatLogLine("Account OnAccount get UserData", userInfo));
    Delegate().OnGetUserData(userInfo);
}

void OnAccountShareSuccess() {
    Log::Info("[zensdk] Account OnAccount Share Success.");
    Delegate().OnShareSuccess();
}

void OnAccountShareError(Text message) {
    Log::Info(FormatLogLine("Account OnAccount ShareError", message));
    Delegate().OnShareError(message);
}

void OnIsWeChatAppInstalled(Text message) {
    Log::Info(FormatLogLine("OnIsWeChatAppInstalled", message));
    if (auto isInstalled = ReadFlag(message, "is_installed", "Failed to ask for WeChat"))
        Delegate().OnWeChatInstalled(*isInstalled);
}
}
