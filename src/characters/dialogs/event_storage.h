#pragma once
#include "core/events/event_manager.h"
#include "scripting/dialog/event_bits.h"
#include <array>

// Events for the scripts of dialogs or agents, grouped by kind. A kind is None or a single bit below Max.
class EventStorage {
public:
    ::EventBits Bits() const { return currentEventBits; } // the kinds of events that are stored
    int GetCount() const;
    static int GetIndex(::EventBits kind);
    const std::vector<Ref<EventBase>>& GetEvents(::EventBits kind) const; // in order of arrival

    void SetTriggered(::EventBits kind, Ref<EventBase> event);
    void RemoveEvent(::EventBits kind, Ref<EventBase> event);
    void Reset() { ResetExcept(::EventBits::None); }
    void ResetExcept(::EventBits kept);
    void ResetRangeEvents(); // removes events about anything near the player

private:
    ::EventBits currentEventBits = ::EventBits::None;
    std::array<std::vector<Ref<EventBase>>, 23> eventHistory;
};

using DialogEventStorage = EventStorage;
using AgentEventStorage = EventStorage;
