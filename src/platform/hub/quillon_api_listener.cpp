#include "platform/hub/quillon_api_listener.h"
#include "core/game/game_main.h"
#include "core/game/game_manager.h"
#include "core/startup/game_flow.h"
#include "foundation/json_util.h"
#include "net/login_contexts.h"
#include "platform/console/log_channels.h"
#include "platform/eventlog/event_log_manager.h"
#include "platform/hub/quillon_hub_main.h"
#include "platform/publisher/zentro_adapter.h"
#include "platform/publisher/zentro_config.h"
#include "requests/login_requests.h"
#include "state/account_info.h"
#include "state/data_manager.h"
#include "state/player_local_data.h"
#include "state/system_result.h"

using nlohmann::json;

namespace {
using JsonUtil::GetNumber, JsonUtil::GetText, JsonUtil::IsTrue;

void Succeed(QuillonAPIStep step, int statusCode = 0) {
    QuillonHubMain::SetResult(
        step, QuillonAPIResult::SUCCESS, New<SystemResultOnQuillonHub>(SystemResultCode::Success, statusCode, ""));
}

void Fail(QuillonAPIStep step, SystemResultCode code, int statusCode, std::string message, std::string url = "") {
    QuillonHubMain::SetResult(step, QuillonAPIResult::FAILED,
        New<SystemResultOnQuillonHub>(code, statusCode, std::move(message), std::move(url)));
}

// The game's analysts hear of what should be a number and is none. The login goes on with 0.
int64_t NumberOf(const json& object, const char* key) {
    std::string text = GetText(object, key);
    int64_t number = 0;
    if (!text.empty() && !Parse(text, number))
        EventLogManager::Instance().OnDotNetException(
            std::invalid_argument("no number"), "OnLogin", std::string(key) + "=" + text);
    return number;
}

void OnLogin(const std::string& msg) {
    auto message = JsonUtil::Read(msg), result = JsonUtil::Get(message, "result");
    int statusCode = int(NumberOf(message, "statusCode"));
    int64_t userID = NumberOf(result, "user_id");
    if (!userID) userID = NumberOf(result, "user_id2");
    AccountInfo& account = *GameManager->Account;
    account.SetUserID(userID);
    account.Nickname = GetText(result, "nick_name");
    account.Level = int32_t(NumberOf(result, "level"));
    Succeed(QuillonAPIStep::Login, statusCode);
    QuillonHubMain::SetAccessToken(GetText(result, "access_token"));
    QuillonHubMain::UpdatePushToken();

    using enum PlayerLocalData::Key;
    auto local = DataManager::Instance().Local;
    local->Set(Setting_PersistentLoggingPerUser, IsTrue(result, "debug"));
    GameMain::UpdatePersistentLogging();
    if (IsTrue(result, "debug_upload")) GameFlow::ArchiveAndUploadLog();
    ZentroConfig->CameraType = local->Get(Setting_CameraRotate, ZentroConfig->CameraType);
    ZentroAdapter::UpdateUserInfo();
    LCon::Log(" <= Quillon Login");
}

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

void OnFailure(QuillonAPIStep step, const std::string& msg) { // of the hub's start or of the login
    auto message = JsonUtil::Read(msg);
    int statusCode = int(GetNumber(message, "statusCode"));
    auto code = step == QuillonAPIStep::Login ? LoginFailure(statusCode) : SystemResultCode::QuillonHub_InitFailed;
    Fail(step, code, statusCode, GetText(message, "result"));
}

void OnCountries(const std::string& msg) {
    auto countries = JsonUtil::Get(JsonUtil::Read(msg), "result");
    GameManager->Account->SetMccCountryCode(GetText(countries, "mcc_country"));
    GameManager->Account->SetIpCountryCode(GetText(countries, "ip_country"));
    GameManager->Account->SetDeviceCountryCode(GetText(countries, "device_country"));
    Succeed(QuillonAPIStep::GetCountry);
}

void OnVersion(const std::string& msg) {
    constexpr int mustUpdate = 8, mayUpdate = 9, theGameGoesOn = -1;
    auto popup = JsonUtil::Get(JsonUtil::Read(msg), "result");
    int64_t type = GetNumber(popup, "system_popup_type_id");
    if (type != mustUpdate && type != mayUpdate) return Succeed(QuillonAPIStep::Version);
    Fail(QuillonAPIStep::Version, SystemResultCode::QuillonHub_ClientVersionMessage,
        type == mayUpdate ? theGameGoesOn : 0, GetText(popup, "system_popup_content"), GetText(popup, "popup_url"));
}

void OnLoginPopups(const std::string& msg) {
    constexpr int withLink = 6;
    auto popups = JsonUtil::Get(JsonUtil::Read(msg), "result");
    for (const json& popup : popups)
        if (!popup.empty())
            return Fail(QuillonAPIStep::LoginPopup, SystemResultCode::QuillonHub_LoginPopupMessage, 0,
                GetText(popup, "system_popup_content"),
                GetNumber(popup, "system_popup_type_id") == withLink ? GetText(popup, "popup_url") : "");
    Succeed(QuillonAPIStep::LoginPopup);
}
}

void QuillonAPIListener::On(QuillonCallback callback, const std::string& msg) {
    LCon::Log(Name(callback) + "\r\n" + msg);
    using enum QuillonCallback;
    switch (callback) {
    case onInitialize: return Succeed(QuillonAPIStep::Init);
    case onFailedToInitialize: return OnFailure(QuillonAPIStep::Init, msg);
    case onLogin: return OnLogin(msg);
    case onFailedToLogin: return OnFailure(QuillonAPIStep::Login, msg);
    case onGetCountryList: return OnCountries(msg);
    case onCheckClientVersion: return OnVersion(msg);
    case onFailedToCheckClientVersion: return Succeed(QuillonAPIStep::Version); // an old client may play
    case onCheckLoginPopup: return OnLoginPopups(msg);
    case onFailedToCheckLoginPopup: return Succeed(QuillonAPIStep::LoginPopup);
    case onSetShardId: return Succeed(QuillonAPIStep::SetShardId);
    case onFailedSetShardId:
        return Fail(QuillonAPIStep::SetShardId, SystemResultCode::QuillonHub_SetShardInfoFailed, 0, msg);
    case onUnRegister: return NetworkHelper::SendAvatarUnregister(New<AuthCtxUnregister>());
    case onStoreLinkUrl:
        return QuillonHubMain::SetStoreLinkUrl(GetText(JsonUtil::Get(JsonUtil::Read(msg), "result"), "down_url"));
    case onFailedToStoreLinkUrl: return DCon::LogError(msg);
    case onCheckExternalAccountStatus:
    case onRegisterExternalAccount:
    case onSuccessExternalLogin:
    case onFailedExternalLogin: return QuillonHubMain::OnExternalCallback(callback, msg);
    default: return; // the line in the log is enough
    }
}
