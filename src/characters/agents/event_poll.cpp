/*
 * Listens to TriggerManager through a registered poller, which sets a flag when a fitting widget
 * event arrives and is removed with the poll.
 */
#include "characters/agents/event_poll.h"
#include "characters/dialogs/trigger_manager.h"
#include <algorithm>

Ref<EventPoll> EventPoll::For(Fn<bool(const WidgetEvent&)> fits) {
    auto poll = New<EventPoll>();
    poll->triggers = &TriggerManager::Instance();
    // Holds the poll weakly. A Ref here would keep it alive, and its destructor would never remove
    // the poller.
    poll->pollerID = poll->triggers->AddEventPoller([fits, watched = Ptr<EventPoll>(poll)](Ref<EventBase> event) {
        if (auto widgetEvent = As<WidgetEvent>(event); watched && widgetEvent && fits(*widgetEvent))
            watched->eventCatched = true;
    });
    return poll;
}

Ref<EventPoll> EventPoll::For(std::vector<E_WIDGET_EVENT> types) {
    return For(Fn<bool(const WidgetEvent&)>(
        [types](const WidgetEvent& event) { return std::ranges::find(types, event.Type()) != types.end(); }));
}

EventPoll::~EventPoll() {
    if (triggers) triggers->RemoveEventPoller(pollerID);
}
