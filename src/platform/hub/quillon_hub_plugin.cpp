#include "platform/hub/quillon_hub_plugin.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/locale.h"
#include "engine/render/screen.h"
#include "engine/web/web_request.h"
#include "foundation/file_util.h"
#include "foundation/json_util.h"
#include "foundation/string_util.h"
#include "foundation/time_util.h"
#include "platform/console/log_channels.h"
#include "platform/hub/quillon_api_callback_mgr.h"
#include "platform/hub/quillon_user_log.h"
#include "platform/native/device_info_util.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/account_info.h"
#include "state/game_config.h"

using nlohmann::ordered_json;

namespace {
constexpr int requestFailed = 600, answerUnreadable = 9999;
constexpr char clientLibrary[] = "3.3.1.8661"; // what the hub expects to speak to

struct HubState final : Obj {
    std::string url, accessToken;
    bool access = false; // the login has shown that there is no pop-up for this player
};
PerGame<HubState> hubServers;

struct HubRequest {
    const char* label;
    const char* path;
    ordered_json body;
    QuillonCallback done, failed;
    Fn<ordered_json(const ordered_json&)> read =
        {}; // makes the game's message of the hub's answer; throws when something is missing
};

std::string Failure(int statusCode, const std::string& reason) {
    return JsonUtil::Write(ordered_json{{"statusCode", statusCode}, {"result", reason}});
}

// The hub's "error" is the number of its status, success too. The game calls it so.
ordered_json ReadAnswer(const std::string& text) {
    ordered_json answer = ordered_json::parse(text), message = ordered_json::object();
    if (!answer.is_object()) throw std::runtime_error("no object");
    for (auto& [key, value] : answer.items()) message[key == "error" ? "statusCode" : key] = value;
    return message;
}

void OnAnswer(const HubRequest& request, const WebRequest& web) {
    std::string label = request.label, message;
    QuillonCallback callback = request.failed;
    if (web.Failed()) {
        message = Failure(requestFailed, "HttpError : " + web.error);
        LCon::LogError(label + " error : " + message);
    } else
        try {
            ordered_json answer = ReadAnswer(web.answer);
            LCon::Log(label + " result : " + JsonUtil::Write(answer));
            bool success = JsonUtil::GetNumber(answer, "statusCode") == hubSuccess;
            message = JsonUtil::Write(success && request.read ? request.read(answer) : answer);
            if (success) callback = request.done;
        } catch (const std::exception& e) {
            message = Failure(answerUnreadable, std::string("Exception : ") + e.what());
            LCon::LogError(label + " error : " + message);
        }
    QuillonAPICallbackMgr::Receive(callback, message);
}

void Post(HubRequest request) {
    std::string url = hubServers->url + "/account/idp/v1" + request.path, body = JsonUtil::Write(request.body);
    if (request.body.contains("push_id")) request.body["push_id"] = "***";
    LCon::Log(std::string(request.label) + " : " + url + "\n" + JsonUtil::Write(request.body));
    WebRequest::Post(url, body, "application/json")->Send([request](auto web) { OnAnswer(request, *web); });
}

// ---- what the hub wants to know

std::string SessionKey() { // good for a minute
    return FileUtil::GetMD5FromString(
        GameConfig::Build->QuillonHubPassPhrase + std::to_string(TimeUtil::GetDateTime() / 60'000));
}

ordered_json PopupQuestion() {
    return {{"client_id", GameConfig::Build->QuillonHubClientID},
        {"secret_key", GameConfig::Build->QuillonHubSecretKey}, {"app_version", GameConfig::GetAppStoreVersionString()},
        {"market", Name(GameConfig::Build->MarketType)}, {"language", ZentroAdapter::GetLanguage()}};
}

ordered_json GameInfo(const char* package, const std::string& market) {
    return {{"client_id", GameConfig::Build->QuillonHubClientID},
        {"secret_key", GameConfig::Build->QuillonHubSecretKey}, {"package_name", package},
        {"app_ver", GameConfig::GetAppStoreVersionString()}, {"hub_ver", clientLibrary}, {"market", market}};
}

ordered_json DeviceInfoOf() {
    bool isRelease = GameConfig::Build->DistroTarget == GameConfig::DistributionTarget::HM_CH_Production;
    return {{"udid", ZentroAdapter::GetLoginResult("ztid")},
        {"session_key", isRelease ? ZentroAdapter::GetLoginResult("sessionKey") : SessionKey()},
        {"os_name", DeviceInfoUtil::GetSystemOS()}, {"os_version", DeviceInfoUtil::GetSystemVersion()},
        {"device_model", DeviceInfoUtil::GetModel()}, {"country", Locale::Current()->Country},
        {"language", Locale::Current()->Lang()}};
}

ordered_json FilterInfo() {
    bool wifi = ThisDevice->network() == Reachability::LocalNetwork;
    return {{"device_screen", std::to_string(Screen->width) + "x" + std::to_string(Screen->height)},
        {"device_cpu", std::to_string(ThisDevice->processorSpeed)},
        {"device_memory", std::to_string(ThisDevice->memory)}, {"device_core", std::to_string(ThisDevice->processors)},
        {"device_network", wifi ? "wifi" : "mobile"}, {"session_id", StringUtil::GetRandomHexNumber(42)}};
}

// ---- what the game gets of the answers

ordered_json WithUserOfShard(ordered_json message) {
    ordered_json& result = message.at("result");
    result["user_id"] =
        Format("{0}{1:0000}", result.at("user_id").get<std::string>(), JsonUtil::GetNumber(result, "shard_id"));
    hubServers->accessToken = JsonUtil::GetText(result, "access_token");
    return message;
}

ordered_json PopupsOf(const ordered_json& message) {
    const ordered_json& popups = message.at("result").at("popup_list");
    if (!popups.is_array()) throw std::runtime_error("no list of pop-ups");
    return popups;
}

ordered_json FirstPopup(const ordered_json& message) {
    ordered_json popups = PopupsOf(message);
    return {{"result", popups.empty() ? ordered_json::object() : popups[0]}};
}

void AnswerLater(QuillonCallback callback, std::string message = "") {
    JobHelper::Push(Action<>([=] { QuillonAPICallbackMgr::Receive(callback, message); }));
}
}

namespace QuillonHubPlugin {
using enum QuillonCallback;

void SetHubUrl(std::string url) {
    LCon::Log("[zentro] setHubUrl : {0}", url);
    hubServers->url = std::move(url);
}

void SetHubStatUrl(std::string url) {
    LCon::Log("[zentro] setHubStatUrl : {0}", url);
    QuillonUserLog::SetUrl(std::move(url));
}

void Initialize() {
    QuillonUserLog::BeginSession();
    AnswerLater(onInitialize);
}

void UserLog(const std::string& target, const std::string& value, std::optional<std::string> method,
    const std::string& payload) {
    if (GameConfig::Logging->UserLogToHub) QuillonUserLog::Add(target, value, method, payload);
}

void LoginWithShardId() {
    try {
        auto market = std::to_string(ZentroAdapter::GetChannelId());
        ordered_json body = {{"gameInfo", GameInfo(GameConfig::BuildSettings::BundleIDForAndroid, market)},
            {"deviceInfo", DeviceInfoOf()}, {"filterInfo", FilterInfo()}};
        Post({"LoginWithShardId", "/m/auth2/loginEx", body, onLogin, onFailedToLogin, [](const ordered_json& answer) {
                  ordered_json message = WithUserOfShard(answer);
                  hubServers->access = message["result"].at("access").get<bool>();
                  return message;
              }});
    } catch (const std::exception& e) { // the publisher's login has not brought what the hub needs
        AnswerLater(onFailedToLogin, Failure(answerUnreadable, std::string("Exception : ") + e.what()));
    }
}

void ExternalLogin(const std::string& externalType, const std::string& externalId) {
    ordered_json device = {{"udid", ThisDevice->id}, {"os_name", ThisDevice->operatingSystem},
        {"os_version", ThisDevice->systemVersion}, {"country", Locale::Current()->Country},
        {"language", Locale::Current()->Lang()}};
    ordered_json filter = {{"device_screen", "1920x1080"}, {"device_cpu", "1600000"}, {"device_memory", "1946836"},
        {"device_core", "4"}, {"device_network", "wifi"}, {"session_id", StringUtil::GetRandomHexNumber(42)}};
    ordered_json body = {{"loginInfo", {{"type", externalType}, {"id", externalId}}},
        {"gameInfo", GameInfo(GameConfig::BuildSettings::BundleIDForAndroid, "googleplaystore")},
        {"deviceInfo", device}, {"filterInfo", filter}};
    Post({"ExternalLogin", "/m/auth2/loginEx", body, onLogin, onFailedToLogin,
        [](const ordered_json& answer) { return WithUserOfShard(answer); }});
}

void CheckClientVersion() {
    Post({"CheckClientVersion", "/popup/system2/version", PopupQuestion(), onCheckClientVersion,
        onFailedToCheckClientVersion, &FirstPopup});
}

void CheckLoginPopup() {
    if (hubServers->access) return AnswerLater(onCheckLoginPopup, R"({"result":[]})");
    Post({"CheckLoginPopup", "/popup/system2/login", PopupQuestion(), onCheckLoginPopup, onFailedToCheckLoginPopup,
        [](const ordered_json& answer) {
            return ordered_json{{"result", PopupsOf(answer)}};
        }});
}

void GetCountryList() {
    ordered_json countries = {{"mcc_country", "kr"}, {"ip_country", "kr"}, {"device_country", "kr"}};
    AnswerLater(onGetCountryList, JsonUtil::Write(ordered_json{{"statusCode", hubSuccess}, {"result", countries}}));
}

void SetShardId(const std::string& userId) {
    int64_t id = 0;
    Parse(userId, id);
    Post({"SetShardId", "/modify/nickname", {{"shard_id", id % 4}, {"access_token", hubServers->accessToken}},
        onSetShardId, onFailedSetShardId});
}

void ModifyNickName(const std::string& nickName, int level) {
    Post({"ModifyNickName", "/modify/nickname",
        {{"nick_name", nickName}, {"level", level}, {"access_token", hubServers->accessToken}}, onModifyNickName,
        onFailedToModifyNickName});
}

void SetPushId(const std::string& pushId) {
    const AccountInfo& account = *GameManager->Account;
    Post({"SetPushId", "/push/regist",
        {{"client_id", GameConfig::Build->QuillonHubClientID}, {"push_id", pushId},
            {"app_ver", GameConfig::GetAppStoreVersionString()},
            {"market", std::to_string(ZentroAdapter::GetChannelId())}, {"night", true},
            {"user_id", std::to_string(account.NoShardUserID())}, {"level", account.Level}},
        onSetPushId, onFailedToSetPushId});
}

void UnRegister() {
    Post({"UnRegister", "/leave", {{"access_token", hubServers->accessToken}}, onUnRegister, onFailedToUnRegister});
}

std::string GetLanguage() { return Locale::Current() ? Locale::Current()->Lang() : ""; }
}
