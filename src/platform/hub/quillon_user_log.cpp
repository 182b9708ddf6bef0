#include "platform/hub/quillon_user_log.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "engine/web/web_request.h"
#include "foundation/engine_util.h"
#include "foundation/file_util.h"
#include "foundation/time_util.h"
#include "platform/console/log_channels.h"
#include "platform/native/device_info_util.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/account_info.h"
#include "state/game_config.h"
#include <nlohmann/json.hpp>

using json = nlohmann::ordered_json;

namespace {
using QuillonUserLog::mostKept;

struct UserLogState final : Obj {
    std::string url, sessionId;
    json cacheLogs = json::array(); // waiting
    bool logSending = false;
};
PerGame<UserLogState> userLog;

constexpr double retrySeconds = 30;

std::string CacheFile() { return EngineUtil::GetPersistentDataPath() + "/QuillonLogCache"; }

std::string Text(const json& j) { return j.dump(-1, ' ', false, json::error_handler_t::replace); }

std::string Now() { return std::to_string(TimeUtil::GetDateTime() / 1000); }

json TakeKept() { // what the last failure has left
    auto file = FileUtil::GetFileBuffer(CacheFile());
    if (!file) return json::array();
    FileUtil::DeleteFile(CacheFile());
    auto kept = json::parse(*file, nullptr, false);
    return kept.is_array() ? kept : json::array();
}

void Queue(const json& records) {
    json& queue = userLog->cacheLogs;
    queue.insert(queue.end(), records.begin(), records.end());
    if (queue.size() > mostKept) queue.erase(queue.begin(), queue.end() - mostKept);
}

void Keep(json batch) { // the oldest records stand last in it
    if (batch.size() > mostKept) batch.erase(batch.begin() + mostKept, batch.end());
    try {
        FileUtil::CreateFile(CacheFile(), Text(batch));
    } catch (const std::exception& e) { // no room: they wait here
        LCon::LogError(std::string("UserLog is error : ") + e.what());
        Queue(batch);
    }
}

void SendLog(bool checkCache);

void OnFailure(json batch, const WebRequest& request) {
    Keep(std::move(batch));
    if (request.status == 404) { // the hub wants none
        GameConfig::Logging->UserLogToHub = false;
        return;
    }
    LCon::LogError(Format("SendLog error url : {0}  error : {1}", request.url, request.error));
    TimerManager::Instance().RunAfter(retrySeconds, Action<>([] { SendLog(false); }));
}

void SendLog(bool checkCache) {
    if (userLog->logSending || (checkCache && userLog->cacheLogs.empty())) return;
    json kept = TakeKept(), batch = std::exchange(userLog->cacheLogs, json::array());
    batch.insert(batch.end(), kept.begin(), kept.end());
    if (batch.empty()) return;
    userLog->logSending = true;
    json body = {{"client_timestamp", Now()}, {"logs", batch}};
    WebRequest::Post(userLog->url + "/statistics/v1/3/logs/client", Text(body), "application/json")
        ->Send([batch](auto request) {
            userLog->logSending = false;
            if (request->Failed())
                OnFailure(batch, *request);
            else
                SendLog(true);
        });
}

json Record(const std::string& target, const std::string& value, const std::optional<std::string>& method,
    const std::string& payload) {
    auto details = payload.empty() ? json::object() : json::parse(payload, nullptr, false);
    return {{"event_type", "cevent"}, {"event_action", "qh_userlog"}, {"event_target", target}, {"event_value", value},
        {"event_method", method ? json(*method) : json()}, {"event_payload", details.is_discarded() ? json() : details},
        {"timestamp", Now()}, {"application_id", GameConfig::Build->QuillonHubClientID},
        {"session_id", userLog->sessionId}, {"user_id", std::to_string(GameManager->Account->NoShardUserID())},
        {"device_os", DeviceInfoUtil::GetSystemOS()}, {"device_os_ver", DeviceInfoUtil::GetSystemVersion()},
        {"market_name", std::to_string(ZentroAdapter::GetChannelId())}};
}
}

namespace QuillonUserLog {
void SetUrl(std::string url) { userLog->url = std::move(url); }

void BeginSession() { userLog->sessionId = (Now() + ThisDevice->id).substr(0, 42); }

void Add(const std::string& target, const std::string& value, std::optional<std::string> method,
    const std::string& payload) {
    try {
        Queue(json::array({Record(target, value, method, payload)}));
        SendLog(true);
    } catch (const std::exception& e) {
        LCon::LogError(std::string("UserLog is error : ") + e.what());
    }
}
}
