#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/startup/facebook_helper.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/social/account_select_widget.h"
#include "foundation/json_util.h"
#include "foundation/scene_helper.h"
#include "foundation/string_util.h"
#include "platform/console/log_channels.h"
#include "platform/hub/quillon_api_callback_mgr.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/settings/setting_widget.h"
#include "state/data_manager.h"
#include "state/player_local_data.h"
#include "state/system_result.h"
#include "ui/framework/widget_manager.h"

using nlohmann::json;

namespace {
using JsonUtil::GetNumber, JsonUtil::GetText;
using Step = QuillonAPIStep;
using Outcome = QuillonAPIResult;

struct ExternalState final : Obj {
    bool waitingLoginAck = false;
};
PerGame<ExternalState> external;

void SetOutcome(Step step, Outcome outcome, SystemResultCode code, int statusCode) {
    QuillonHubMain::SetResult(step, outcome, New<SystemResultOnQuillonHub>(code, statusCode, ""));
}

// One of the two is asked at a time.
void BeginLink(Step step, const std::string& call) {
    LCon::Log("QuillonHub." + call);
    Step other = step == Step::ExternalAccount ? Step::FacebookAccount : Step::ExternalAccount;
    QuillonHubMain::SetResult(other, Outcome::NONE, nullptr);
    QuillonHubMain::SetResult(step, Outcome::WAITING, nullptr);
}

Step StepAsked() { // NONE: the answer comes too late
    for (Step step : {Step::FacebookAccount, Step::ExternalAccount})
        if (QuillonHubMain::IsStepInProgress(step)) return step;
    DCon::LogError("An answer about a linked account that nobody has asked for");
    return Step::NONE;
}

void RefreshSettings() {
    WidgetManager::Instance().TryWith<SettingWidget>([](auto widget) { widget->UpdateExternalAccountButton(); });
}

void SignOut(Step step) {
    step == Step::FacebookAccount ? FacebookHelper::FBLogout() : QuillonHubMain::GooglePlayGamesSignOut();
}

void Register(Step step, bool isUnregister) {
    if (step == Step::ExternalAccount)
        QuillonHubMain::RegisterExternalAccount(GameManager->Account->ExternalID, isUnregister);
    else
        QuillonHubMain::RegisterFacebookAccount(std::to_string(FacebookHelper::GetUserId()), isUnregister);
}

void AskWhichAccount(Step step, const json& result) {
    auto other = New<AccountInfo>();
    other->SetUserID(GetNumber(result, "user_id"));
    other->Nickname = GetText(result, "nick_name");
    other->Level = int32_t(GetNumber(result, "level"));
    other->LastAccessTime = GetNumber(result, "access_time");
    WidgetManager::Instance().Show<AccountSelectWidget>([=](auto widget) {
        widget->SetAccountData(
            other, step == Step::ExternalAccount,
            [step] {
                SetOutcome(step, Outcome::SUCCESS, SystemResultCode::Success, hubSuccess);
                SignOut(step);
            },
            [step] { Register(step, GameManager->Account->Level == 0); });
    });
}

void TellNoGameYet() { // the player wanted to go on with an earlier one
    if (GameManager->CurrentScene == SceneType::Avatar)
        WidgetManager::Instance().SysMessagePopup(
            MessageType::Info, StringUtil::GetAppUIString("AvatarMaker_Alert_NoPlayedAvatar"));
}

void OnChecked(const std::string& msg) {
    auto answer = JsonUtil::Read(msg);
    int status = int(GetNumber(answer, "statusCode"));
    WidgetManager::Instance().TryWith<SettingWidget>([](auto widget) { widget->WaitPanelStop(); });
    Step step = StepAsked();
    if (step == Step::NONE) return;
    if (status != hubSuccess) {
        GameManager->Account->ExternalID.clear();
        return SetOutcome(step, Outcome::FAILED, SystemResultCode::QuillonHub_External_Failed, status);
    }
    auto result = JsonUtil::Get(answer, "result");
    std::string owner = GetText(result, "status");
    if (owner == "none") {
        TellNoGameYet();
        if (step == Step::ExternalAccount || GameManager->IsTownScene()) return Register(step, false);
        FacebookHelper::FBLogout();
    } else if (owner == "guest") {
        if (GetNumber(result, "user_id") != GameManager->Account->UserID()) return AskWhichAccount(step, result);
        TellNoGameYet();
    } else
        return;
    SetOutcome(step, Outcome::SUCCESS, SystemResultCode::Success, status);
}

void OnRegistered(const std::string& msg) {
    constexpr int ofAnotherPlayer = 5410, linkedAlready = 5411;
    auto answer = JsonUtil::Read(msg);
    int status = int(GetNumber(answer, "statusCode"));
    Step step = StepAsked();
    if (step == Step::NONE) return;
    if (status != hubSuccess && status != ofAnotherPlayer) {
        SetOutcome(step, Outcome::FAILED, SystemResultCode::Success, status);
        SignOut(step);
        if (!GameManager->IsTownScene()) return;
        if (step == Step::ExternalAccount) RefreshSettings();
        if (status == linkedAlready)
            WidgetManager::Instance().SysMessagePopup(MessageType::Info, StringUtil::GetAppUIString("HUB_ERROR_5411"));
        else
            DCon::LogWarning("SetRegistExternalCallbackResult error : " + std::to_string(status));
        return;
    }
    bool isAnother = status == ofAnotherPlayer && GetNumber(answer, "result") != GameManager->Account->UserID();
    SetOutcome(step, Outcome::SUCCESS,
        isAnother ? SystemResultCode::QuillonHub_RegisterExternalAccountAndRestart : SystemResultCode::Success,
        status == hubSuccess ? 0 : status);
    if (!isAnother) return;
    GameManager->Logout();
    SceneHelper::BackToFrontendMenu();
}

void OnLoggedIn(const std::string& externalId) {
    if (!std::exchange(external->waitingLoginAck, false)) return;
    GameManager->Account->ExternalID = externalId;
    DataManager::Instance().Local->Set(PlayerLocalData::Key::External_Login_UserCancel, false);
    if (externalId.empty() || !QuillonHubMain::IsStepInProgress(Step::ExternalAccount))
        SetOutcome(Step::ExternalAccount, Outcome::SUCCESS, SystemResultCode::Success, 0);
    else
        QuillonHubMain::CheckExternalBaseAccount();
    if (!GameManager->IsTownScene()) return;
    WidgetManager::Instance().TryWith<MainHUDWidget>([](auto hud) { hud->SetDirtyView(); });
    RefreshSettings();
}

void OnLoginFailed(const std::string& msg) {
    if (!std::exchange(external->waitingLoginAck, false)) return;
    int64_t status = GetNumber(JsonUtil::Read(msg), "statusCode");
    if (status == 4 || status == 113) // the player doesn't want to
        DataManager::Instance().Local->Set(PlayerLocalData::Key::External_Login_UserCancel, true);
    GameManager->Account->ExternalID.clear();
    SetOutcome(Step::ExternalAccount, Outcome::SUCCESS, SystemResultCode::Success, 0);
}
}

namespace QuillonHubMain {
void LoginBasicExternalAccount() {
    LCon::Log("QuillonHub.LoginBasicExternalAccount");
    SetResult(Step::ExternalAccount, Outcome::WAITING, nullptr);
    external->waitingLoginAck = true;
    QuillonHubPlugin::LoginBasicExternalAccount(5);
}

void CheckExternalBaseAccount() {
    BeginLink(Step::ExternalAccount, "CheckExternalBaseAccount");
    QuillonHubPlugin::CheckExternalAccountStatus(GameManager->Account->ExternalID, "google");
}

void CheckExternalFacebookAccount(const std::string& id) {
    BeginLink(Step::FacebookAccount, "CheckExternalFacebookAccount " + id);
    QuillonHubPlugin::CheckExternalAccountStatus(id, "facebook");
}

void RegisterExternalAccount(const std::string& id, bool isUnregister) {
    BeginLink(Step::ExternalAccount, "RegisterExternalAccount ");
    QuillonHubPlugin::RegisterExternalAccount(id, "google", isUnregister);
}

void RegisterFacebookAccount(const std::string& id, bool isUnregister) {
    BeginLink(Step::FacebookAccount, "RegisterFacebookAccount ");
    QuillonHubPlugin::RegisterExternalAccount(id, "facebook", isUnregister);
}

void GooglePlayGamesSignOut() {
    QuillonHubPlugin::GooglePlayGameSignOut();
    GameManager->Account->ExternalID.clear();
    LCon::Log("GooglePlayGamesSignOut called, current state is : False");
    if (!WidgetManager::Instance().Get<SettingWidget>()) return;
    DataManager::Instance().Local->Set(PlayerLocalData::Key::External_Login_UserCancel, true);
    JobHelper::Push(Action<>(&RefreshSettings));
}

bool IsLoginBasicExternalAccount() { return false; } // this hub does not know

void OnExternalCallback(QuillonCallback callback, const std::string& msg) {
    using enum QuillonCallback;
    switch (callback) {
    case onCheckExternalAccountStatus: return OnChecked(msg);
    case onRegisterExternalAccount: return OnRegistered(msg);
    case onSuccessExternalLogin: return OnLoggedIn(msg);
    case onFailedExternalLogin: return OnLoginFailed(msg);
    default: return;
    }
}
}
