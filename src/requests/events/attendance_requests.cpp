/*
 * Collects the rewards of attendance calendars, for the month and for three kinds of events.
 * ApplyDayRewards queues the rewards and the mail for all of them, both starting at `from`. The
 * two requests for the month update the calendar before the rewards. The six for events share
 * SendCalendarRequest, which queues the rewards first and the calendar after them. Results which
 * mean that something has already been collected are ignored, so a second tap causes no warning.
 */
#include "requests/events/attendance_requests.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/attendance.h"
#include "requests/events/event_rewards.h"

namespace NetworkHelper {
using namespace Orvo;

// A template, because it needs no more from a response than fields with the right names.
// AcquireEventRewards handles the assets, and the mail is added here.
template<class Ack> static void ApplyDayRewards(Ref<Ack> ack, ResponseJobs& jobs, Vec2 from) {
    AcquireEventRewards(ack, jobs, from);
    jobs.ApplyNonAssets(ack->MailChangeList)->MailFxStartAt = from;
}

// ---- the calendar of the month

Ref<NetMessageContext> SendAttendanceBasicAttend(int16_t month, int16_t dayNo, Vec2 from) {
    auto req = New<AttendanceBasicAttendReq>();
    req->Month = month;
    req->DayNo = dayNo;
    // The handler needs neither the month nor the day, because the response contains the changed
    // calendar.
    return Send<AttendanceBasicAttendAck>(req, [from](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->AttendanceBasicChangeList);
        ApplyDayRewards(ack, jobs, from);
        jobs.Log(Analytics::OnAttendanceBasicAttend);
        AddEventHeadFrames(ack);
    }).Ignore(AttendanceBasicResult::BadDayNo); // the day has just been collected
}

Ref<NetMessageContext> SendAttendanceBasicExtraAttend(int16_t month, int16_t dayNo, Vec2 from) {
    auto req = New<AttendanceBasicExtraAttendReq>();
    req->Month = month;
    req->DayNo = dayNo;
    return Send<AttendanceBasicExtraAttendAck>(req, [from](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->AttendanceBasicChangeList);
        ApplyDayRewards(ack, jobs, from);
        // This is the one step that an ordinary day doesn't have. A missed day costs crystals, and
        // this list updates the events that follow the player's money.
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnAttendanceBasicExtraAttend);
        AddEventHeadFrames(ack);
    }).Ignore(AttendanceBasicResult::BadDayNo); // the day has just been collected
}

// ---- the calendars of events

// `changes`: the response's list of changes to the calendar.
template<class Ack, class Change>
static Ref<NetMessageContext> SendCalendarRequest(
    Ref<Record> req, Vec2 from, List<Ref<Change>> Ack::* changes, void (*log)(Ref<EventLogArgs>)) {
    // `changes` points to a member, so one handler can serve calendars whose lists have different
    // names. With `&AttendanceStarterAttendAck::AttendanceStarterChangeList`, it applies
    // `ack->AttendanceStarterChangeList`. The compiler also deduces `Ack` and `Change` from this
    // argument, so callers don't have to name them.
    auto onSuccess = [=](auto ack, auto& jobs) {
        ApplyDayRewards(ack, jobs, from);
        jobs.ApplyChanges((*ack).*changes);
        jobs.Log(log);
        // Decided during compilation: for a response without this list, the call is dropped. A
        // plain `if` wouldn't compile there, because AddEventHeadFrames reads the field.
        if constexpr (requires { ack->HeadImageFrameChangeList; }) AddEventHeadFrames(ack);
    };
    using Result = SentRequest<Ack>::Result;
    // The result type of each response used here must have both of these values, even if the
    // request is for a single day.
    return Send<Ack>(req, onSuccess)
        .Ignore(Result::BadDayNo)         // the day has just been collected
        .Ignore(Result::AlreadyRewarded); // the last reward has just been collected
}

Ref<NetMessageContext> SendAttendanceEventAttend(Vec2 from, int eventId, int16_t dayNo) {
    auto req = New<AttendanceEventAttendReq>();
    req->AttendanceEventRef = eventId;
    req->DayNo = dayNo;
    return SendCalendarRequest(
        req, from, &AttendanceEventAttendAck::AttendanceEventChangeList, Analytics::OnAttendanceEventAttend);
}

// Has no day, because this reward is for the complete calendar.
Ref<NetMessageContext> SendAttendanceEventReward(Vec2 from, int eventId) {
    auto req = New<AttendanceEventRewardReq>();
    req->AttendanceEventRef = eventId;
    return SendCalendarRequest(
        req, from, &AttendanceEventRewardAck::AttendanceEventChangeList, Analytics::OnAttendanceEventReward);
}

// The same course as for the other events, but with a reference, a list and a log function of its
// own.
Ref<NetMessageContext> SendAttendanceComebackEventAttend(Vec2 from, int eventId, int16_t dayNo) {
    auto req = New<AttendanceComebackEventAttendReq>();
    req->AttendanceComebackEventRef = eventId;
    req->DayNo = dayNo;
    return SendCalendarRequest(req, from, &AttendanceComebackEventAttendAck::AttendanceComebackEventChangeList,
        Analytics::OnAttendanceComebackEventAttend);
}

Ref<NetMessageContext> SendAttendanceComebackEventReward(Vec2 from, int eventId) {
    auto req = New<AttendanceComebackEventRewardReq>();
    req->AttendanceComebackEventRef = eventId;
    return SendCalendarRequest(req, from, &AttendanceComebackEventRewardAck::AttendanceComebackEventChangeList,
        Analytics::OnAttendanceComebackEventReward);
}

Ref<NetMessageContext> SendAttendanceStarterAttend(Vec2 from, int eventId, int16_t dayNo) {
    auto req = New<AttendanceStarterAttendReq>();
    req->AttendanceStarterRef = eventId;
    req->DayNo = dayNo;
    return SendCalendarRequest(
        req, from, &AttendanceStarterAttendAck::AttendanceStarterChangeList, Analytics::OnAttendanceStarterAttend);
}

Ref<NetMessageContext> SendAttendanceStarterReward(Vec2 from, int eventId) {
    auto req = New<AttendanceStarterRewardReq>();
    req->AttendanceStarterRef = eventId;
    // The pointer to the list selects the response type too, so it must match the request created
    // above.
    return SendCalendarRequest(
        req, from, &AttendanceStarterRewardAck::AttendanceStarterChangeList, Analytics::OnAttendanceStarterReward);
}
}
