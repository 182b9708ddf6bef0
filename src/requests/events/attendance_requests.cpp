#include "requests/events/attendance_requests.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/attendance.h"
#include "requests/events/event_rewards.h"

namespace NetworkHelper {
using namespace Orvo;

template<class Ack> static void TakeDaysRewards(Ref<Ack> ack, AnswerJobs& jobs, Vec2 from) {
    TakeEventRewards(ack, jobs, from);
    jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = from;
}

// ---- the calendar of the month

void SendAttendanceBasicAttend(int16_t month, int16_t dayNo, Vec2 from) {
    auto req = New<AttendanceBasicAttendReq>();
    req->Month = month;
    req->DayNo = dayNo;
    Send<AttendanceBasicAttendAck>(req, [from](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->AttendanceBasicChangeList);
        TakeDaysRewards(ack, jobs, from);
        jobs.Log(Analytics::OnAttendanceBasicAttend);
        TakeHeadFrames(ack);
    });
}

void SendAttendanceBasicExtraAttend(int16_t month, int16_t dayNo, Vec2 from) {
    auto req = New<AttendanceBasicExtraAttendReq>();
    req->Month = month;
    req->DayNo = dayNo;
    Send<AttendanceBasicExtraAttendAck>(req, [from](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->AttendanceBasicChangeList);
        TakeDaysRewards(ack, jobs, from);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnAttendanceBasicExtraAttend);
        TakeHeadFrames(ack);
    });
}

// ---- the calendars of events

// `changes`: the answer's list of the calendar's states.
template<class Ack, class Change>
static void SendForCalendar(
    Ref<Record> req, Vec2 from, List<Ref<Change>> Ack::*changes, void (*log)(Ref<EventLogArgs>)) {
    Send<Ack>(req, [=](auto ack, auto& jobs) {
        TakeDaysRewards(ack, jobs, from);
        jobs.ApplyChanges((*ack).*changes);
        jobs.Log(log);
        if constexpr (requires { ack->HeadImageFrameChangeList; }) TakeHeadFrames(ack);
    });
}

void SendAttendanceEventAttend(Vec2 from, int eventId, int16_t dayNo) {
    auto req = New<AttendanceEventAttendReq>();
    req->AttendanceEventRef = eventId;
    req->DayNo = dayNo;
    SendForCalendar(
        req, from, &AttendanceEventAttendAck::AttendanceEventChangeList, Analytics::OnAttendanceEventAttend);
}

void SendAttendanceEventReward(Vec2 from, int eventId) {
    auto req = New<AttendanceEventRewardReq>();
    req->AttendanceEventRef = eventId;
    SendForCalendar(
        req, from, &AttendanceEventRewardAck::AttendanceEventChangeList, Analytics::OnAttendanceEventReward);
}

void SendAttendanceComebackEventAttend(Vec2 from, int eventId, int16_t dayNo) {
    auto req = New<AttendanceComebackEventAttendReq>();
    req->AttendanceComebackEventRef = eventId;
    req->DayNo = dayNo;
    SendForCalendar(req, from, &AttendanceComebackEventAttendAck::AttendanceComebackEventChangeList,
        Analytics::OnAttendanceComebackEventAttend);
}

void SendAttendanceComebackEventReward(Vec2 from, int eventId) {
    auto req = New<AttendanceComebackEventRewardReq>();
    req->AttendanceComebackEventRef = eventId;
    SendForCalendar(req, from, &AttendanceComebackEventRewardAck::AttendanceComebackEventChangeList,
        Analytics::OnAttendanceComebackEventReward);
}

void SendAttendanceStarterAttend(Vec2 from, int eventId, int16_t dayNo) {
    auto req = New<AttendanceStarterAttendReq>();
    req->AttendanceStarterRef = eventId;
    req->DayNo = dayNo;
    SendForCalendar(
        req, from, &AttendanceStarterAttendAck::AttendanceStarterChangeList, Analytics::OnAttendanceStarterAttend);
}

void SendAttendanceStarterReward(Vec2 from, int eventId) {
    auto req = New<AttendanceStarterRewardReq>();
    req->AttendanceStarterRef = eventId;
    SendForCalendar(
        req, from, &AttendanceStarterRewardAck::AttendanceStarterChangeList, Analytics::OnAttendanceStarterReward);
}
}
