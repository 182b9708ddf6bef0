// Calendars that reward the player for playing day after day. The server counts the days. A calendar is marked as new
// as long as the reward for a day, or for all days, can be collected. Without the player's record it is never marked.
#pragma once
#include "state/events/event_data.h"

class IAttendanceData : public EventData {
public:
    explicit IAttendanceData(PayEventType eventType);
    void MarkRecordAsOfToday();     // call this when the server has just sent the player's record
    bool IsActive() const override; // false after the calendar's end, when the server no longer accepts its days

protected:
    // The server announces a new day only at the next login. This function already opens the day at midnight, and the
    // server then decides whether it counts.
    template<class Attendance> void BeginNewDayIfDue(Attendance& mine, size_t dayCount);

private:
    int64_t recordDay = 0; // the local day that the player's record belongs to
};

// The monthly calendar.
class AttendanceBasicData final : public IAttendanceData {
public:
    static Ref<AttendanceBasicData> Get(Ref<Orvo::AttendanceBasic> data, Ref<Orvo::AvatarAttendanceBasic> avatarData);
    AttendanceBasicData() : IAttendanceData(PayEventType::Attendance) {}
    void UpdateData() override;
    int BuyableMissedDays() const; // how many days the player has missed; at most RemainExtraCount can be bought

    Ref<Orvo::AttendanceBasic> Data;
    Ref<Orvo::AvatarAttendanceBasic> AvatarData;

private:
    int year = 0; // the year of the calendar's month
};

// The calendar of an event.
class AttendanceEventData final : public IAttendanceData {
public:
    static Ref<AttendanceEventData> Get(Ref<Orvo::AttendanceEvent> data, Ref<Orvo::AvatarAttendanceEvent> avatarData);
    AttendanceEventData() : IAttendanceData(PayEventType::AttendanceEvent) {}
    void UpdateData() override;

    Ref<Orvo::AttendanceEvent> Data;
    Ref<Orvo::AvatarAttendanceEvent> AvatarData;
};

// The calendar for players who have been away. Only they have a record, and without one Get returns null.
class AttendanceCombackEventData final : public IAttendanceData {
public:
    static Ref<AttendanceCombackEventData> Get(
        Ref<Orvo::AttendanceComebackEvent> data, Ref<Orvo::AvatarAttendanceComebackEvent> avatarData);
    AttendanceCombackEventData() : IAttendanceData(PayEventType::AttendanceComebackEvent) {}
    void UpdateData() override;

    Ref<Orvo::AttendanceComebackEvent> Data;
    Ref<Orvo::AvatarAttendanceComebackEvent> AvatarData;
};

// The calendar for new players, defined in the tables. Get returns null if the calendar or its days are missing.
class AttendanceStarterEventData final : public IAttendanceData {
public:
    static Ref<AttendanceStarterEventData> Get(Ref<Orvo::AvatarAttendanceStarter> avatarData);
    AttendanceStarterEventData() : IAttendanceData(PayEventType::AttendanceStarter) {}
    void UpdateData() override;

    Ref<Blueprint::AttendanceStarter> Data;
    Ref<Orvo::AvatarAttendanceStarter> AvatarData;
    std::vector<Ref<Blueprint::AttendanceStarterDay>> DayList;
};
