/*
 * Keeps a list for each kind of event and a mask of the kinds that have entries, and changes both
 * together so that they agree.
 */
#include "characters/dialogs/event_storage.h"
#include "core/config/game_config.h"
#include <algorithm>
#include <bit>

// None gives 0, and a single bit gives its position plus one: 1 gives 1, and 4 gives 3.
int EventStorage::GetIndex(EventBits kind) { return int(std::bit_width(uint32_t(kind))); }

int EventStorage::GetCount() const {
    size_t count = 0;
    for (auto& events : eventHistory) count += events.size();
    return int(count);
}

const std::vector<Ref<EventBase>>& EventStorage::GetEvents(EventBits kind) const {
    return eventHistory.at(size_t(GetIndex(kind)));
}

void EventStorage::SetTriggered(EventBits kind, Ref<EventBase> event) {
    eventHistory.at(size_t(GetIndex(kind))).push_back(std::move(event));
    currentEventBits = currentEventBits | kind;
}

void EventStorage::RemoveEvent(EventBits kind, Ref<EventBase> event) {
    auto& events = eventHistory.at(size_t(GetIndex(kind)));
    if (auto found = std::ranges::find(events, event); found != events.end()) events.erase(found);
    // The bit goes only with the last event of its kind.
    if (events.empty()) currentEventBits = currentEventBits & ~kind;
}

void EventStorage::ResetExcept(EventBits kept) {
    // None has no bit in `kept`, so its events are removed whatever is kept.
    eventHistory[0].clear();
    for (size_t index = 1; index < eventHistory.size(); ++index)
        if (!HasAny(kept, EventBits(1 << (index - 1)))) eventHistory[index].clear();
    currentEventBits = currentEventBits & kept;
}

void EventStorage::ResetRangeEvents() { ResetExcept(~EventBits(GameConfig::Dialog->PeriEventMask)); }
