#pragma once
#include "state/events/event_data.h"
#include "ui/framework/labels/t_timer.h"

// A page of the events screen, for the kinds of events that its constructor names. It stands below "Child/Pages" in the
// template of the screen, which finds it there by the kind of the event that the player has chosen. An event of a kind
// without a page is not listed.
//   class BannerEventView final : public EventPage {
//   public:
//       BannerEventView() : EventPage({PayEventType::CafeEvent}) {}
//       void UpdateView(Ref<EventData> event) override;
// The picture behind the event's address appears in "Panel/Desc/Image", or else in "Desc/Image".
class EventPage : public Component {
public:
    explicit EventPage(std::vector<PayEventType> kinds) : kinds(std::move(kinds)) {}
    bool Shows(PayEventType kind) const { return std::ranges::find(kinds, kind) != kinds.end(); }

    // Also after every change of its records.
    virtual void UpdateView(Ref<EventData> event) = 0;

protected:
    // `text` has a place for the time that is left. What is past or far away isn't counted.
    static void CountDown(Ptr<TTimer> timer, DateTime until, const std::string& text = "Event_End_In");

private:
    const std::vector<PayEventType> kinds;
};
