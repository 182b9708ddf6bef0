#pragma once
#include "core/events/event_manager.h"
#include "engine/object/fn.h"

class TriggerManager;

// Remembers whether an event has occurred. Stops listening when it is destroyed, which also happens if the waiting
// routine is stopped.
//   auto closed = EventPoll::For({E_WIDGET_EVENT::NPC_SPEAK_CLOSE});
//   while (!closed->Caught()) YIELD();
class EventPoll final : public Obj {
public:
    static Ref<EventPoll> For(Fn<bool(const WidgetEvent&)> fits);
    static Ref<EventPoll> For(std::vector<E_WIDGET_EVENT> types);
    ~EventPoll() override;

    bool Caught() const { return eventCatched; }

private:
    bool eventCatched = false;
    Ptr<TriggerManager> triggers; // may be destroyed before this object, when the game ends
    int64_t pollerID = 0;
};
