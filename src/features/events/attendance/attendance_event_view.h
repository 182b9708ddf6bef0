#pragma once
#include "engine/object/template.h"
#include "engine/ui/grid_layout.h"
#include "features/events/event_page.h"

class LoginEventSlot;

// A calendar for an event, for new players or for returning players. The player collects its daily rewards one after
// another, and finally a reward for completing all days.
class AttendanceEventView final : public EventPage {
public:
    AttendanceEventView()
        : EventPage(
              {PayEventType::AttendanceEvent, PayEventType::AttendanceComebackEvent, PayEventType::AttendanceStarter}) {
    }
    void UpdateView(Ref<EventData> event) override;

    Ref<Template> slotTemplate;

private:
    template<class Calendar, class Days, class Attendance, class NumberOf>
    void ShowCalendar(const Calendar& calendar, const Days& days, Ref<Attendance> mine, NumberOf numberOf);
    void Collect(int16_t dayNo, Vec2 from);
    void CollectLastReward(Vec2 from);

    Child<TTimer> timer{"Desc/Timer"};
    Child<GridLayout> upperDays{"Upper"}, lowerDays{"Lower"};
    Child<LoginEventSlot> lastReward{"Last"};
    Ref<EventData> eventData;
};
