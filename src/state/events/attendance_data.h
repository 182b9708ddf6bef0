// Calendars that reward the player for coming day after day. The server counts the days; a calendar is marked while
// a day, or the reward for all of them, waits. Without the player's record it has no mark.
#pragma once
#include "state/events/event_data.h"

class IAttendanceData : public EventData {
public:
    explicit IAttendanceData(PayEventType eventType);
    void SetCounted();              // the server has just told the player's record
    bool IsActive() const override; // until its end, for then the server refuses its days

protected:
    // The server tells of a new day only at the next login: here it opens at midnight, and the server judges.
    template<class Attendance> void BeginNewDay(Attendance& mine, size_t dayCount);

private:
    int64_t countedOn = 0; // the local day to which the player's record belongs
};

// The calendar of the month.
class AttendanceBasicData final : public IAttendanceData {
public:
    static Ref<AttendanceBasicData> Get(Ref<Orvo::AttendanceBasic> data, Ref<Orvo::AvatarAttendanceBasic> avatarData);
    AttendanceBasicData() : IAttendanceData(PayEventType::Attendance) {}
    void UpdateData() override;
    int MissedDays() const; // how many days crystals can still buy

    Ref<Orvo::AttendanceBasic> Data;
    Ref<Orvo::AvatarAttendanceBasic> AvatarData;

private:
    int year = 0; // of its month
};

// A calendar of an event.
class AttendanceEventData final : public IAttendanceData {
public:
    static Ref<AttendanceEventData> Get(Ref<Orvo::AttendanceEvent> data, Ref<Orvo::AvatarAttendanceEvent> avatarData);
    AttendanceEventData() : IAttendanceData(PayEventType::AttendanceEvent) {}
    void UpdateData() override;

    Ref<Orvo::AttendanceEvent> Data;
    Ref<Orvo::AvatarAttendanceEvent> AvatarData;
};

// For players who have been away: only they have a record, and without one Get gives null.
class AttendanceCombackEventData final : public IAttendanceData {
public:
    static Ref<AttendanceCombackEventData> Get(
        Ref<Orvo::AttendanceComebackEvent> data, Ref<Orvo::AvatarAttendanceComebackEvent> avatarData);
    AttendanceCombackEventData() : IAttendanceData(PayEventType::AttendanceComebackEvent) {}
    void UpdateData() override;

    Ref<Orvo::AttendanceComebackEvent> Data;
    Ref<Orvo::AvatarAttendanceComebackEvent> AvatarData;
};

// For new players. It is defined by the game's tables; Get gives null when they lack it or its days.
class AttendanceStarterEventData final : public IAttendanceData {
public:
    static Ref<AttendanceStarterEventData> Get(Ref<Orvo::AvatarAttendanceStarter> avatarData);
    AttendanceStarterEventData() : IAttendanceData(PayEventType::AttendanceStarter) {}
    void UpdateData() override;

    Ref<Blueprint::AttendanceStarter> Data;
    Ref<Orvo::AvatarAttendanceStarter> AvatarData;
    std::vector<Ref<Blueprint::AttendanceStarterDay>> DayList;
};
