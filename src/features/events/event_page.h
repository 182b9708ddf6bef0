#pragma once
#include "state/events/event_data.h"
#include "ui/framework/labels/t_timer.h"

// A page of the events screen, for the kinds of events that its constructor lists. Pages are children of "Child/Pages"
// in the screen's template. The screen shows the page for the kind of the selected event. Events of a kind without a
// page aren't listed, except for those whose pages come from scripts.
//   class BannerEventView final : public EventPage {
//   public:
//       BannerEventView() : EventPage({PayEventType::CafeEvent}) {}
//       void UpdateView(Ref<EventData> event) override;
// The image from the event's URL appears in "Panel/Desc/Image" or, if the page has none, in "Desc/Image".
class EventPage : public Component {
public:
    explicit EventPage(std::vector<PayEventType> kinds) : kinds(std::move(kinds)) {}
    bool Shows(PayEventType kind) const { return std::ranges::find(kinds, kind) != kinds.end(); }

    // Called when the page opens, and after every change to the event's data.
    virtual void UpdateView(Ref<EventData> event) = 0;

protected:
    // Shows the time left. `text` is the ID of a string with a placeholder for the time. Shows nothing if `until` has
    // passed or is too far ahead.
    static void CountDown(Ptr<TTimer> timer, DateTime until, const std::string& text = "Event_End_In");

private:
    const std::vector<PayEventType> kinds;
};
