#include "platform/hub/quillon_api_listener.h"
#include "core/game/game_main.h"
#include "core/game/game_manager.h"
#include "core/startup/game_flow.h"
#include "engine/object/parse.h"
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
#include <nlohmann/json.hpp>

using nlohmann::json;

namespace {
void Succeed(QuillonAPIStep step, int statusCode = 0) {
    QuillonHubMain::SetResult(
        step, QuillonAPIResult::SUCCESS, New<SystemResultOnQuillonHub>(SystemResultCode::Success, statusCode, ""));
}

void Fail(QuillonAPIStep step, SystemResultCode code, int statusCode, std::string message, std::string url = "") {
    QuillonHubMain::SetResult(step, QuillonAPIResult::FAILED,
        New<SystemResultOnQuillonHub>(code, statusCode, std::move(message), std::move(url)));
}

std::string TextOf(const json& object, const char* key) { // empty when there is none
    auto value = object.is_object() ? object.find(key) : object.end();
    return value != object.end() && value->is_string() ? value->get<std::string>() : "";
}

bool IsSet(const json& object, const char* key) {
    auto value = object.find(key);
    return value != object.end() && *value == true;
}

// A number, or one in a text. The game's analysts hear of anything else, and the login goes on with 0.
int64_t NumberOf(const json& object, const char* key) {
    auto value = object.find(key);
    if (value == object.end()) return 0;
    std::string text = value->is_string() ? value->get<std::string>() : value->dump();
    int64_t number = 0;
    if (!Parse(text, number))
        EventLogManager::Instance().OnDotNetException(
            std::invalid_argument("no number"), "OnLogin", std::string(key) + "=" + text);
    return number;
}

void OnLogin(const std::string& msg) {
    auto message = json::parse(msg);
    const json& result = message.at("result");
    int statusCode = int(NumberOf(message, "statusCode"));
    int64_t userID = NumberOf(result, "user_id");
    if (!userID && result.contains("user_id2")) userID = NumberOf(result, "user_id2");
    AccountInfo& account = *GameManager->Account;
    account.SetUserID(userID);
    account.Nickname = TextOf(result, "nick_name");
    account.Level = int32_t(NumberOf(result, "level"));
    Succeed(QuillonAPIStep::Login, statusCode);
    QuillonHubMain::SetAccessToken(TextOf(result, "access_token"));
    QuillonHubMain::UpdatePushToken();

    using enum PlayerLocalData::Key;
    auto local = DataManager::Instance().Local;
    local->Set(Setting_PersistentLoggingPerUser, IsSet(result, "debug"));
    GameMain::UpdatePersistentLogging();
    if (IsSet(result, "debug_upload")) GameFlow::ArchiveAndUploadLog();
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
    auto message = json::parse(msg, nullptr, false);
    int statusCode = message.is_object() ? message.value("statusCode", 0) : 0;
    auto code = step == QuillonAPIStep::Login ? LoginFailure(statusCode) : SystemResultCode::QuillonHub_InitFailed;
    Fail(step, code, statusCode, TextOf(message, "result"));
}

void OnCountries(const std::string& msg) {
    auto countries = json::parse(msg).at("result");
    GameManager->Account->SetMccCountryCode(TextOf(countries, "mcc_country"));
    GameManager->Account->SetIpCountryCode(TextOf(countries, "ip_country"));
    GameManager->Account->SetDeviceCountryCode(TextOf(countries, "device_country"));
    Succeed(QuillonAPIStep::GetCountry);
}

void OnVersion(const std::string& msg) {
    constexpr int mustUpdate = 8, mayUpdate = 9, theGameGoesOn = -1;
    auto popup = json::parse(msg).at("result");
    int type = popup.value("system_popup_type_id", 0);
    if (type != mustUpdate && type != mayUpdate) return Succeed(QuillonAPIStep::Version);
    Fail(QuillonAPIStep::Version, SystemResultCode::QuillonHub_ClientVersionMessage,
        type == mayUpdate ? theGameGoesOn : 0, TextOf(popup, "system_popup_content"), TextOf(popup, "popup_url"));
}

void OnLoginPopups(const std::string& msg) {
    constexpr int withLink = 6;
    auto popups = json::parse(msg).at("result");
    for (const json& popup : popups)
        if (!popup.empty())
            return Fail(QuillonAPIStep::LoginPopup, SystemResultCode::QuillonHub_LoginPopupMessage, 0,
                TextOf(popup, "system_popup_content"),
                popup.value("system_popup_type_id", 0) == withLink ? TextOf(popup, "popup_url") : "");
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
    case onStoreLinkUrl: return QuillonHubMain::SetStoreLinkUrl(json::parse(msg).at("result").at("down_url"));
    case onFailedToStoreLinkUrl: return DCon::LogError(msg);
    case onCheckExternalAccountStatus:
    case onRegisterExternalAccount:
    case onSuccessExternalLogin:
    case onFailedExternalLogin: return QuillonHubMain::OnExternalCallback(callback, msg);
    default: return; // the line in the log is enough
    }
}
