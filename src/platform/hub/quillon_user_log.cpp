#include "platform/hub/quillon_user_log.h"
#include "core/config/game_config.h"
#include "core/events/timer_manager.h"
#include "core/game/game_manager.h"
#include "core/resources/engine_util.h"
#include "engine/web/web_request.h"
#include "foundation/files/file_util.h"
#include "foundation/log/log_channels.h"
#include "foundation/text/json_util.h"
#include "foundation/time/time_util.h"
#include "platform/native/device_info_util.h"
#include "platform/publisher/zentro_adapter.h"
#include "state/session/account_info.h"

using nlohmann::ordered_json;

namespace {
using QuillonUserLog::maxKept;

struct UserLogState final : Obj {
    std::string url, sessionId;
    ordered_json cacheLogs = ordered_json::array(); // not sent yet
    bool logSending = false;
    Ref<JobTimer> retry;
};
PerGame<UserLogState> userLog;

constexpr double retrySeconds = 30;

std::string cacheLogFile() { return EngineUtil::GetPersistentDataPath() + "/QuillonLogCache"; }

std::string NowInSeconds() { return std::to_string(TimeUtil::GetDateTime() / 1000); }

ordered_json TakeCachedLogs() { // returns the records saved after a failure, and deletes their file
    auto file = FileUtil::GetFileBuffer(cacheLogFile());
    if (!file) return ordered_json::array();
    FileUtil::DeleteFile(cacheLogFile());
    auto kept = JsonUtil::Read<ordered_json>(*file);
    return kept.is_array() ? kept : ordered_json::array();
}

void Queue(const ordered_json& records) {
    ordered_json& queue = userLog->cacheLogs;
    queue.insert(queue.end(), records.begin(), records.end());
    if (queue.size() > maxKept) queue.erase(queue.begin(), queue.end() - maxKept);
}

void writeCacheLog(ordered_json batch) { // the oldest records are at its end
    if (batch.size() > maxKept) batch.erase(batch.begin() + maxKept, batch.end());
    try {
        FileUtil::CreateFile(cacheLogFile(), JsonUtil::Write(batch));
    } catch (const std::exception& e) { // if the file can't be written, keeps the records in memory
        LCon::LogError(std::string("UserLog is error : ") + e.what());
        Queue(batch);
    }
}

void SendLog(bool checkCache);

void OnFailure(ordered_json batch, const WebRequest& request) {
    writeCacheLog(std::move(batch));
    if (request.status == 404) { // the hub doesn't want any records
        GameConfig::Logging->UserLogToHub = false;
        return;
    }
    LCon::LogError(Format("SendLog error url : {0}  error : {1}", request.url, request.error));
    if (userLog->retry && !userLog->retry->IsDisposed()) return; // one retry is enough for all records
    userLog->retry = TimerManager::Instance().RunAfter(retrySeconds, Action<>([] { SendLog(false); }));
}

void SendLog(bool checkCache) {
    if (userLog->url.empty()) return; // records wait until the entry meta provides the URL
    if (userLog->logSending || (checkCache && userLog->cacheLogs.empty())) return;
    ordered_json kept = TakeCachedLogs(), batch = std::exchange(userLog->cacheLogs, ordered_json::array());
    batch.insert(batch.end(), kept.begin(), kept.end());
    if (batch.empty()) return;
    userLog->logSending = true;
    ordered_json body = {{"client_timestamp", NowInSeconds()}, {"logs", batch}};
    WebRequest::Post(userLog->url + "/statistics/v1/3/logs/client", JsonUtil::Write(body), "application/json")
        ->Send([batch](auto request) {
            userLog->logSending = false;
            if (request->Failed())
                OnFailure(batch, *request);
            else
                SendLog(true);
        });
}

ordered_json MakeRecord(const std::string& target, const std::string& value, const std::optional<std::string>& method,
    const std::string& payload) {
    auto details = payload.empty() ? ordered_json::object() : JsonUtil::Read<ordered_json>(payload);
    return {{"event_type", "cevent"}, {"event_action", "qh_userlog"}, {"event_target", target}, {"event_value", value},
        {"event_method", method ? ordered_json(*method) : ordered_json()}, {"event_payload", details},
        {"timestamp", NowInSeconds()}, {"application_id", GameConfig::Build->QuillonHubClientID},
        {"session_id", userLog->sessionId}, {"user_id", std::to_string(GameManager->Account->NoShardUserID())},
        {"device_os", DeviceInfoUtil::GetSystemOS()}, {"device_os_ver", DeviceInfoUtil::GetSystemVersion()},
        {"market_name", std::to_string(ZentroAdapter::GetChannelId())}};
}
}

namespace QuillonUserLog {
void SetUrl(std::string url) { userLog->url = std::move(url); }

void BeginSession() { userLog->sessionId = (NowInSeconds() + ThisDevice->id).substr(0, 42); }

void Add(const std::string& target, const std::string& value, std::optional<std::string> method,
    const std::string& payload) {
    try {
        Queue(ordered_json::array({MakeRecord(target, value, method, payload)}));
        SendLog(true);
    } catch (const std::exception& e) {
        LCon::LogError(std::string("UserLog is error : ") + e.what());
    }
}
}
