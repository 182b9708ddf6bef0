/*
 * Builds the attendance calendars and keeps their new marks and end times up to date. Each Get
 * turns away calendars that are missing or over, then fills one in and calls UpdateData. That
 * opens the next day through BeginNewDayIfDue if the local date has moved on since the record's
 * day, and only then sets the new mark. The constructor dates the record as today's, so a calendar
 * just created opens no day by itself.
 */
#include "state/events/attendance_data.h"
#include "core/game/server_clock.h"
#include "foundation/time/local_day.h"
#include "foundation/time/time_util.h"
#include "protocol/attendance.h"
#include "protocol/table.h"

static constexpr int January = 1, December = 12;

// Returns the date in the player's time zone.
static Calendar Today() { return Calendar::Of(ServerClock->Now() + LocalClock::UtcOffset()); }

// Goes one day past the local start of the month's last day, which needs no special case for
// December, and then takes the offset off to get back to server time. At UTC+9, January ends at
// 15:00 UTC on the 31st.
static DateTime EndOfMonth(int year, int month) {
    Calendar lastDay{year, month, Calendar::DaysInMonth(year, month), 0, 0, 0, 0, 0};
    return lastDay.ToDateTime() + Days(1) - LocalClock::UtcOffset();
}

IAttendanceData::IAttendanceData(PayEventType eventType) : EventData(eventType) { MarkRecordAsOfToday(); }

void IAttendanceData::MarkRecordAsOfToday() { recordDay = LocalDayOf(ServerClock->Now()); }

// A default DateTime means that no end is set. So UpdateData can check for a new day before it has
// filled in ExpireAt.
bool IAttendanceData::IsActive() const { return ExpireAt == DateTime() || ServerClock->Now() < ExpireAt; }

template<class Attendance> void IAttendanceData::BeginNewDayIfDue(Attendance& mine, size_t dayCount) {
    // Once a day has been handled, further calls on the same local day do nothing, and neither do
    // calls after the clock has gone back.
    if (!IsActive() || recordDay >= LocalDayOf(ServerClock->Now())) return;
    MarkRecordAsOfToday();
    // Opens a single day, however many midnights have passed: after day 4, CanAttendDayNo becomes
    // 5. Because it is set from LastAttendDayNo and not counted up, an open day that wasn't used
    // isn't added twice. A full calendar opens nothing.
    if (mine.LastAttendDayNo < int(dayCount)) mine.CanAttendDayNo = int16_t(mine.LastAttendDayNo + 1);
}

template<class Attendance> static bool HasWaitingReward(Ref<Attendance> mine, size_t dayCount) {
    if (!mine) return false;
    bool isFinished = size_t(mine->LastAttendDayNo) == dayCount;
    // On a calendar of 28 days with both numbers at 28, no day is open, but the reward for all
    // days still waits until CompleteRewarded is set.
    return mine->CanAttendDayNo > mine->LastAttendDayNo || (isFinished && !mine->CompleteRewarded);
}

Ref<AttendanceBasicData> AttendanceBasicData::Get(
    Ref<Orvo::AttendanceBasic> data, Ref<Orvo::AvatarAttendanceBasic> avatarData) {
    if (!data || data->Month > December) return nullptr;
    auto today = Today();
    // In January, December's 12 isn't below 1, so the comparison alone would take last month's
    // calendar for a coming one.
    bool isPast = data->Month < today.month || (data->Month == December && today.month == January);
    if (isPast) return nullptr;
    auto calendar = New<AttendanceBasicData>();
    calendar->Data = data;
    calendar->AvatarData = avatarData;
    calendar->Category = data->EventCategory;
    calendar->Sort = data->EventSort;
    // Must be set before UpdateData, which computes the end of the month from it.
    calendar->year = today.year;
    calendar->UpdateData();
    return calendar;
}

int AttendanceBasicData::BuyableMissedDays() const {
    if (!AvatarData) return 0;
    // On the 20th, with day 15 attended last, a CanExtraAttendDayNo of 18 gives 3 days, and one of
    // 25 is cut to 20 and gives 5.
    return std::max(0, std::min<int>(AvatarData->CanExtraAttendDayNo, Today().day) - AvatarData->LastAttendDayNo);
}

void AttendanceBasicData::UpdateData() {
    ExpireAt = EndOfMonth(year, Data->Month);
    if (AvatarData) BeginNewDayIfDue(*AvatarData, Count(Data->DayList));
    isNew = AvatarData && AvatarData->CanAttendDayNo != AvatarData->LastAttendDayNo;
}

Ref<AttendanceEventData> AttendanceEventData::Get(
    Ref<Orvo::AttendanceEvent> data, Ref<Orvo::AvatarAttendanceEvent> avatarData) {
    if (!data || data->EndAt < ServerClock->Now()) return nullptr;
    auto calendar = New<AttendanceEventData>();
    calendar->Data = data;
    calendar->AvatarData = avatarData;
    calendar->FillFrom(data->AttendanceEventRef, *data);
    calendar->UpdateData();
    return calendar;
}

void AttendanceEventData::UpdateData() {
    if (AvatarData) BeginNewDayIfDue(*AvatarData, Count(Data->DayList));
    isNew = HasWaitingReward(AvatarData, Count(Data->DayList));
    ExpireAt = Data->EndAt;
}

Ref<AttendanceCombackEventData> AttendanceCombackEventData::Get(
    Ref<Orvo::AttendanceComebackEvent> data, Ref<Orvo::AvatarAttendanceComebackEvent> avatarData) {
    // UpdateData uses the record without checking it, so a calendar must not be created without
    // one.
    if (!data || !avatarData || data->EndAt < ServerClock->Now()) return nullptr;
    auto calendar = New<AttendanceCombackEventData>();
    calendar->Data = data;
    calendar->AvatarData = avatarData;
    calendar->FillFrom(data->AttendanceComebackEventRef, *data);
    calendar->UpdateData();
    return calendar;
}

void AttendanceCombackEventData::UpdateData() {
    BeginNewDayIfDue(*AvatarData, Count(Data->DayList));
    isNew = HasWaitingReward(AvatarData, Count(Data->DayList));
    ExpireAt = Data->EndAt;
}

Ref<AttendanceStarterEventData> AttendanceStarterEventData::Get(Ref<Orvo::AvatarAttendanceStarter> avatarData) {
    if (!avatarData || avatarData->ExpireAt < ServerClock->Now()) return nullptr;
    auto row = Row<Blueprint::AttendanceStarter>(avatarData->AttendanceStarterRef);
    if (!row) return nullptr;
    auto calendar = New<AttendanceStarterEventData>();
    // Collects the days before UpdateData runs, because the size of DayList is the number of days
    // in the calendar.
    for (auto [id, day] : Table<Blueprint::AttendanceStarterDay>())
        if (day->AttendanceStarter == avatarData->AttendanceStarterRef) calendar->DayList.push_back(day);
    if (calendar->DayList.empty()) return nullptr;
    calendar->Data = row;
    calendar->AvatarData = avatarData;
    calendar->EventID = row->ID;
    calendar->ImageUrl = L10N(row)->ImageUrl;
    calendar->Category = row->EventCategory;
    calendar->Sort = row->EventSort;
    calendar->UpdateData();
    return calendar;
}

void AttendanceStarterEventData::UpdateData() {
    BeginNewDayIfDue(*AvatarData, DayList.size());
    isNew = HasWaitingReward(AvatarData, DayList.size());
    ExpireAt = AvatarData->ExpireAt;
}
