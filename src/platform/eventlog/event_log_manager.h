#pragma once
#include "core/game/manager_base.h"
#include "platform/eventlog/event_log.h"

// The log for the game's analysts: numbers the events, hands their records to the hub, and tells of errors.
// What the player does is told through the functions of namespace Analytics, in the *_events.h beside this file.
class EventLogManager final : public ManagerBase<EventLogManager> {
public:
    void Awake() override; // every scene begins with another number

    uint32_t NewSeqID() { return ++seqNo; }
    static EventLog NewEvent(uint32_t seqID, EventSources source) { return {seqID, source}; }
    void Commit(const EventLog& record); // lost while GameConfig::Logging->UserLogToHub is off
    Action<const EventLog&> listener;    // takes the records instead of the hub

    // The latest value of a few facts, such as the screen that is shown. They go with packet warnings and crash reports.
    void SetSceneData(EventKeys key, std::string value);
    std::string GetSceneData(EventKeys key) const; // empty when it was never set
    void PrintSceneData() const;
    void FirstTimeExperience(const std::string& /*action*/) {} // this publisher does not ask for a new player's steps

    void OnPacketWarning(std::string warningMsg, std::string packetAck); // a result that has no alert of its own
    void OnDotNetException(const std::exception& e, std::string originatedFrom, std::string data = "");
    void OnServerException(std::string e, std::string originatedFrom);

private:
    struct SceneFact {
        EventKeys key;
        std::string value;
        std::string seconds; // since the start
    };
    EventLog NewException(EventSources source, const std::string& originatedFrom, const std::string& message);

    uint32_t seqNo = 0, lastCommitedSeqNo = 0;
    std::vector<SceneFact> sceneData; // in the order in which they were first set
};
