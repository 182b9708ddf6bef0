#pragma once
#include "characters/dialogs/event_storage.h"
#include "core/game/manager_base.h"
#include "engine/math/vec2.h"

// Files what happens in the town for the scripts that wait for it. Who reads a store also empties it.
class TriggerManager final : public ManagerBase<TriggerManager>, public EventListener {
public:
    DialogEventStorage DialogEvents;
    DialogEventStorage DialogSysEvents;
    AgentEventStorage AgentEvents;

    // The callback hears every event, filed or not, until it is removed by the number that this returns.
    int64_t AddEventPoller(Action<Ref<EventBase>> callback);
    void RemoveEventPoller(int64_t id);

    // Now and then files a PlayerInRange in DialogEvents for each character near the player. To be called in every
    // frame in which a dialog could begin.
    void CollectPeripheralEvents();

    void Awake() override;
    void Start() override;
    bool OnMessage(Ref<EventBase> msg) override;

private:
    void Record(Ref<WorldEvent> event);
    void RecordEverywhere(EventBits kind, Ref<EventBase> event);

    std::vector<std::pair<int64_t, Action<Ref<EventBase>>>> pollers;
    int64_t pollerID = 0; // the next one
    Vec2 lastPos;         // of the player, at the last collection
    double lastCollectPeriEventTime = 0;
    int periEventIndex = 0;
};
