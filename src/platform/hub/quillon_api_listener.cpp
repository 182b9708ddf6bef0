/*
 * Turns the hub's responses into game state. On first saves a text for debugging, then either
 * stores the result of a startup step in QuillonHubMain, fills the account, or sends the next
 * request. Responses that it doesn't know go on to HandlePageCallback, which ignores those it
 * doesn't know either. Failed checks for the version and for login pop-ups are handled like empty
 * answers, so they don't stop the game.
 */
#include "platform/hub/quillon_api_listener.h"
#include "app/game_main.h"
#include "app/startup/game_flow.h"
#include "core/game/game_manager.h"
#include "engine/app/secrets.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "jobs/session/login_contexts.h"
#include "platform/eventlog/event_log_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/publisher/zentro_adapter.h"
#include "platform/publisher/zentro_config.h"
#include "requests/session/login_requests.h"
#include "state/data_manager.h"
#include "state/session/account_info.h"
#include "state/session/player_local_data.h"
#include <set>

namespace {
using JsonUtil::GetNumber, JsonUtil::GetText, JsonUtil::IsTrue;
using nlohmann::json;

// Returns the text saved about a response for debugging.
std::string Diagnosis(QuillonCallback callback, const std::string& msg) {
    using enum QuillonCallback;
    // For these only the name is saved, and their message is left out.
    static const std::set nameAlone{onInitialize, onLocalUser, onFriends, onGetFriendsEx, onInitTimeline, onNewTimeline,
        onRefreshTimeline, onGetTimelineList, onReconnectRequired};
    // Here the message is left out too, but the line break after the name stays.
    static const std::set withoutMessage{onAndroidPushMessage, onIOSPushMessage, onGetFriendRequestList,
        onFailedToGetFriendRequestList, onRandomGameUserList, onGetRecommendCodeFromSMSMMS};
    static const std::set inOneLine{
        onSendTimelineMessage, onFailedToSendTimelineMessage, onInviteByIMessage, onFailedToInviteByIMessage};
    if (callback == onSystemPopup) return "onSystemPopup callback.";
    // Saved under a shorter name than the enumerator's, so look for onShowProfile in a log.
    if (callback == onShowProfilePage) return "onShowProfile\r\n" + msg;
    if (callback == onFailedToRandomGameUserList) return "onRandomGameUserList\r\n" + msg;
    if (nameAlone.contains(callback)) return Name(callback);
    if (withoutMessage.contains(callback)) return Name(callback) + "\r\n";
    // For the message {} this gives onLogin, a line break and {}, but "onInviteByIMessage :{}" on
    // one line.
    return Name(callback) + (inOneLine.contains(callback) ? " :" : "\r\n") + msg;
}

// Remembers the response for debugging, until the next one arrives. Skips a few kinds and also logs some others.
void SaveForDebugging(QuillonCallback callback, const std::string& msg) {
    using enum QuillonCallback;
    // After one of these, callbackMsg still holds the text of an earlier response.
    static const std::set unrecorded{onGetSmsAuthCode, onFailedToGetSmsAuthCode, onVerifySmsCode,
        onFailedToVerifySmsCode, onGetInvitationList, onGetInflowFriends, onQueryInvitedUserReward,
        onFailedToSendInvitationMessage};
    // A response that is missing here, such as onFailedToLogin, is saved but not logged by this
    // function.
    static const std::set logged{onInitialize, onFailedToInitialize, onLogin, onUnRegister, onAndroidPushMessage,
        onIOSPushMessage, onValidSession, onInvalidSession, onLogout, onFailedToLogout, onFailedToUnRegister,
        onLocalUser, onFailedToLocalUser, onSendMessage, onFailedToSendMessage, onFriends, onFailedToFriends,
        onInviteBySms, onFailedToInviteBySms, onShowProfilePage, onShowArticlePage, onShowArticleContentPage,
        onShowLoginGuidePage, onShowAccountSettingPage, onRequestGameFriend, onFailedToRequestGameFriend,
        onAcceptFriend, onFailedToAcceptFriend, onRefuseFriend};
    if (unrecorded.contains(callback)) return;
    // The filter runs before the text is stored, so the log below and the later error log in On
    // both use the filtered text.
    QuillonHubMain::callbackMsg() = WithoutSecrets(Diagnosis(callback, msg));
    if (logged.contains(callback)) LCon::Log(QuillonHubMain::callbackMsg());
}

// For handlers that need nothing but the result. OnLogin and FailWithReason read the message
// themselves, because they also need its statusCode.
json ResultOf(const std::string& msg) { return JsonUtil::Get(JsonUtil::Read(msg), "result"); }

// Returns 0 if the value isn't a number, so that the login continues, and reports it to the event log.
int64_t NumberOf(const json& object, const char* key) {
    std::string text = GetText(object, key);
    int64_t number = 0;
    // A missing key gives 0 without a report. A level of "abc" is reported as "level=abc".
    if (object.contains(key) && !Parse(text, number))
        EventLogManager::Instance().OnDotNetException(
            std::invalid_argument("no number"), "OnLogin", std::string(key) + "=" + text);
    return number;
}

// The stored flag is overwritten at each login, also with false, so it follows the latest
// response.
void ApplyLogOptions(const json& result) {
    DataManager::Instance().Local->Set(PlayerLocalData::Key::Setting_PersistentLoggingPerUser, IsTrue(result, "debug"));
    GameMain::UpdatePersistentLogging();
    if (IsTrue(result, "debug_upload")) GameFlow::ArchiveAndUploadLog();
}

// The account's ID, level and nickname are filled in before the step becomes SUCCESS, so code that
// waits for the login finds them set. The access token follows only after that.
void OnLogin(const std::string& msg) {
    auto message = JsonUtil::Read(msg), result = JsonUtil::Get(message, "result");
    int statusCode = int(NumberOf(message, "statusCode"));
    NumberOf(result, "shard_id"); // not used, because the user ID contains it; read only to report a malformed value
    AccountInfo& account = *GameManager->Account;
    account.Level = int32_t(NumberOf(result, "level"));
    int64_t userID = NumberOf(result, "user_id");
    // The second field steps in when user_id is missing, malformed or 0. With no user_id and a
    // user_id2 of 42, the ID becomes 42.
    account.SetUserID(userID ? userID : GetNumber(result, "user_id2"));
    account.Nickname = GetText(result, "nick_name");
    QuillonHubMain::SetLoginCallbackResult(QuillonAPIResult::SUCCESS, statusCode, "");
    QuillonHubMain::SetAccessToken(GetText(result, "access_token"));
    QuillonHubMain::UpdatePushToken();
    ApplyLogOptions(result);
    // The current camera type is passed as the fallback for a player without a saved setting.
    ZentroConfig->CameraType =
        DataManager::Instance().Local->Get(PlayerLocalData::Key::Setting_CameraRotate, ZentroConfig->CameraType);
    ZentroAdapter::UpdateUserInfo();
    LCon::Log(" <= Quillon Login");
}

// The setter is a parameter because initialization and login fail with the same kind of message.
// {"statusCode":3,"result":"busy"} stores FAILED, 3 and "busy".
void FailWithReason(void (*setResult)(QuillonAPIResult, int, std::string), const std::string& msg) {
    auto message = JsonUtil::Read(msg), reason = JsonUtil::Get(message, "result");
    setResult(QuillonAPIResult::FAILED, int(GetNumber(message, "statusCode")),
        reason.is_string() ? reason.get<std::string>() : "");
}

// All three codes are stored before the step succeeds, so that code waiting for it can read them.
void OnCountries(const json& countries) {
    GameManager->Account->SetMccCountryCode(GetText(countries, "mcc_country"));
    GameManager->Account->SetIpCountryCode(GetText(countries, "ip_country"));
    GameManager->Account->SetDeviceCountryCode(GetText(countries, "device_country"));
    QuillonHubMain::SetGetCountryListCallbackResult(QuillonAPIResult::SUCCESS, 0, "");
}

// Both update types store FAILED with a text and a link, and the status code tells them apart:
// type 8 gives 0, type 9 gives -1. Any other type, or none at all, is a success.
void OnVersion(const json& popup) {
    constexpr int mustUpdate = 8, mayUpdate = 9, theGameGoesOn = -1;
    int64_t type = GetNumber(popup, "system_popup_type_id");
    if (type != mustUpdate && type != mayUpdate)
        return QuillonHubMain::SetCheckVersionCallbackResult(QuillonAPIResult::SUCCESS, 0, "", "");
    QuillonHubMain::SetCheckVersionCallbackResult(QuillonAPIResult::FAILED, type == mayUpdate ? theGameGoesOn : 0,
        GetText(popup, "system_popup_content"), GetText(popup, "popup_url"));
}

// FAILED means here that there is a pop-up to show, not that the request failed. Only the first
// pop-up that isn't empty is stored, and the rest are ignored. A null list has no elements, so it
// ends in SUCCESS.
void OnLoginPopups(const json& popups) {
    constexpr int withLink = 6;
    for (const json& popup : popups)
        if (!popup.empty())
            return QuillonHubMain::SetCheckLoginPopupCallbackResult(QuillonAPIResult::FAILED, 0,
                GetText(popup, "system_popup_content"),
                GetNumber(popup, "system_popup_type_id") == withLink ? GetText(popup, "popup_url") : "");
    QuillonHubMain::SetCheckLoginPopupCallbackResult(QuillonAPIResult::SUCCESS, 0, "", "");
}

// The field holds a waiting time in milliseconds. At 0 the account is deleted without a question.
// Otherwise the player is asked first, and the answer goes to onDiaolgResult.
void OnRejoinTime(const json& result) {
    constexpr int64_t millisecondsPerHour = 3'600'000;
    int64_t wait = result.at("timestamp"); // throws if it is missing, so that the account isn't deleted
    if (wait == 0) return QuillonHubPlugin::UnRegister();
    // The division drops the remainder: 5,400,000 ms is shown as 1 hour, and anything below an
    // hour as 0.
    QuillonHubPlugin::ShowYesNoDialog("alert",
        Format(
            "do you want to continue? if you select 'yes', you will signin after {0}hours", wait / millisecondsPerHour),
        &QuillonAPIListener::onDiaolgResult);
}

// Handles the callbacks for the hub's own pages.
void HandlePageCallback(QuillonCallback callback, const std::string& msg) {
    using enum QuillonCallback;
    using namespace QuillonHubPlugin;
    switch (callback) {
    case onGetRejoinTimestamp: return OnRejoinTime(ResultOf(msg));
    // The outcome of this new login comes back through On, as onLogin or onFailedToLogin.
    case onReconnectRequired: ShowToast("reconnect requered", false); return Login();
    case onInitTimeline: OpenRefreshTimeline(); return GetTimelineList();
    case onRefreshTimeline: return GetTimelineList();
    case onNewTimeline: return ShowDialog("onNewTimeline", "new timeline message exist");
    case onGetRecommendCodeFromSMSMMS: return ShowDialog("GetRecommendCodeFromSMSMMS", msg);
    case onAndroidPushMessage:
    case onIOSPushMessage:
    case onGetFriendRequestList:
    case onRandomGameUserList:
    // These five show the raw message under the callback's own name.
    case onQueryRegistedPhoneInfo: return ShowDialog(Name(callback), msg);
    // Ignored, although On has already passed the response to SaveForDebugging.
    default: return;
    }
}
}

void QuillonAPIListener::On(QuillonCallback callback, const std::string& msg) {
    using enum QuillonCallback;
    using enum QuillonAPIResult;
    using namespace QuillonHubMain;
    // Must come first: the text is then there even if a handler throws, and the case for
    // onFailedToStoreLinkUrl reads it.
    SaveForDebugging(callback, msg);
    switch (callback) {
    case onInitialize: SetInitCallbackResult(SUCCESS, 0, ""); return LCon::Log(" <= Quillon Initialize");
    case onFailedToInitialize:
        FailWithReason(SetInitCallbackResult, msg);
        return LCon::Log(" <= Quillon Initialize Failed");
    case onLogin: return OnLogin(msg);
    case onFailedToLogin: return FailWithReason(SetLoginCallbackResult, msg);
    case onGetCountryList: return OnCountries(ResultOf(msg));
    // The message is passed on as it came, without being parsed. The same goes for
    // onFailedSetShardId.
    case onFailedGetCountryList: return SetGetCountryListCallbackResult(FAILED, 0, msg);
    case onCheckClientVersion: return OnVersion(ResultOf(msg));
    case onFailedToCheckClientVersion: return OnVersion({}); // if the check fails, every client may play
    case onCheckLoginPopup: return OnLoginPopups(ResultOf(msg));
    case onFailedToCheckLoginPopup: return OnLoginPopups({});
    case onSetShardId: return SetShardIdCallbackResult(SUCCESS, 0, "");
    case onFailedSetShardId: return SetShardIdCallbackResult(FAILED, 0, msg);
    // The hub's confirmation starts a request of its own. A failed deletion has no case here, so
    // it is only recorded.
    case onUnRegister: return NetworkHelper::SendAvatarUnregister(New<AuthCtxUnregister>());
    case onStoreLinkUrl: return SetStoreLinkUrl(GetText(ResultOf(msg), "down_url"));
    // Storing an empty link replaces one from an earlier response.
    case onFailedToStoreLinkUrl: DCon::LogError(callbackMsg()); return SetStoreLinkUrl("");
    case onCheckExternalAccountStatus: return OnExternalAccountStatus(msg);
    case onRegisterExternalAccount: return OnExternalAccountRegistered(msg);
    case onSuccessExternalLogin: return OnExternalLogin(msg);
    case onFailedExternalLogin: return OnExternalLoginFailed(msg);
    default: return HandlePageCallback(callback, msg);
    }
}

// On a no, nothing is sent and the account stays.
void QuillonAPIListener::onDiaolgResult(bool isPositive) {
    if (isPositive) QuillonHubPlugin::UnRegister();
}
