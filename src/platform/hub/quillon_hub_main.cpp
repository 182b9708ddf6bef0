#include "platform/hub/quillon_hub_main.h"
#include "core/game/game_manager.h"
#include "core/locale/language.h"
#include "engine/object/parse.h"
#include "engine/object/per_game.h"
#include "platform/console/log_channels.h"
#include "platform/hub/quillon_api_listener.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/account_info.h"
#include "state/app_statistics.h"
#include "state/system_result.h"
#include <array>

namespace {
struct HubMainState final : Obj {
    struct Step {
        QuillonAPIResult state = QuillonAPIResult::NONE;
        Ref<SystemResult> result;
    };
    bool initialized = false;
    std::string hubUrl, accessToken, pushToken, storeLinkUrl;
    std::array<Step, size_t(QuillonAPIStep::Max)> steps;
    int iapInprogressTxCount = 0;
    Step& At(QuillonAPIStep api) { return steps.at(size_t(api)); }
};
PerGame<HubMainState> hub;

void Begin(QuillonAPIStep api, const std::string& call) {
    LCon::Log("QuillonHub." + call);
    hub->At(api).state = QuillonAPIResult::WAITING;
}
}

namespace QuillonHubMain {
void Initialize(std::string hubUrl, std::string hubStatUrl) {
    hub->initialized = true;
    Begin(QuillonAPIStep::Init, "Initialize");
    QuillonAPICallbackMgr::PushListener(New<QuillonAPIListener>());
    hub->hubUrl = hubUrl;
    QuillonHubPlugin::SetHubUrl(hubUrl);
    QuillonHubPlugin::SetHubStatUrl(hubStatUrl);
    QuillonHubPlugin::Initialize();
    QuillonHubPlugin::QuillonStartSession();
}

bool IsInitialized() { return hub->initialized; }

void Login() {
    Begin(QuillonAPIStep::Login, "LoginWithShardId");
    QuillonHubPlugin::LoginWithShardId();
}

void LoginExternal(const std::string& externalID) {
    Begin(QuillonAPIStep::Login, "ExternalLogin");
    QuillonHubPlugin::ExternalLogin("zentro", externalID);
}

void GetCountryList() {
    Begin(QuillonAPIStep::GetCountry, "GetCountryList");
    QuillonHubPlugin::GetCountryList();
}

void CheckClientVersion() {
    Begin(QuillonAPIStep::Version, "CheckClientVersion");
    QuillonHubPlugin::CheckClientVersion();
}

void CheckLoginPopup() {
    Begin(QuillonAPIStep::LoginPopup, "CheckLoginPopup");
    QuillonHubPlugin::CheckLoginPopup();
}

void SetShardId(int64_t userID) {
    Begin(QuillonAPIStep::SetShardId, "SetShardId " + std::to_string(userID));
    QuillonHubPlugin::SetShardId(std::to_string(userID));
}

Routine WaitForResult(QuillonAPIStep api) {
    while (hub->At(api).state < QuillonAPIResult::SUCCESS) YIELD();
}

Ref<SystemResult> GetResult(QuillonAPIStep api) { return hub->At(api).result; }

bool IsStepInProgress(QuillonAPIStep api) { return hub->At(api).state == QuillonAPIResult::WAITING; }

void SetResult(QuillonAPIStep api, QuillonAPIResult apiResult, Ref<SystemResult> result) {
    hub->At(api) = {apiResult, std::move(result)};
}

std::string GetHubUrl() { return hub->hubUrl; }

std::string GetAccessToken() { return hub->accessToken; }

void SetAccessToken(std::string token) { hub->accessToken = std::move(token); }

void SetPushToken(std::string token) {
    hub->pushToken = std::move(token);
    UpdatePushToken();
}

void UpdatePushToken() {
    if (!hub->initialized || GameManager->Account->UserID() == 0 || hub->pushToken.empty()) return;
    LCon::Log("PushToken");
    QuillonHubPlugin::SetPushId(hub->pushToken);
}

void SetGameNickName(const std::string& userNickName, int level) {
    GameManager->Account->Nickname = userNickName;
    GameManager->Account->Level = level;
    GameManager->AppStats->SetLevel(level);
    QuillonHubPlugin::ModifyNickName(userNickName, level);
    ZentroAdapter::UpdateUserInfo();
}

std::string GetLanguage() {
    auto language = QuillonHubPlugin::GetLanguage();
    return LowerCase(language) == "in" ? "id" : language; // Indonesian by its old code
}

void SetLanguage(Language locale) {
    QuillonHubPlugin::SetLanguage(locale == Language::zh_t   ? "zh-ttw"
                                  : locale == Language::zh_s ? "zh-rcn"
                                                             : Name(locale));
}

void SetPushEnabled(bool enabled) {
    if (enabled) QuillonHubPlugin::SetPushOnOff(true);
}

void OnApplicationPause(bool didPause) { // TODO the notifications of this device
    didPause ? QuillonHubPlugin::QuillonStopSession() : QuillonHubPlugin::QuillonStartSession();
}

void DisconnectHub() { QuillonHubPlugin::QuillonStopSession(); }

void UnRegisterHub() {
    QuillonHubPlugin::UnRegister();
    GameManager->Logout();
}

void ShowAchievements() { LoginBasicExternalAccount(); } // they belong to that account

void PurchaseProduct(int paymentRef, const std::string& /*productId*/, int saleItemRef) {
    ZentroAdapter::Pay(paymentRef, saleItemRef);
}

void BeginIAPTransaction() { ++hub->iapInprogressTxCount; }

void FinishIAPTransaction() { hub->iapInprogressTxCount = std::max(0, hub->iapInprogressTxCount - 1); }

bool InProgressIAP() { return hub->iapInprogressTxCount > 0; }

std::string GetStoreLinkUrl() { return hub->storeLinkUrl; }

void RequestStoreLinkUrl() {
    if (hub->storeLinkUrl.empty()) QuillonHubPlugin::StoreLinkUrl({.Source = "fw_invite"}, "");
}

void SetStoreLinkUrl(std::string url) { hub->storeLinkUrl = std::move(url); }
}
