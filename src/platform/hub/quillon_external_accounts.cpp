// Accounts of other services that are linked to the player's account: the requests to the hub, and what happens after
// its responses.
#include "core/config/game_config.h"
#include "core/config/system_result.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/string_util.h"
#include "features/account/account_select_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "features/settings/setting_widget.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "jobs/session/scene_helper.h"
#include "platform/hub/quillon_api_listener.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/publisher/facebook_helper.h"
#include "state/data_manager.h"
#include "state/session/player_local_data.h"
#include "ui/framework/widget_manager.h"

namespace {
using JsonUtil::GetNumber, JsonUtil::GetText;
using Step = QuillonAPIStep;
using Outcome = QuillonAPIResult;

// Packs code, status and text into the result object that is stored with the step.
void SetOutcome(Step step, Outcome outcome, SystemResultCode code, int statusCode, std::string message) {
    QuillonHubMain::SetResult(step, outcome, New<SystemResultOnQuillonHub>(code, statusCode, std::move(message)));
}

// Only one link can be pending at a time, either the external one or the Facebook one. So this clears the result of the
// other one.
void BeginLink(Step step, const std::string& call) {
    LCon::Log("QuillonHub." + call);
    Step other = step == Step::ExternalAccount ? Step::FacebookAccount : Step::ExternalAccount;
    QuillonHubMain::SetResult(other, Outcome::NONE, nullptr);
    // This mark is how PendingLinkStep later recognizes the response, so it must be set before the
    // request goes out.
    QuillonHubMain::SetResult(step, Outcome::WAITING, nullptr);
}

// The handlers read no account type from the response, so the waiting step tells which service it
// belongs to. Facebook is looked up first.
Step PendingLinkStep() { // the link that waits for a response; NONE: the response came too late
    for (Step step : {Step::FacebookAccount, Step::ExternalAccount})
        if (QuillonHubMain::IsStepInProgress(step)) return step;
    DCon::LogError("An unexpected response about a linked account");
    return Step::NONE;
}

void RefreshSettings() {
    WidgetManager::Instance().TryWith<SettingWidget>([](auto widget) { widget->UpdateExternalAccountButton(); });
}

// Signing out of Google also empties ExternalID, whereas this code leaves it alone for Facebook.
void SignOut(Step step) {
    if (step == Step::FacebookAccount)
        FacebookHelper::FBLogout();
    else
        QuillonHubMain::GooglePlayGamesSignOut();
}

// Both calls go through BeginLink and set the step to WAITING again. So a check that ends in Link
// isn't finished yet: its result comes with OnExternalAccountRegistered. The IDs are read at this
// moment, so the player must still be signed in to the service.
void Link(Step step, bool isUnregister) {
    if (step == Step::ExternalAccount)
        QuillonHubMain::RegisterExternalAccount(GameManager->Account->ExternalID, isUnregister);
    else
        QuillonHubMain::RegisterFacebookAccount(std::to_string(FacebookHelper::GetUserId()), isUnregister);
}

// The sign-out happens in every scene, but only a town shows the consequences. There, 5411 gives
// the player a message, and other codes are just logged.
void OnLinkRefused(Step step, int statusCode) {
    constexpr int linkedAlready = 5411;
    SignOut(step);
    if (!GameManager->IsTownScene()) return;
    if (step == Step::ExternalAccount) RefreshSettings();
    if (statusCode == linkedAlready)
        WidgetManager::Instance().SysMessagePopup(MessageType::Info, StringUtil::GetAppUIString("HUB_ERROR_5411"));
    else
        DCon::LogWarning("SetRegistExternalCallbackResult error : {0}", statusCode);
}

// Fills a temporary account with the owner's data for display. The game's own account isn't
// touched.
void AskWhichAccount(Step step, const nlohmann::json& owner) {
    auto other = New<AccountInfo>();
    other->SetUserID(GetNumber(owner, "user_id"));
    other->Nickname = GetText(owner, "nick_name");
    other->Level = int32_t(GetNumber(owner, "level"));
    other->LastAccessTime = GetNumber(owner, "access_time");
    // Keeping the local account is a valid end of the check, hence SUCCESS. The sign-out follows
    // because the service's account belongs to the other player.
    auto keepThisOne = [step] {
        QuillonHubMain::SetCheckExternalCallbackResult(Outcome::SUCCESS, hubSuccess, "");
        SignOut(step);
    };
    // The level is read when the player chooses, not when the dialog opens.
    auto takeTheOther = [step] { Link(step, /*isUnregister=*/GameManager->Account->Level == 0); };
    // The lambdas capture by value, because they run after this function has returned. Until the
    // player chooses, the step keeps waiting.
    WidgetManager::Instance().Show<AccountSelectWidget>(
        [=](auto widget) { widget->SetAccountData(other, step == Step::ExternalAccount, keepThisOne, takeTheOther); });
}

// In the avatar scene, tells the player that the linked account has no earlier game to continue.
void AlertNoEarlierGame() {
    if (GameManager->CurrentScene == SceneType::Avatar)
        WidgetManager::Instance().SysMessagePopup(
            MessageType::Info, StringUtil::GetAppUIString("AvatarMaker_Alert_NoPlayedAvatar"));
}
}

namespace QuillonHubMain {
using enum ExternalTypeSTring;

void LoginBasicExternalAccount() {
    LCon::Log("QuillonHub.LoginBasicExternalAccount");
    SetResult(Step::ExternalAccount, Outcome::WAITING, nullptr);
    // Set before the request, so that a response is accepted however soon it comes.
    // OnExternalLogin and OnExternalLoginFailed drop responses without this flag.
    waitingLoginAck() = true;
    QuillonHubPlugin::LoginBasicExternalAccount(GameConfig::NetworkSettings::QuillonHubLoginTimeOutInSec);
}

// Needs ExternalID, which OnExternalLogin stores just before it calls this.
void CheckExternalBaseAccount() {
    BeginLink(Step::ExternalAccount, "CheckExternalBaseAccount");
    QuillonHubPlugin::CheckExternalAccountStatus(GameManager->Account->ExternalID, Name(google));
}

// The ID is a parameter because the Facebook ID isn't kept in ExternalID.
void CheckExternalFacebookAccount(const std::string& id) {
    BeginLink(Step::FacebookAccount, "CheckExternalFacebookAccount " + id);
    QuillonHubPlugin::CheckExternalAccountStatus(id, Name(facebook));
}

void RegisterExternalAccount(const std::string& id, bool isUnregister) {
    BeginLink(Step::ExternalAccount, "RegisterExternalAccount ");
    QuillonHubPlugin::RegisterExternalAccount(id, Name(google), isUnregister);
}

void RegisterFacebookAccount(const std::string& id, bool isUnregister) {
    BeginLink(Step::FacebookAccount, "RegisterFacebookAccount ");
    QuillonHubPlugin::RegisterExternalAccount(id, Name(facebook), isUnregister);
}

void GooglePlayGamesSignOut() {
    QuillonHubPlugin::GooglePlayGameSignOut();
    GameManager->Account->ExternalID.clear();
    LCon::Log("GooglePlayGamesSignOut called, current state is : {0}", IsLoginBasicExternalAccount());
    // With the settings open, the sign-out is remembered as the player's wish. Otherwise the
    // stored flag stays as it was.
    if (!WidgetManager::Instance().Get<SettingWidget>()) return;
    DataManager::Instance().Local->Set(PlayerLocalData::Key::External_Login_UserCancel, true);
    // Queued as a job instead of being called directly here.
    JobHelper::Push(Action<>(&RefreshSettings));
}

bool IsLoginBasicExternalAccount() { return QuillonHubPlugin::IsLoginBasicExternalAccount(); }

// Stores the ID whatever the result is, so passing an empty one clears it.
void SetExternalLoginCallbackResult(Outcome apiResult, std::string externalId, int statusCode, std::string message) {
    GameManager->Account->ExternalID = std::move(externalId);
    auto code = apiResult == Outcome::FAILED ? SystemResultCode::QuillonHub_LoginFailed : SystemResultCode::Success;
    SetOutcome(Step::ExternalAccount, apiResult, code, statusCode, message);
}

void SetCheckExternalCallbackResult(Outcome apiResult, int statusCode, std::string message) {
    bool failed = apiResult == Outcome::FAILED;
    // After a failed check the ID is dropped, before the step gets its result.
    if (failed) GameManager->Account->ExternalID.clear();
    SetOutcome(PendingLinkStep(), apiResult,
        failed ? SystemResultCode::QuillonHub_External_Failed : SystemResultCode::Success, statusCode, message);
}

// Ends the link in one of three ways: it worked, it was refused, or the account is another
// player's. The last one arrives as SUCCESS with the owner's ID.
void SetRegistExternalCallbackResult(
    Outcome apiResult, std::string externalUserId, int statusCode, std::string message) {
    // Must be read before SetOutcome, which ends the waiting by which the step is found. A late
    // response changes nothing.
    Step step = PendingLinkStep();
    if (step == Step::NONE) return;
    int64_t owner = 0;
    // An empty ID can't be parsed, so a plain success never counts as another's. If the local ID
    // is 12, an owner of "77" leads to the logout and "12" doesn't.
    bool isAnothers = // the account belongs to another player, so the local player is logged out
        apiResult == Outcome::SUCCESS && Parse(externalUserId, owner) && owner != GameManager->Account->UserID();
    auto code = isAnothers ? SystemResultCode::QuillonHub_RegisterExternalAccountAndRestart : SystemResultCode::Success;
    // The result is stored before the logout and the change to the menu, so that the restart code
    // is already there.
    SetOutcome(step, apiResult, code, statusCode, message);
    if (apiResult != Outcome::SUCCESS) OnLinkRefused(step, statusCode);
    if (!isAnothers) return;
    GameManager->Logout();
    SceneHelper::BackToFrontendMenu();
}
}

// The response says who owns the account. If it belongs to another player, the local player chooses between the two. If
// nobody owns it, it is linked. A Facebook account can only be linked in a town. Elsewhere, the player is logged out of
// Facebook.
void QuillonAPIListener::OnExternalAccountStatus(const std::string& msg) {
    auto response = JsonUtil::Read(msg), owner = JsonUtil::Get(response, "result");
    int statusCode = int(GetNumber(response, "statusCode"));
    // Stops the waiting display first, because all the paths below end or leave this function.
    WidgetManager::Instance().TryWith<SettingWidget>([](auto widget) { widget->WaitPanelStop(); });
    if (statusCode != hubSuccess)
        return QuillonHubMain::SetCheckExternalCallbackResult(Outcome::FAILED, statusCode, "");
    Step step = PendingLinkStep();
    std::string status = GetText(owner, "status");
    bool isFree = status == "none", isOfAPlayer = status == "guest";
    // A late response or a status other than these two is ignored.
    if (step == Step::NONE || !(isFree || isOfAPlayer)) return;
    // A "guest" account with the local player's own ID is linked already, so it goes on to the
    // success below.
    if (isOfAPlayer && GetNumber(owner, "user_id") != GameManager->Account->UserID())
        return AskWhichAccount(step, owner);
    AlertNoEarlierGame();
    if (isFree && (step == Step::ExternalAccount || GameManager->IsTownScene()))
        return Link(step, /*isUnregister=*/false);
    if (isFree) FacebookHelper::FBLogout();
    // Reached in two cases: the account is already the player's own, or it is a free Facebook
    // account outside a town. After Link, the step must stay open instead.
    QuillonHubMain::SetCheckExternalCallbackResult(Outcome::SUCCESS, statusCode, "");
}

// Code 5410 is passed on as a success, with the owner's ID from the result, and
// SetRegistExternalCallbackResult compares that ID with the local one. Other codes, including
// 5411, end in OnLinkRefused if a link is still pending.
void QuillonAPIListener::OnExternalAccountRegistered(const std::string& msg) {
    constexpr int ofAPlayer = 5410;
    using QuillonHubMain::SetRegistExternalCallbackResult;
    auto response = JsonUtil::Read(msg);
    switch (int status = int(GetNumber(response, "statusCode"))) {
    case hubSuccess: return SetRegistExternalCallbackResult(Outcome::SUCCESS, "", 0, "");
    case ofAPlayer: return SetRegistExternalCallbackResult(Outcome::SUCCESS, GetText(response, "result"), status, "");
    default: return SetRegistExternalCallbackResult(Outcome::FAILED, "", status, "");
    }
}

void QuillonAPIListener::OnExternalLogin(const std::string& externalId) {
    // Reads and clears the flag in one step, so a second response to the same login is dropped.
    if (!std::exchange(QuillonHubMain::waitingLoginAck(), false)) return;
    GameManager->Account->ExternalID = externalId;
    // A login that worked cancels an earlier refusal by the player.
    DataManager::Instance().Local->Set(PlayerLocalData::Key::External_Login_UserCancel, false);
    // Without an ID there is nothing to check, and if the step no longer waits, the login just
    // ends here. Otherwise the step goes on waiting while the hub looks up the account's owner.
    if (externalId.empty() || !QuillonHubMain::IsStepInProgress(Step::ExternalAccount))
        QuillonHubMain::SetExternalLoginCallbackResult(Outcome::SUCCESS, externalId, 0, "");
    else
        QuillonHubMain::CheckExternalBaseAccount();
    if (!GameManager->IsTownScene()) return;
    MainHUDWidget::SetDirtyView();
    RefreshSettings();
}

// Shares the flag with OnExternalLogin, so one request gets either a success or a failure handled,
// not both. Statuses other than 4 and 113 leave the saved refusal as it was. The empty ID passed
// at the end clears ExternalID.
void QuillonAPIListener::OnExternalLoginFailed(const std::string& msg) {
    if (!std::exchange(QuillonHubMain::waitingLoginAck(), false)) return;
    int64_t status = GetNumber(JsonUtil::Read(msg), "statusCode");
    if (status == 4 || status == 113) // the player cancelled
        DataManager::Instance().Local->Set(PlayerLocalData::Key::External_Login_UserCancel, true);
    // The game continues without this login.
    QuillonHubMain::SetExternalLoginCallbackResult(Outcome::SUCCESS, "", 0, "");
}
