/*
 * Numbers the events, hands finished records to the listener or the hub, and builds the records
 * for warnings and exceptions. Commit is the single way out, and it remembers the number of the
 * last record it let through. Scene facts are kept here and copied into packet warnings, while the
 * crash reporter gets each one as it is set.
 */
#include "platform/eventlog/event_log_manager.h"
#include "core/config/game_config.h"
#include "engine/app/secrets.h"
#include "engine/device/device_info.h"
#include "engine/time/local_clock.h"
#include "engine/time/time.h"
#include "foundation/log/log_channels.h"
#include "platform/hub/quillon_hub_plugin.h"
#include "platform/native/crash_reporter.h"
#include <algorithm>

void EventLogManager::Awake() {
    auto ticks = uint64_t((LocalClock::Now() + LocalClock::UtcOffset()).ticks);
    // Adds the upper half of the ticks to the lower, wrapping at 32 bits, so that both affect the
    // start: halves of 2 and 5 give 7.
    seqNo = uint32_t(ticks) + uint32_t(ticks >> 32);
}

void EventLogManager::Commit(const EventLog& record) {
    // With logging off, lastCommitedSeqNo stays unchanged too.
    if (!GameConfig::Logging->UserLogToHub) return;
    lastCommitedSeqNo = record.seqID;
    if (listener)
        listener(record);
    else
        QuillonHubPlugin::UserLog("All", record.ToJson(), Name(record.source), "");
}

void EventLogManager::SetSceneData(EventKeys key, std::string value) {
    if (key == EventKeys::SceneEvent) LCon::Log(value);
    auto fact = std::ranges::find(sceneData, key, &SceneFact::key);
    // A new key is appended; a known one is overwritten in place and gets a new time. Secrets are
    // removed before storing, so every reader of the facts gets the cleaned value.
    if (fact == sceneData.end()) fact = sceneData.emplace(fact);
    *fact = {key, WithoutSecrets(std::move(value)), EventValue(float(Time::unscaled)).text};
    CrashReporter->AddSceneData(Name(key), Format("[{0}] {1}", fact->seconds, fact->value));
}

std::string EventLogManager::GetSceneData(EventKeys key) const {
    auto fact = std::ranges::find(sceneData, key, &SceneFact::key);
    return fact == sceneData.end() ? "" : fact->value;
}

void EventLogManager::PrintSceneData() const {
    for (auto& [key, value, seconds] : sceneData) DevCon::Log("[{0}] {1}={2}", seconds, Name(key), value);
}

// Logs the warning. Secrets are removed from the server's response, because it may contain keys.
void EventLogManager::OnPacketWarning(std::string warningMsg, std::string packetAck) {
    auto record = NewEvent(NewSeqID(), EventSources::PacketWarning);
    // LastSeqNo is read before Commit replaces it with this warning's own number, so it points to
    // the record before it.
    record.AddData({{EventKeys::Msg, warningMsg}, {EventKeys::Origin, WithoutSecrets(packetAck)},
        {EventKeys::Ver, GameConfig::GetAppStoreVersionString()}, {EventKeys::LastSeqNo, int64_t(lastCommitedSeqNo)}});
    // The time is joined to the value, as in Town(12.25).
    for (auto& [key, value, seconds] : sceneData) record.AddData(key, Format("{0}({1})", value, seconds));
    Commit(record);
}

// Gives both kinds of exception the same basic pairs under a new number. The caller still has to
// commit the record.
EventLog EventLogManager::NewException(
    EventSources source, const std::string& originatedFrom, const std::string& message) {
    return NewEvent(NewSeqID(), source)
        .AddData(EventKeys::Origin, originatedFrom)
        .AddData(EventKeys::Msg, WithoutSecrets(message))
        .AddData(EventKeys::Ver, GameConfig::GetAppStoreVersionString())
        .AddData(EventKeys::OS, ThisDevice->operatingSystem)
        .AddData(EventKeys::Model, ThisDevice->model);
}

void EventLogManager::OnDotNetException(const std::exception& e, std::string originatedFrom, std::string data) {
    auto record = NewException(EventSources::DotNetException, originatedFrom, e.what());
    if (!data.empty()) record.AddData(EventKeys::Data, WithoutSecrets(data));
    Commit(record);
}

void EventLogManager::OnServerException(std::string e, std::string originatedFrom) {
    Commit(NewException(EventSources::ServerException, originatedFrom, e));
}
