#pragma once
#include "core/game/manager_base.h"
#include "platform/eventlog/event_log.h"

// The analytics log: numbers the events, passes their records to the hub, and reports errors. The player's actions are
// logged by the functions of namespace Analytics, in this folder's *_events.h files.
class EventLogManager final : public ManagerBase<EventLogManager> {
public:
    void Awake() override; // starts a new range of numbers in each scene

    uint32_t NewSeqID() { return ++seqNo; }
    static EventLog NewEvent(uint32_t seqID, EventSources source) { return {seqID, source}; }
    void Commit(const EventLog& record); // does nothing if GameConfig::Logging->UserLogToHub is false
    Action<const EventLog&> listener;    // if set, receives the records instead of the hub

    // The latest value of a few facts, such as the current screen. They are added to packet warnings and crash reports.
    void SetSceneData(EventKeys key, std::string value);
    std::string GetSceneData(EventKeys key) const; // empty if it was never set
    void PrintSceneData() const;
    void FirstTimeExperience(const std::string& /*action*/) {} // this publisher doesn't track a new player's steps

    void OnPacketWarning(std::string warningMsg, std::string packetAck); // logs a failure that has no special alert
    void OnDotNetException(const std::exception& e, std::string originatedFrom, std::string data = "");
    void OnServerException(std::string e, std::string originatedFrom);

private:
    struct SceneFact {
        EventKeys key;
        std::string value;
        std::string seconds; // since the program's start
    };
    EventLog NewException(EventSources source, const std::string& originatedFrom, const std::string& message);

    uint32_t seqNo = 0, lastCommitedSeqNo = 0;
    std::vector<SceneFact> sceneData; // in the order they were first set
};
