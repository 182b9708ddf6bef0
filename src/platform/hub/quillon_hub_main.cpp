/*
 * Runs the game's side of the hub: it starts requests through QuillonHubPlugin and records their
 * outcome, so that a routine can wait for it. A request marks its step as WAITING and calls the
 * plugin; later a callback setter stores the final state and a SystemResult through EndStep, which
 * ends WaitForResult. The steps share one state object with the tokens, the count of open
 * purchases and the helper for local notifications. Initialize must come first, because it
 * installs the listener and creates that helper. Purchases take another path: they are collected
 * by the town server and then passed to ZentroAdapter.
 */
#include "platform/hub/quillon_hub_main.h"
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/locale/language.h"
#include "engine/object/parse.h"
#include "engine/object/per_game.h"
#include "engine/object/text_marks.h"
#include "foundation/log/log_channels.h"
#include "platform/device/local_push_helper.h"
#include "platform/hub/quillon_api_listener.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/publisher/zentro_adapter.h"
#include "protocol/money.h"
#include "requests/shops/sale_item_requests.h"
#include "state/changes/asset_args.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/app_statistics.h"
#include "state/session/iap_data.h"
#include <array>

namespace {
struct HubMainState final : Obj {
    struct Step {
        QuillonAPIResult state = QuillonAPIResult::NONE;
        Ref<SystemResult> result;
    };
    bool initialized = false, waitingLoginAck = false;
    std::string hubUrl, accessToken, pushToken, callbackMsg;
    std::optional<std::string> storeLinkUrl;
    Ref<LocalPushHelper> pushHelper; // null before Initialize
    // Indexed by the value of QuillonAPIStep, so Max must stay the last enumerator. A value
    // outside the array makes at() throw.
    std::array<Step, size_t(QuillonAPIStep::Max)> steps;
    int iapInprogressTxCount = 0;
    Step& At(QuillonAPIStep api) { return steps.at(size_t(api)); }
};
PerGame<HubMainState> hub;

// Call this before the plugin, so that the response can't be overwritten by WAITING. The result of
// an earlier attempt stays in place until the step ends.
void BeginStep(QuillonAPIStep api, const std::string& call) {
    LCon::Log("QuillonHub." + call);
    hub->At(api).state = QuillonAPIResult::WAITING;
}

// `failure` and `url` are only used if the step failed.
void EndStep(QuillonAPIStep api, QuillonAPIResult apiResult, SystemResultCode failure, int statusCode,
    std::string message, std::string url = "") {
    // Anything but FAILED counts as a success here: the failure code and the URL are dropped,
    // while the status code and message are kept in both cases.
    bool failed = apiResult == QuillonAPIResult::FAILED;
    hub->At(api) = {apiResult, New<SystemResultOnQuillonHub>(failed ? failure : SystemResultCode::Success, statusCode,
                                   std::move(message), failed ? std::move(url) : "")};
}

// SetLoginCallbackResult calls this for successful logins too, and EndStep then discards the code.
// A status that isn't listed, such as 600 for a failed web request, becomes the general
// QuillonHub_LoginFailed.
SystemResultCode LoginFailure(int statusCode) {
    using enum SystemResultCode;
    switch (statusCode) {
    case 5103: return QuillonHub_Login_BlockedSignIn;
    case 5104: return QuillonHub_Login_BlockedLogin;
    case 5106: return QuillonHub_TesterCodeFailed;
    case 3401: return Session_Verify_Fail;
    case 6006: return QuillonHub_Login_UnsupportedDevice;
    default: return QuillonHub_LoginFailed;
    }
}

// Runs at startup and on each return from the background. A return can come before Initialize,
// when there is no push helper yet.
void StartHubSession() {
    QuillonHubPlugin::QuillonStartSession();
    QuillonHubPlugin::GooglePlayOnStart();
    if (hub->pushHelper) hub->pushHelper->CancelAllLocalPush(); // the player has returned
}
}

namespace QuillonHubMain {
void Initialize(std::string hubUrl, std::string hubStatUrl) {
    // Set before the hub has answered, so IsInitialized tells that Initialize was called, not that
    // the Init step succeeded.
    hub->initialized = true;
    BeginStep(QuillonAPIStep::Init, "Initialize");
    // The listener must be in place before the plugin's Initialize, which queues the response that
    // ends the Init step.
    QuillonAPICallbackMgr::PushListener(New<QuillonAPIListener>());
    QuillonHubPlugin::SetDebugMode(false);
    hub->hubUrl = hubUrl;
    QuillonHubPlugin::SetHubUrl(hubUrl);
    QuillonHubPlugin::SetHubStatUrl(hubStatUrl);
    QuillonHubPlugin::SetSystemPopupListener();
    QuillonHubPlugin::Initialize(GameConfig::Build->QuillonHubClientID, GameConfig::Build->QuillonHubSecretKey,
        QuillonHubPlugin::STORE_TYPE::GOOGLE, /*isRegisterPlayGamesCallback=*/true,
        GameConfig::GetAppStoreVersionString(), /*agreed=*/true);
    // Created before StartHubSession, so that reminders left from the last run are also cancelled
    // at startup.
    hub->pushHelper = New<LocalPushHelper>();
    StartHubSession();
}

bool IsInitialized() { return hub->initialized; }

void Login() {
    BeginStep(QuillonAPIStep::Login, "LoginWithShardId");
    QuillonHubPlugin::LoginWithShardId();
}

// Shares the Login step with Login, so callers wait for both in the same way. Don't start one
// while the other is in progress, because the first response would end the wait for both.
void LoginExternal(const std::string& externalID) {
    BeginStep(QuillonAPIStep::Login, "ExternalLogin");
    QuillonHubPlugin::ExternalLogin("zentro", externalID);
}

void GetCountryList() {
    BeginStep(QuillonAPIStep::GetCountry, "GetCountryList");
    QuillonHubPlugin::GetCountryList();
}

void CheckClientVersion() {
    BeginStep(QuillonAPIStep::Version, "CheckClientVersion");
    QuillonHubPlugin::CheckClientVersion();
}

void CheckLoginPopup() {
    BeginStep(QuillonAPIStep::LoginPopup, "CheckLoginPopup");
    QuillonHubPlugin::CheckLoginPopup();
}

void SetShardId(int64_t userID) {
    BeginStep(QuillonAPIStep::SetShardId, "SetShardId " + std::to_string(userID));
    QuillonHubPlugin::SetShardId(std::to_string(userID));
}

// Relies on the order of QuillonAPIResult: SUCCESS and the values after it end the wait. A new
// state for unfinished steps must therefore come before SUCCESS.
Routine WaitForResult(QuillonAPIStep api) {
    while (hub->At(api).state < QuillonAPIResult::SUCCESS) YIELD();
}

// Null until the step first ends. During a repeated attempt it still returns the previous result,
// so wait for the step before reading it.
Ref<SystemResult> GetResult(QuillonAPIStep api) { return hub->At(api).result; }

bool IsStepInProgress(QuillonAPIStep api) { return hub->At(api).state == QuillonAPIResult::WAITING; }

// Stores a result that the caller has built, without the choice of codes that EndStep makes.
void SetResult(QuillonAPIStep api, QuillonAPIResult apiResult, Ref<SystemResult> result) {
    hub->At(api) = {apiResult, std::move(result)};
}

void SetInitCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message) {
    EndStep(QuillonAPIStep::Init, apiResult, SystemResultCode::QuillonHub_InitFailed, statusCode, message);
}

void SetLoginCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message) {
    EndStep(QuillonAPIStep::Login, apiResult, LoginFailure(statusCode), statusCode, message);
}

void SetGetCountryListCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message) {
    EndStep(
        QuillonAPIStep::GetCountry, apiResult, SystemResultCode::QuillonHub_GetCountryInfoFailed, statusCode, message);
}

void SetShardIdCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message) {
    EndStep(
        QuillonAPIStep::SetShardId, apiResult, SystemResultCode::QuillonHub_SetShardInfoFailed, statusCode, message);
}

// The URL reaches the result only if the step failed. A version message for the player is
// therefore reported as a failure, with the link in its result.
void SetCheckVersionCallbackResult(QuillonAPIResult apiResult, int statusCode, std::string message, std::string url) {
    EndStep(QuillonAPIStep::Version, apiResult, SystemResultCode::QuillonHub_ClientVersionMessage, statusCode, message,
        url);
}

void SetCheckLoginPopupCallbackResult(
    QuillonAPIResult apiResult, int statusCode, std::string message, std::string url) {
    EndStep(QuillonAPIStep::LoginPopup, apiResult, SystemResultCode::QuillonHub_LoginPopupMessage, statusCode, message,
        url);
}

// Returns a reference into the shared state, so callers also set the flag through it. The same
// holds for callbackMsg.
bool& waitingLoginAck() { return hub->waitingLoginAck; }

std::string& callbackMsg() { return hub->callbackMsg; }

std::string GetHubUrl() { return hub->hubUrl; }

std::string GetAccessToken() { return hub->accessToken; }

void SetAccessToken(std::string token) { hub->accessToken = std::move(token); }

void SetPushToken(std::string token) {
    hub->pushToken = std::move(token);
    UpdatePushToken();
}

void UpdatePushToken() {
    // A push token can arrive before the player has logged in. It then stays in hub->pushToken,
    // and this function must be called again once UserID is no longer 0.
    if (!hub->initialized || GameManager->Account->UserID() == 0 || hub->pushToken.empty()) return;
    LCon::Log("PushToken: ");
    QuillonHubPlugin::SetPushId(hub->pushToken);
}

void SetGameNickName(const std::string& userNickName, int level) {
    GameManager->Account->Nickname = userNickName;
    GameManager->Account->Level = level;
    GameManager->AppStats->SetLevel(level);
    // The hub gets the name after UnescapeMarkup, while the account keeps the name as it was
    // passed in.
    QuillonHubPlugin::ModifyNickName(UnescapeMarkup(userNickName), level);
    ZentroAdapter::UpdateUserInfo();
}

std::string GetLanguage() {
    auto language = QuillonHubPlugin::GetLanguage();
    // The comparison ignores case, so "IN" also becomes "id". Any other value is returned
    // unchanged, including the empty text that the plugin gives before a locale is set.
    return LowerCase(language) == "in" ? "id" : language; // "in" is the old code for Indonesian
}

void SetLanguage(Language locale) {
    // The hub has its own codes for the two Chinese languages. The others are sent under the name
    // of their enumerator.
    switch (locale) {
    case Language::zh_t: return QuillonHubPlugin::SetLanguage("zh-ttw");
    case Language::zh_s: return QuillonHubPlugin::SetLanguage("zh-rcn");
    default: return QuillonHubPlugin::SetLanguage(Name(locale));
    }
}

void ShowEventPopUp(bool isShowBootomFlag, int level) { QuillonHubPlugin::ShowEventPopupPage(isShowBootomFlag, level); }

void OnApplicationPause(bool didPause) {
    if (!didPause) return StartHubSession();
    // Reminders are handed over before the session stops. On return, StartHubSession cancels them
    // again, so they are only meant for the time away.
    SendLocalPush();
    DisconnectHub();
}

void DisconnectHub() {
    QuillonHubPlugin::QuillonStopSession();
    QuillonHubPlugin::GooglePlayOnDestroy();
}

void UnRegisterHub() {
    // The request copies the access token before Logout runs. Logout doesn't wait for the hub's
    // answer, so the player is logged out even if the hub refuses.
    QuillonHubPlugin::UnRegister();
    GameManager->Logout();
}

void ShowAchievements() { LoginBasicExternalAccount(); } // achievements need a login to the external account

void SetPushEnabled(bool enabled) { QuillonHubPlugin::SetPushOnOff(enabled); }

void SetLocalPush() {
    if (hub->pushHelper) hub->pushHelper->SetAllPush();
}

void SendLocalPush() {
    if (!hub->pushHelper) return;
    // The list is rebuilt only while the player's own town is active. Elsewhere, the helper sends
    // the list that it already has.
    if (GameManager->IsTownActive() && DataManager::Instance().IsInMyTown()) hub->pushHelper->SetAllPush();
    hub->pushHelper->SendLocalPush();
}

void SetLocalPushEx() {
    if (hub->pushHelper) hub->pushHelper->SendLocalPushEx();
}

void PurchaseProduct(int paymentRef, const std::string& /*productId*/, int saleItemRef) {
    ZentroAdapter::Pay(paymentRef, saleItemRef);
}

void PurchaseProduct(const std::string& /*productId*/, const std::string& /*payload*/) {
    if (GameConfig::Build->UseQuillonHub) BeginIAPTransaction();
}

void InitIAB(std::vector<std::string> /*products*/) { // ignores the products, because this hub has no store
    if (GameConfig::Build->UseQuillonHub) hub->iapInprogressTxCount = 0;
}

void BeginIAPTransaction() { ++hub->iapInprogressTxCount; }

void ResetIAPTransactions() { hub->iapInprogressTxCount = 0; }

// Stops at 0, because a transaction may finish after the count was reset. With a count of -1, the
// next BeginIAPTransaction would give 0, and InProgressIAP would miss that purchase.
void FinishIAPTransaction() { hub->iapInprogressTxCount = std::max(0, hub->iapInprogressTxCount - 1); }

bool InProgressIAP() { return hub->iapInprogressTxCount > 0; }

void HandlePendingPayments() {
    // exchange empties the shared list before anything is sent. The loop then runs over its own
    // container, so changes to PendingPayments can't disturb it, and a second call doesn't send
    // the same payments again.
    for (auto& [id, payment] : std::exchange(DataManager::Instance().IAP->PendingPayments, {}))
        SendPaymentData(payment, /*isRetry=*/true);
}

void SendPaymentData(Ref<MarketPaymentInfo> paymentInfo, bool isRetry) {
    // Captures by value, which keeps paymentInfo alive until the server responds, long after this
    // function has returned.
    auto onResponse = [=](Orvo::SaleItemPaymentResult result, Ref<EventLogArgs> logArgs) {
        HandlePaymentResult(Name(result), paymentInfo, logArgs, isRetry);
    };
    NetworkHelper::SendSaleItemPaymentCollect(
        paymentInfo->SaleItemRefID, paymentInfo->ProductID, paymentInfo->ToProtocol(), onResponse, isRetry);
}

void HandlePaymentResult(
    const std::string& result, Ref<MarketPaymentInfo> paymentInfo, Ref<EventLogArgs> logArgs, bool /*isRetry*/) {
    // DuplicatedOrderId means that the server already knows the order, for example because the
    // response to an earlier attempt was lost. The publisher is then still notified, but not if
    // the transaction ID is empty.
    bool isGranted = result == "Success" || result == "DuplicatedOrderId";
    if (isGranted && !paymentInfo->TransanctionID.empty()) SendPaymentInfoToZentro(paymentInfo, logArgs);
}

void SendPaymentInfoToZentro(Ref<MarketPaymentInfo> paymentInfo, Ref<EventLogArgs> logArgs) {
    ZentroAdapter::Purchase(paymentInfo->ZentroJson);
    ZentroAdapter::TracePayment(*paymentInfo, logArgs);
}

std::optional<std::string> GetStoreLinkUrl() { return hub->storeLinkUrl; }

void RequestStoreLinkUrl() {
    // Both nullopt and an empty URL lead to a request, so a failed one can be repeated. Once a URL
    // is known, no more requests are sent.
    if (hub->storeLinkUrl.value_or("").empty()) QuillonHubPlugin::StoreLinkUrl({.Source = "fw_invite"}, "");
}

void SetStoreLinkUrl(std::string url) { hub->storeLinkUrl = std::move(url); }
}
