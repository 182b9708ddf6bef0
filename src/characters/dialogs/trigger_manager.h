#pragma once
#include "characters/dialogs/event_storage.h"
#include "core/game/manager_base.h"
#include "engine/math/vec2.h"

// Stores the town's events for the scripts that wait for them. Whatever reads a store also clears it.
class TriggerManager final : public ManagerBase<TriggerManager>, public EventListener {
public:
    DialogEventStorage DialogEvents;
    DialogEventStorage DialogSysEvents;
    AgentEventStorage AgentEvents;

    // Calls `callback` for every event, stored or not. Returns an ID for RemoveEventPoller.
    int64_t AddEventPoller(Action<Ref<EventBase>> callback);
    void RemoveEventPoller(int64_t id);

    // From time to time, adds a PlayerInRange event to DialogEvents for each character near the player. Call this in
    // every frame in which a dialog could start.
    void CollectPeripheralEvents();

    void Awake() override;
    void Start() override;
    bool OnMessage(Ref<EventBase> msg) override;

private:
    void Record(Ref<WorldEvent> event);
    void RecordInAllStores(EventBits kind, Ref<EventBase> event);

    std::vector<std::pair<int64_t, Action<Ref<EventBase>>>> pollers;
    int64_t pollerID = 0; // the next poller's ID
    Vec2 lastPos;         // the player's position at the last collection
    double lastCollectPeriEventTime = 0;
    int periEventIndex = 0;
};
