/*
 * Keeps the player's events current in a cycle. InstallEventNotifications finds the next moment at
 * which something changes and sets a timer for it; the timer calls UpdateEventDataAndUI, which
 * refreshes the data and the screens and pushes InstallEventNotifications again. Changes to the
 * attendance calendars join the same cycle through UpdateCalendar, after their new state is
 * stored. The timer is kept in the player's event data, so the next run can replace it.
 */
#include "jobs/events/event_schedule_jobs.h"
#include "core/events/timer_manager.h"
#include "core/game/server_clock.h"
#include "core/jobs/change_job.h"
#include "core/jobs/job_helper.h"
#include "features/events/attendance/login_event_widget.h"
#include "features/main_hud/main_hud_widget.h"
#include "foundation/time/local_day.h"
#include "protocol/attendance.h"
#include "protocol/change_list.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/attendance_data.h"
#include "state/events/avatar_event_data.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
using namespace Orvo;

// Always sets a new timer, because the old one may have been removed together with the town.
Routine InstallEventNotifications() {
    // Stands for "nothing to wait for". As the latest possible time, it loses to any real time in
    // std::min.
    constexpr DateTime Never{DateTime::LastTick};
    auto events = DataManager::Instance().MyAvatar->AvatarEventData;
    DateTime now = ServerClock->Now(), next = Never;
    for (auto& event : events->EventList) {
        // Events that are already over are left out, because a timer for one would be due at once
        // and restart the cycle again and again. At 15:00, with events that end at 14:00 and
        // 18:00, next becomes 18:00.
        if (event->ExpireAt > now) next = std::min(next, event->ExpireAt);
        if (As<IAttendanceData>(event)) next = std::min(next, EndOfLocalDay(now)); // the calendar changes at midnight
    }
    if (next == Never) co_return;
    // Without this, the old timer would run as well and push a round of its own.
    if (events->EventResetTimer) events->EventResetTimer->Dispose();
    events->EventResetTime = next;
    events->EventResetTimer = TimerManager::Instance().LazyRunAt(next, Action<>(UpdateEventDataAndUI));
}

void UpdateEventDataAndUI() {
    // Comes first, so that the timer and the screens below are based on updated events.
    AvatarEventData::UpdateData();
    JobHelper::Push(InstallEventNotifications());
    WidgetManager::Instance().TryWith<LoginEventWidget>([](auto screen) { screen->ChangeState(); });
    MainHUDWidget::SetDirtyNewIcon();
}

// For each change, calls `take` with the player's calendar of that kind and the new state.
template<class Calendar, class Change, class State, class F>
static void UpdateCalendar(List<Ref<Change>> changes, Ref<State> Change::* part, F take) {
    auto calendar = AvatarEventData::FindEvent<Calendar>();
    for (auto& state : ChangesOfKind(changes, part))
        if (calendar) {
            take(*calendar, *state);
            calendar->MarkRecordAsOfToday();
        }
    // Runs even if the player has no such calendar or the list held no new state.
    UpdateEventDataAndUI();
}

Routine ApplyAttendanceChanges(List<Ref<AttendanceBasicChangeBase>> changes) {
    UpdateCalendar<AttendanceBasicData>(changes, &AttendanceBasicChangeBase::AttendanceBasicChangeState,
        [](auto& calendar, auto& state) { calendar.AvatarData = state.AvatarAttendanceBasic; });
    co_return;
}
CHANGE_JOB(AttendanceBasicChangeBase, ApplyAttendanceChanges)

Routine ApplyAttendanceEventChanges(List<Ref<AttendanceEventChangeBase>> changes) {
    UpdateCalendar<AttendanceEventData>(changes, &AttendanceEventChangeBase::AttendanceEventChangeState,
        [](auto& calendar, auto& state) { calendar.AvatarData = state.AvatarAttendanceEvent; });
    co_return;
}
CHANGE_JOB(AttendanceEventChangeBase, ApplyAttendanceEventChanges)

Routine ApplyAttendanceComebackEventChanges(List<Ref<AttendanceComebackEventChangeBase>> changes) {
    UpdateCalendar<AttendanceCombackEventData>(changes,
        &AttendanceComebackEventChangeBase::AttendanceComebackEventChangeState,
        [](auto& calendar, auto& state) { calendar.AvatarData = state.AvatarAttendanceComebackEvent; });
    co_return;
}
CHANGE_JOB(AttendanceComebackEventChangeBase, ApplyAttendanceComebackEventChanges)

Routine ApplyAttendanceStarterChanges(List<Ref<AttendanceStarterChangeBase>> changes) {
    UpdateCalendar<AttendanceStarterEventData>(
        changes, &AttendanceStarterChangeBase::AttendanceStarterChangeState, [](auto& calendar, auto& state) {
            // Copies these fields into the existing record, whereas the other calendars swap in
            // the record from the change. AvatarData must therefore exist already.
            calendar.AvatarData->CanAttendDayNo = state.CanAttendDayNo;
            calendar.AvatarData->CompleteRewarded = state.CompleteRewarded;
            calendar.AvatarData->LastAttendDayNo = state.LastAttendDayNo;
        });
    co_return;
}
CHANGE_JOB(AttendanceStarterChangeBase, ApplyAttendanceStarterChanges)
}
