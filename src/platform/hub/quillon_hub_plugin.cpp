/*
 * Talks to the hub's web API and reports each outcome to the game as a QuillonCallback with a JSON
 * message. A public function fills a HubRequest, Post sends it, and OnResponse checks and converts
 * the answer before it goes to QuillonAPICallbackMgr. Calls that need no server are answered
 * through RespondLater, so their callers see the same kind of callback. The hub's URL must be set
 * before the first request, and a login must succeed before the requests that send the access
 * token. Calls for notifications and the device's country go to DeviceAnswers instead.
 */
#include "platform/hub/quillon_hub_plugin.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/jobs/job_helper.h"
#include "core/locale/locale.h"
#include "core/locale/string_util.h"
#include "engine/app/log.h"
#include "engine/render/screen.h"
#include "engine/web/web_request.h"
#include "foundation/files/file_util.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "foundation/time/time_util.h"
#include "platform/device/push_option.h"
#include "platform/hub/quillon_api_callback_mgr.h"
#include "platform/hub/quillon_user_log.h"
#include "platform/native/device_info_util.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/session/account_info.h"

using nlohmann::ordered_json;

namespace {
// These codes are made here, not by the hub: the first if the web request failed, the second if a
// response or the data for a login could not be read. They travel as statusCode, like the hub's
// own codes.
constexpr int requestFailed = 600, responseUnreadable = 9999;
constexpr char clientLibrary[] = "3.3.1.8661"; // the version of the hub's client library, sent with each login

struct HubState final : Obj {
    // TakeLogin stores the token here, and later requests copy it into their bodies when they are
    // built.
    std::string url, accessToken;
    bool hasNoLoginPopup = false; // according to the response to the login
};
PerGame<HubState> hubServers;

// Post copies the whole request into its response handler, so it outlives the function that built
// it. label and path are plain pointers and must point to text that lives as long, such as
// literals.
struct HubRequest {
    const char* label; // the request's name in the log; null: only its failures are logged
    const char* path;
    ordered_json body;
    QuillonCallback done, failed;
    Fn<ordered_json(const ordered_json&)> read = {}; // converts a successful response; throws if it is invalid
    bool isAwaited = true; // false: `failed` is only called if the hub refuses, not if the request fails
};

// Has the same two fields as a converted response of the hub, so listeners can read both in one
// way.
std::string Failure(int statusCode, const std::string& reason) {
    return JsonUtil::Write(ordered_json{{"statusCode", statusCode}, {"result", reason}});
}

std::string Unreadable(const std::exception& e) {
    return Failure(responseUnreadable, std::string("Exception : ") + e.what());
}

// The hub sends every status code as "error", even on success. The game calls it "statusCode".
ordered_json ReadResponse(const std::string& text) {
    ordered_json response = JsonUtil::ReadObject<ordered_json>(text), message = ordered_json::object();
    // For example, {"error":5103,"result":"x"} becomes {"statusCode":5103,"result":"x"}. The other
    // keys keep their names and order.
    for (auto& [key, value] : response.items()) message[key == "error" ? "statusCode" : key] = value;
    // A response without a numeric status can't be judged as success or failure. The exception
    // makes OnResponse report it as unreadable.
    if (int status; !Parse(JsonUtil::GetText(message, "statusCode"), status)) throw std::runtime_error("no status");
    return message;
}

// Handles failed web requests and exceptions. A refusal by the hub doesn't come through here,
// because OnResponse passes it on with the hub's own message.
void Fail(const HubRequest& request, const std::string& message) {
    if (request.label && request.isAwaited)
        LCon::LogError("{0} error : {1}", request.label, message);
    else
        DCon::LogError("{0} error : {1}", request.path, message);
    if (request.isAwaited) QuillonAPICallbackMgr::Receive(request.failed, message);
}

void OnResponse(const HubRequest& request, const WebRequest& web) {
    if (web.Failed()) return Fail(request, Failure(requestFailed, "HttpError : " + web.error));
    try { // also catches errors of the listener, otherwise the game would wait for the step forever
        ordered_json response = ReadResponse(web.response);
        if (request.label) LCon::Log("{0} result : {1}", request.label, JsonUtil::Write(response));
        bool success = JsonUtil::GetNumber(response, "statusCode") == hubSuccess;
        // Only successful responses are converted, because a refusal may lack the fields that read
        // requires. If read throws, the request ends as failed, even though the hub accepted it.
        if (success && request.read) response = request.read(response);
        QuillonAPICallbackMgr::Receive(success ? request.done : request.failed, JsonUtil::Write(response));
    } catch (const std::exception& e) {
        Fail(request, Unreadable(e));
    }
}

void Post(HubRequest request) {
    // The body must be turned into text before push_id is masked below. The hub then gets the real
    // ID, and only the log shows the asterisks.
    std::string url = hubServers->url + hubApiRoot + request.path, body = JsonUtil::Write(request.body);
    if (request.body.contains("push_id")) request.body["push_id"] = "***"; // the log removes the other secrets by name
    if (request.label) LCon::Log("{0} : {1}\n{2}", request.label, url, JsonUtil::Write(request.body));
    auto post = WebRequest::Post(url, body, "application/json");
    post->timeout = float(GameConfig::Network->EngineWebRequestTimeOuInSec); // the title waits for some responses
    post->Send([request](auto web) { OnResponse(request, *web); });
}

// ---- the contents of requests

std::string DeveloperSessionKey() { // replaces the publisher's key; changes every minute
    // The division drops the part of a minute: 119,999 ms gives 1 and 120,000 ms gives 2. All
    // logins within one minute thus use the same key.
    return FileUtil::GetMD5FromString(
        GameConfig::Build->QuillonHubPassPhrase + std::to_string(TimeUtil::GetDateTime() / 60'000));
}

// Here the market is sent by name, while LoginWithShardId and SetPushId send the publisher's
// channel number.
ordered_json PopupQuestion() {
    return {{"client_id", GameConfig::Build->QuillonHubClientID},
        {"secret_key", GameConfig::Build->QuillonHubSecretKey}, {"app_version", GameConfig::GetAppStoreVersionString()},
        {"market", Name(GameConfig::Build->MarketType)}, {"language", ZentroAdapter::GetLanguage()}};
}

ordered_json GameInfo(const std::string& market) {
    return {{"client_id", GameConfig::Build->QuillonHubClientID},
        {"secret_key", GameConfig::Build->QuillonHubSecretKey}, {"package_name", GameConfig::GetBundleID()},
        {"app_ver", GameConfig::GetAppStoreVersionString()}, {"hub_ver", clientLibrary}, {"market", market}};
}

ordered_json DeviceOfLogin() {
    // Only this one distribution target sends the session key of the publisher's login. All other
    // builds send the developer key.
    bool isRelease = GameConfig::Build->DistroTarget == GameConfig::DistributionTarget::HM_CH_Production;
    return {{"udid", ZentroAdapter::GetLoginResult("ztid")},
        {"session_key", isRelease ? ZentroAdapter::GetLoginResult("sessionKey") : DeveloperSessionKey()},
        {"os_name", DeviceInfoUtil::GetSystemOS()}, {"os_version", DeviceInfoUtil::GetSystemVersion()},
        {"device_model", DeviceInfoUtil::GetModel()}, {"country", Locale::Current()->Country},
        {"language", Locale::Current()->Lang()}};
}

ordered_json FilterInfo() {
    // Anything but a local network is reported as "mobile", even if the device has no connection
    // at all.
    bool wifi = ThisDevice->network() == Reachability::LocalNetwork;
    return {{"device_screen", std::to_string(Screen->width) + "x" + std::to_string(Screen->height)},
        {"device_cpu", std::to_string(ThisDevice->processorSpeed)},
        {"device_memory", std::to_string(ThisDevice->memory)}, {"device_core", std::to_string(ThisDevice->processors)},
        {"device_network", wifi ? "wifi" : "mobile"}, {"session_id", StringUtil::GetRandomHexNumber(42)}};
}

// ---- the contents of responses

// Stores the access token, and converts the player's ID: in the game, four digits for the shard follow the hub's ID.
ordered_json TakeLogin(ordered_json message) {
    ordered_json& result = message.at("result");
    // For example, the ID "123" on shard 7 becomes "1230007". The zeros keep the shard at four
    // digits, so the hub's ID can be found again by cutting them off. at() throws if user_id is
    // missing, and then the old token stays in use.
    result["user_id"] =
        Format("{0}{1:0000}", result.at("user_id").get<std::string>(), JsonUtil::GetNumber(result, "shard_id"));
    hubServers->accessToken = JsonUtil::GetText(result, "access_token");
    return message;
}

ordered_json PopupsOf(const ordered_json& message) {
    const ordered_json& popups = message.at("result").at("popup_list");
    // An empty list is valid and means that there is nothing to show. A missing or null list is an
    // error, so that it can't pass for "no pop-ups".
    if (!popups.is_array()) throw std::runtime_error("the list of pop-ups is missing");
    return popups;
}

// A version check uses one pop-up at most: [A, B] gives {"result":A}, and an empty list gives
// {"result":{}}. CheckLoginPopup passes on the whole list instead.
ordered_json FirstPopup(const ordered_json& message) {
    ordered_json popups = PopupsOf(message);
    return {{"result", popups.empty() ? ordered_json::object() : popups[0]}};
}

// Queues the callback as a job, so the listener isn't called from within the function that made
// the request. The lambda copies its values because the caller has returned by then.
void RespondLater(QuillonCallback callback, std::string message = "") {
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

// Ignores its arguments and sends nothing to the hub, so the Init step doesn't depend on the
// network.
void Initialize(Text, Text, Text, bool, Text, bool) {
    QuillonUserLog::BeginSession();
    RespondLater(onInitialize);
}

void UserLog(const std::string& target, const std::string& value, std::optional<std::string> method,
    const std::string& payload) {
    if (GameConfig::Logging->UserLogToHub) QuillonUserLog::Add(target, value, method, payload);
}

void LoginWithShardId() {
    // Covers the building of the body. Without the catch, an exception here would leave the Login
    // step waiting, since no request was sent that could end it.
    try {
        auto market = std::to_string(ZentroAdapter::GetChannelId());
        ordered_json body = {
            {"gameInfo", GameInfo(market)}, {"deviceInfo", DeviceOfLogin()}, {"filterInfo", FilterInfo()}};
        Post({"LoginWithShardId", "/m/auth2/loginEx", body, onLogin, onFailedToLogin, [](const ordered_json& response) {
                  ordered_json message = TakeLogin(response);
                  // If access is true, CheckLoginPopup later answers by itself. A missing or
                  // non-boolean value throws, and the login is reported as failed.
                  hubServers->hasNoLoginPopup = message["result"].at("access").get<bool>();
                  return message;
              }});
    } catch (const std::exception& e) { // the publisher's login lacks a value that the hub needs
        RespondLater(onFailedToLogin, Unreadable(e));
    }
}

// Sends fixed hardware values and doesn't use the publisher's login, so it works without one. The
// null label keeps the request and its response out of the log.
void ExternalLogin(const std::string& externalType, const std::string& externalId) {
    ordered_json device = {{"udid", ThisDevice->id}, {"os_name", ThisDevice->operatingSystem},
        {"os_version", ThisDevice->systemVersion}, {"country", Locale::Current()->Country},
        {"language", Locale::Current()->Lang()}};
    ordered_json filter = {{"device_screen", "1920x1080"}, {"device_cpu", "1600000"}, {"device_memory", "1946836"},
        {"device_core", "4"}, {"device_network", "wifi"}, {"session_id", StringUtil::GetRandomHexNumber(42)}};
    ordered_json body = {{"loginInfo", {{"type", externalType}, {"id", externalId}}},
        {"gameInfo", GameInfo("googleplaystore")}, {"deviceInfo", device}, {"filterInfo", filter}};
    Post({nullptr, "/m/auth2/loginEx", body, onLogin, onFailedToLogin, &TakeLogin});
}

void Login(Text loginType, Text /*nickName*/) {
    if (loginType != QUILLON_LOGIN_TYPE::AUTO && loginType != QUILLON_LOGIN_TYPE::GUEST)
        Log::Info("Quillon Login Type param is invalid! loginType:" + loginType);
}

void CheckClientVersion() {
    Post({"CheckClientVersion", "/popup/system2/version", PopupQuestion(), onCheckClientVersion,
        onFailedToCheckClientVersion, &FirstPopup});
}

void CheckLoginPopup() {
    // The answer has the same form as a converted response with no pop-ups, so the listener needs
    // no special case.
    if (hubServers->hasNoLoginPopup) return RespondLater(onCheckLoginPopup, R"({"result":[]})");
    Post({"CheckLoginPopup", "/popup/system2/login", PopupQuestion(), onCheckLoginPopup, onFailedToCheckLoginPopup,
        [](const ordered_json& response) { return ordered_json{{"result", PopupsOf(response)}}; }});
}

void GetCountryList() {
    // The countries are fixed, so this step succeeds without a request, wherever the device is.
    ordered_json countries = {{"mcc_country", "kr"}, {"ip_country", "kr"}, {"device_country", "kr"}};
    RespondLater(onGetCountryList, JsonUtil::Write(ordered_json{{"statusCode", hubSuccess}, {"result", countries}}));
}

void SetShardId(const std::string& userId) {
    constexpr int shards = 4;
    int64_t id = 0;
    Parse(userId, id);
    // For example, 1230007 gives shard 3. As 10,000 is divisible by 4, only the last four digits
    // of the ID matter: 7 % 4 is also 3. The path is the one that ModifyNickName uses, with other
    // fields in the body.
    Post({"SetShardId", "/modify/nickname", {{"shard_id", id % shards}, {"access_token", hubServers->accessToken}},
        onSetShardId, onFailedSetShardId});
}

void ModifyNickName(const std::string& nickName, int level) {
    Post({"ModifyNickName", "/modify/nickname",
        {{"nick_name", nickName}, {"level", level}, {"access_token", hubServers->accessToken}}, onModifyNickName,
        onFailedToModifyNickName});
}

void SetPushId(const std::string& pushId) {
    const AccountInfo& account = *GameManager->Account;
    ordered_json body = {{"client_id", GameConfig::Build->QuillonHubClientID}, {"push_id", pushId},
        {"app_ver", GameConfig::GetAppStoreVersionString()}, {"market", std::to_string(ZentroAdapter::GetChannelId())},
        {"night", true}, {"user_id", std::to_string(account.NoShardUserID())}, {"level", account.Level}};
    Post({.label = "SetPushId",
        .path = "/push/regist",
        .body = body,
        .done = onSetPushId,
        .failed = onFailedToSetPushId,
        .isAwaited = false});
}

// An answer from the hub still reaches the listener, but a failed web request is only logged.
void UnRegister() {
    ordered_json body = {{"access_token", hubServers->accessToken}};
    Post({.label = nullptr,
        .path = "/leave",
        .body = body,
        .done = onUnRegister,
        .failed = onFailedToUnRegister,
        .isAwaited = false});
}

bool IsPushOnOff() { return DeviceAnswers->Allows("notifications"); }

void SetPushOnOff(bool enabled) { DeviceAnswers->ReportCall("SetPushOnOff", enabled); }

double SetAndroidLocalPush(const AndroidPushOption& option) {
    DeviceAnswers->ReportCall("SetAndroidLocalPush",
        Format("{0}-{1:00}-{2:00} {3:00}:{4:00}", option.Year, option.Month, option.Day, option.Hours, option.Minute),
        option.Category, option.Content);
    // The caller gets no usable ID for a single notification; CancelAllLocalPush removes them
    // together.
    return -1;
}

void CancelAllLocalPush() { DeviceAnswers->ReportCall("CancelAllLocalPush"); }

std::string GetCountry() { return DeviceAnswers->Get("device", "country"); }

// The locale can still be null early in startup. The result is then empty instead of a crash.
std::string GetLanguage() { return Locale::Current() ? Locale::Current()->Lang() : ""; }
}
