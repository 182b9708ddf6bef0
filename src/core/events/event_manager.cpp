/*
 * Delivers events to listeners in rounds. Update hands out the events in due, then swaps in those
 * from written, which wait for the next Update. A removed listener leaves an empty slot that is
 * skipped until a later Update erases it.
 */
#include "core/events/event_manager.h"
#include "engine/object/guard.h"
#include "foundation/log/log_channels.h"
#include <algorithm>

EventBase::EventBase(int32_t type, std::vector<EventArgument> p) : mType(type) {
    // With too many parameters, the event keeps none of them, not the first few.
    if (p.size() > MaxParams)
        DCon::LogError("Exceeds max param count");
    else
        params = std::move(p);
}

void EventManager::Add(Ptr<EventListener> listener) {
    if (std::find(listeners.begin(), listeners.end(), listener) == listeners.end()) listeners.push_back(listener);
}

void EventManager::RemoveEventListener(EventListener* listener) {
    for (auto& l : listeners)
        if (l.get() == listener) l = nullptr; // not erased, because Update may be iterating
}

void EventManager::Update() {
    // Only the outermost pass erases, because an Update called by a listener runs inside a loop
    // that indexes this vector.
    if (passes++ == 0) std::erase_if(listeners, [](auto& l) { return !l; });
    while (!due.empty()) {
        Ref<EventBase> msg = std::move(due.front());
        due.pop_front();
        for (size_t i = 0; i < listeners.size(); ++i) { // a listener may add others, which are also notified
            if (auto listener = listeners[i]) Guard("event listener", [&] { listener->OnMessage(msg); });
        }
    }
    due.swap(written);
    --passes;
}

void EventManager::Flush() {
    // The first pass delivers due and moves written into it; the second delivers those.
    Update();
    Update();
}

void EventManager::ClearEvents() {
    written.clear();
    due.clear();
}

size_t EventManager::GetListenerCount() const {
    return size_t(std::ranges::count_if(listeners, [](auto& l) { return bool(l); }));
}

void EventManager::Release() {
    ClearEvents();
    listeners.clear();
}
