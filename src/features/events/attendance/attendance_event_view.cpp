/*
 * Shows three kinds of attendance calendar in two rows of days, with a final reward for completing
 * them. UpdateView stores the event and hands its calendar, days and player record to
 * ShowCalendar, along with a function that reads a day's number, as the starter event names that
 * field differently. ShowCalendar rebuilds the cells and gives each a tap action. These actions
 * lead to Collect or CollectLastReward, which choose the request by the stored event's type and
 * send it under the widget's lock.
 */
#include "features/events/attendance/attendance_event_view.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/events/attendance/login_event_slot.h"
#include "net/net_message_context.h"
#include "protocol/attendance.h"
#include "protocol/lookup.h"
#include "requests/events/attendance_requests.h"
#include "state/events/attendance_data.h"
#include "ui/framework/widget_base.h"

COMPONENT(AttendanceEventView, Component, (slotTemplate))

void AttendanceEventView::UpdateView(Ref<EventData> event) {
    eventData = event;
    CountDown(timer, event->ExpireAt);
    auto dayNo = [](auto& day) { return day->DayNo; };
    if (auto calendar = As<AttendanceEventData>(event))
        ShowCalendar(*calendar->Data, OrEmpty(calendar->Data->DayList), calendar->AvatarData, dayNo);
    else if (auto comeback = As<AttendanceCombackEventData>(event))
        ShowCalendar(*comeback->Data, OrEmpty(comeback->Data->DayList), comeback->AvatarData, dayNo);
    else if (auto starter = As<AttendanceStarterEventData>(event)) {
        auto days = starter->DayList;
        // ShowCalendar places cells in list order, so the days must be sorted by number first.
        std::ranges::sort(days, {}, [](auto& day) { return day->Day; });
        ShowCalendar(*starter->Data, days, starter->AvatarData, [](auto& day) { return day->Day; });
    }
}

static void Clear(Ptr<GridLayout> grid) {
    // Walks a copy of the child list, so that destroying a cell can't disturb the loop.
    for (auto& cell : std::vector(grid->object->Children())) DestroyNow(cell);
}

template<class Calendar, class Days, class Attendance, class NumberOf>
void AttendanceEventView::ShowCalendar(
    const Calendar& calendar, const Days& days, Ref<Attendance> record, NumberOf numberOf) {
    auto mine = OrNew(record);
    // Rounds up, so the upper row gets the extra day: 7 days make 4 above and 3 below.
    size_t dayCount = days.size(), inUpperRow = (dayCount + 1) / 2;
    // Cells are created anew below, so the old ones must go first or each update would add another
    // set.
    Clear(upperDays);
    Clear(lowerDays);
    for (size_t index = 0; auto& day : days) {
        int16_t dayNo = numberOf(day);
        auto cell = Instantiate(slotTemplate, (index < inUpperRow ? upperDays : lowerDays)->object);
        cell->name = std::to_string(dayNo);
        // With 2 days collected and CanAttendDayNo at 3, days 1 and 2 are Done, day 3 is Ready and
        // the rest are Plain. Once day 3 is collected it turns Done, even if CanAttendDayNo is
        // still 3.
        cell->Get<LoginEventSlot>()->UpdateSlot(*day, StringUtil::GetUIString("Time_Day_Des", std::to_string(dayNo)),
            LoginEventSlot::StateOf(dayNo, mine->LastAttendDayNo, mine->CanAttendDayNo == dayNo),
            [SELF, dayNo](Vec2 from) { Collect(dayNo, from); });
        ++index;
    }
    // Laid out once, after both rows have all their cells.
    upperDays->Reposition();
    lowerDays->Reposition();

    using State = LoginEventSlot::State;
    bool hasAllDays = size_t(mine->LastAttendDayNo) == dayCount;
    // CompleteRewarded is tested first, because all days remain collected after the final reward
    // is taken. With 7 of 7 days it is Ready until then, and with 6 it is Plain.
    State state = mine->CompleteRewarded ? State::Done : hasAllDays ? State::Ready : State::Plain;
    // The calendar record itself carries the final reward, so it is passed where the other slots
    // pass a day.
    lastReward->UpdateSlot(calendar, StringUtil::GetUIString("Event_AttendFinish", std::to_string(dayCount)), state,
        [SELF](Vec2 from) { CollectLastReward(from); });
}

static Ref<NetMessageContext> SendAttend(const EventData& event, int16_t dayNo, Vec2 from) {
    switch (event.EventType) {
    case PayEventType::AttendanceEvent: return NetworkHelper::SendAttendanceEventAttend(from, event.EventID, dayNo);
    case PayEventType::AttendanceStarter: return NetworkHelper::SendAttendanceStarterAttend(from, event.EventID, dayNo);
    // Stands for the comeback event, the only other type that the constructor names.
    default: return NetworkHelper::SendAttendanceComebackEventAttend(from, event.EventID, dayNo);
    }
}

void AttendanceEventView::Collect(int16_t dayNo, Vec2 from) {
    auto requests = WidgetBase::RequestLockOf(object);
    if (requests->TryLock()) SendAttend(*eventData, dayNo, from)->Unlock(requests);
}

static Ref<NetMessageContext> SendLastReward(const EventData& event, Vec2 from) {
    switch (event.EventType) {
    case PayEventType::AttendanceEvent: return NetworkHelper::SendAttendanceEventReward(from, event.EventID);
    case PayEventType::AttendanceStarter: return NetworkHelper::SendAttendanceStarterReward(from, event.EventID);
    default: return NetworkHelper::SendAttendanceComebackEventReward(from, event.EventID);
    }
}

void AttendanceEventView::CollectLastReward(Vec2 from) {
    auto requests = WidgetBase::RequestLockOf(object);
    if (requests->TryLock()) SendLastReward(*eventData, from)->Unlock(requests);
}
