// Calendars that reward a player for playing every day. The next day of each calendar opens when the player first
// arrives on a date, or first tries to collect a day after midnight.
#include "protocol/attendance.h"
#include "protocol/constant.h"
#include "protocol/login.h"
#include "protocol/mail.h"
#include "services/rules/events/event_records.h"
#include <chrono>

namespace Rules {
namespace {
// Counts the midnights between the two moments, not periods of 24 hours. From 23:59 to 00:01 is
// already one day.
int DaysSince(DateTime then) { return int(DayNo() - DayNo(then)); }

// Lets the player collect the next day of the calendar. Players who miss a date continue where they stopped.
template<class Mine> void OpenNextDay(Mine& mine, size_t dayCount) {
    // LastAttendDayNo is the last day collected, and CanAttendDayNo is the day that may be
    // collected now. With 4 days collected, day 5 opens. Opening again before day 5 is collected
    // changes nothing, so missed dates don't add up. After the last day both numbers stay equal,
    // and CloseDay then refuses.
    if (mine.LastAttendDayNo < int(dayCount)) mine.CanAttendDayNo = int16_t(mine.LastAttendDayNo + 1);
}

// Mails the last reward to a player who has collected all days but didn't collect that reward in time.
template<class Mine> void SendLastReward(Ref<Record> calendar, const Mine& mine, size_t dayCount) {
    // The calendar itself is passed as the reward, because its own record or row holds what the
    // player gets for completing all days.
    if (mine.LastAttendDayNo >= int(dayCount) && !mine.CompleteRewarded) MailUncollected({calendar});
}

// ---- the monthly calendar

std::chrono::year_month_day DateOf(int64_t dayNo) {
    // Day numbers don't start in 1970, but sys_days does. Dividing the ticks of 1970 by the ticks
    // of one day gives the number to subtract.
    constexpr int64_t year1970 = DateTime::Year1970 / Days(1).ticks;
    return std::chrono::sys_days(std::chrono::days(dayNo - year1970));
}

// Builds this month's calendar from the rows for odd or even months. January is month 1, so it
// uses the odd set.
Ref<AttendanceBasic> NewMonth() {
    auto today = DateOf(DayNo());
    auto month = unsigned(today.month()), dayCount = unsigned((today.year() / today.month() / std::chrono::last).day());
    auto set = month % 2 ? Blueprint::AttendanceBasicMonthSet::Odd : Blueprint::AttendanceBasicMonthSet::Even;
    auto calendar = Make<AttendanceBasic>(month);
    for (auto [id, row] : Table<Blueprint::AttendanceBasic>()) {
        // Leaves out days that this month doesn't have, such as day 31 in April. OpenNextDay takes
        // the size of DayList as the number of days, so extra rows would open a day that isn't in
        // the month.
        if (row->MonthSet != set || row->Day > int(dayCount)) continue;
        Add(calendar->DayList, RecordFromRow<AttendanceBasicDay>(*row))->DayNo = row->Day;
        calendar->EventCategory = row->EventCategory;
        calendar->EventSort = row->EventSort;
    }
    return calendar;
}

int DaysHere() { // since the first login, including today
    // Moves the creation time forward by NewTownAgeInDays to reach the first login. The final 1
    // counts that day itself, so the result is 1 on the day of the first login.
    return DaysSince(FindStored<TownBag>(MyId())->TownCreatedAt + Days(NewTownAgeInDays)) + 1;
}

void OpenDayOfMonth(int daysAway) {
    constexpr int LongestMonth = 31;
    auto& me = Me();
    const auto month = unsigned(DateOf(DayNo()).month());
    // The calendar stores the month without its year. A player who leaves in March and returns in
    // March of the next year would keep the old calendar if only the month were compared. No month
    // has more than 31 days, so a longer absence must have ended in another month.
    if (!me.AttendanceBasic || me.AttendanceBasic->Month != int(month) || daysAway > LongestMonth) {
        me.AttendanceBasic = NewMonth();
        me.AvatarAttendanceBasic = Make<AvatarAttendanceBasic>();
        me.AvatarAttendanceBasic->RemainExtraCount =
            int16_t(Constant(Blueprint::ConstantType::AttendanceBasicExtraAttendCountMax));
    }
    OpenNextDay(*me.AvatarAttendanceBasic, me.AttendanceBasic->DayList.size());
    // Missed days can be bought up to today's date, but not for days before the player's first
    // login. Someone who joined on the 18th has been here 3 days on the 20th, so the limit is day
    // 3, not day 20.
    me.AvatarAttendanceBasic->CanExtraAttendDayNo = int16_t(std::min(int(unsigned(DateOf(DayNo()).day())), DaysHere()));
}

// ---- the calendars of events

// A row's dates are in UTC, but its festival lasts until the player's next midnight. Otherwise a player who comes every
// day could be too late on the last one.
void OpenDayOfFestival() {
    auto& me = Me();
    // Replaces the calendar when there is none yet or when the stored one isn't running now. The
    // event and the player's progress are always created together, so if the first exists, the
    // second can be used too.
    if (!me.AttendanceEvent || Now() < me.AttendanceEvent->StartAt || me.AttendanceEvent->EndAt <= Now()) {
        if (me.AttendanceEvent)
            SendLastReward(me.AttendanceEvent, *me.AvatarAttendanceEvent, me.AttendanceEvent->DayList.size());
        auto [row, round] = RunningRowOrThrow<Blueprint::AttendanceEvent>();
        me.AttendanceEvent = RecordFromRow<AttendanceEvent>(*row);
        me.AttendanceEvent->AttendanceEventRef = row->ID;
        me.AttendanceEvent->StartAt = round.startAt;
        // The end of a round is exclusive, so one second is subtracted to find the last date it
        // touches. A round that ends exactly at the midnight before the 10th lasts until that
        // midnight. One that ends at 15:00 on the 10th lasts until the midnight after it.
        me.AttendanceEvent->EndAt = StartOfDay(DayNo(round.endAt - Seconds(1)) + 1);
        for (auto [id, day] : Table<Blueprint::AttendanceEventDay>())
            if (day->Event == row->ID)
                Add(me.AttendanceEvent->DayList, RecordFromRow<AttendanceEventDay>(*day))->DayNo = day->Day;
        me.AvatarAttendanceEvent = Make<AvatarAttendanceEvent>();
    }
    OpenNextDay(*me.AvatarAttendanceEvent, me.AttendanceEvent->DayList.size());
}

// Begins the calendar of a player who returns after a long time. It belongs only to that player.
void BeginComeback() {
    constexpr int LastsDays = 10;
    auto& me = Me();
    auto row = Row<Blueprint::AttendanceComebackEvent>(1);
    me.AttendanceComebackEvent = RecordFromRow<AttendanceComebackEvent>(*row);
    me.AttendanceComebackEvent->AttendanceComebackEventRef = row->ID;
    me.AttendanceComebackEvent->StartAt = Now();
    // Today is the first of the ten days, so the calendar ends at the midnight that follows the
    // tenth.
    me.AttendanceComebackEvent->EndAt = StartOfDay(DayNo() + LastsDays);
    for (auto [id, day] : Table<Blueprint::AttendanceComebackEventDay>())
        Add(me.AttendanceComebackEvent->DayList, RecordFromRow<AttendanceComebackEventDay>(*day))->DayNo = day->Day;
    me.AvatarAttendanceComebackEvent = Make<AvatarAttendanceComebackEvent>();
}

// The mail must go out before the two records are cleared, because it is built from both of them.
void EndComeback() {
    auto& me = Me();
    SendLastReward(
        me.AttendanceComebackEvent, *me.AvatarAttendanceComebackEvent, me.AttendanceComebackEvent->DayList.size());
    me.AttendanceComebackEvent = nullptr;
    me.AvatarAttendanceComebackEvent = nullptr;
}

void OpenDayOfComeback(int daysAway) {
    auto& me = Me();
    // An expired calendar ends before a new one can begin. In the other order, BeginComeback would
    // overwrite it, and its last reward would be lost instead of mailed.
    if (me.AttendanceComebackEvent && me.AttendanceComebackEvent->EndAt <= Now()) EndComeback();
    if (daysAway > Constant(Blueprint::ConstantType::AttendanceComebackEventPeriodDay)) {
        BeginComeback();
        me.LoginFreq = LoginFreq::Rarely; // The player begins in their house. TownLoadFinished resets this.
    }
    if (me.AttendanceComebackEvent)
        OpenNextDay(*me.AvatarAttendanceComebackEvent, me.AttendanceComebackEvent->DayList.size());
}

// The player's starter record refers to its calendar by number and has no list of days here, so
// the length is counted from the table. Each comparison adds 1 for a matching row and 0 for
// another.
size_t DaysOfStarter(int starter) {
    size_t days = 0;
    for (auto [id, day] : Table<Blueprint::AttendanceStarterDay>()) days += day->AttendanceStarter == starter;
    return days;
}

void OpenDayOfStarter() {
    // This is a reference to the player's field, so assigning nullptr below removes the calendar
    // from the player. Players without a starter calendar have nothing to open.
    auto& mine = Me().AvatarAttendanceStarter;
    if (!mine) return;
    size_t dayCount = DaysOfStarter(mine->AttendanceStarterRef);
    if (mine->ExpireAt <= Now()) {
        SendLastReward(Row<Blueprint::AttendanceStarter>(mine->AttendanceStarterRef), *mine, dayCount);
        mine = nullptr;
    } else
        OpenNextDay(*mine, dayCount);
}

// Opens the next day in all calendars, at most once per date. Arrivals call it, and so does each
// request to collect, because a player who stays connected past midnight doesn't arrive again. It
// may replace or remove calendars, so callers must read them from Me() afterwards.
void BeginDay() {
    DateTime before = std::exchange(StoredMoment("LastSeenByCalendars"), Now());
    // An empty moment means the calendars have never seen this player. The days since then would
    // look like a very long absence and start a comeback, so a first visit counts as 0 days away.
    bool isFirst = before == DateTime();
    if (!isFirst && DaysSince(before) <= 0) return;
    const int daysAway = isFirst ? 0 : DaysSince(before);
    OpenDayOfMonth(daysAway);
    OpenDayOfFestival();
    OpenDayOfComeback(daysAway);
    OpenDayOfStarter();
}
}

// Gives new players their starter calendar, which ends at a midnight: with a Period of 7, the
// seventh day, counting today, is the last. No day is opened here. BeginDay does that when the
// player arrives.
ON(NewPlayer) {
    auto row = Row<Blueprint::AttendanceStarter>(1);
    if (!event.isSimulated)
        Me().AvatarAttendanceStarter = Make<AvatarAttendanceStarter>(row->ID, StartOfDay(DayNo() + row->Period));
}

ON(Arrival) { BeginDay(); }

// ---- collecting

template<class Mine> static void CloseDay(Mine& mine, int dayNo) {
    // Days are collected in order, and only once they are open. With day 4 collected and day 5
    // open, day 5 passes both checks. Day 6 then passes the first but fails the second until
    // OpenNextDay runs on a later date.
    Need(dayNo == mine.LastAttendDayNo + 1, AttendanceEventResult::BadDayNo);
    Need(dayNo == mine.CanAttendDayNo, AttendanceEventResult::BadAttend);
    mine.LastAttendDayNo = int16_t(dayNo);
}

// Takes the count before the purchase, so the price depends on how many purchases are left. A
// player with 3 left pays Cost1, then Cost2, then Cost3.
static int CostOfMissedDay(int remainingCount) {
    using enum Blueprint::ConstantType;
    return Constant(remainingCount >= 3   ? AttendanceBasicExtraAttendCost1
                    : remainingCount == 2 ? AttendanceBasicExtraAttendCost2
                                          : AttendanceBasicExtraAttendCost3);
}

static void CollectMissedDay(AvatarAttendanceBasic& mine) {
    // On the 20th, a player with 12 days collected and a limit of 20 has missed days to buy. Once
    // the collected days reach the limit, nothing is left to catch up on.
    Need(mine.LastAttendDayNo < mine.CanExtraAttendDayNo, AttendanceBasicResult::BadExtraAttend);
    Need(mine.RemainExtraCount > 0, AttendanceBasicResult::UnderflowRemainExtraCount);
    // The price must be worked out before the count goes down, or the first purchase would cost as
    // much as the second.
    Pay(Crystal, CostOfMissedDay(mine.RemainExtraCount));
    --mine.RemainExtraCount;
    // Raises both numbers together, so they stay equal and the state still means that today's free
    // day is collected. Another missed day can then be bought at once, and the next date opens the
    // following day as usual.
    mine.CanAttendDayNo = ++mine.LastAttendDayNo;
}

static void CollectDayOfMonth(int month, int dayNo, bool isForCrystals) {
    // Must come first, because after midnight it can replace both the calendar and the progress.
    // The check of the month then refuses a client that still shows last month's calendar.
    BeginDay();
    auto mine = Me().AvatarAttendanceBasic;
    Need(month == Me().AttendanceBasic->Month, AttendanceBasicResult::BadMonth);
    auto day =
        Need(Find(Me().AttendanceBasic->DayList, &AttendanceBasicDay::DayNo, dayNo), AttendanceBasicResult::BadDayNo);
    // CollectMissedDay takes no day number and simply advances by one. Without this check the
    // player could get the reward of a different day than the one that was counted.
    Need(dayNo == mine->LastAttendDayNo + 1, AttendanceBasicResult::BadDayNo);
    // The day that is due today costs nothing, even if the client asks to pay for it.
    if (isForCrystals && mine->LastAttendDayNo == mine->CanAttendDayNo)
        CollectMissedDay(*mine);
    else
        CloseDay(*mine, dayNo);
    GainRewards(*day);
    Tell(From<AttendanceBasicChangeState>(mine));
}

RULE(AttendanceBasicAttend) { CollectDayOfMonth(req.Month, req.DayNo, /*isForCrystals=*/false); }
RULE(AttendanceBasicExtraAttend) { CollectDayOfMonth(req.Month, req.DayNo, /*isForCrystals=*/true); }

// CollectDay gives the reward for one day, and CollectLastReward gives the reward for all days. `Change` reports the
// player's progress in the calendar.
template<class Change, class Mine> static void CollectDay(Ref<Mine> mine, int dayNo, Ref<Record> rewards) {
    // Callers pass the result of their search directly, so a day that the calendar doesn't have
    // arrives here as null and is refused before any progress changes.
    Need(rewards, AttendanceEventResult::BadDayNo);
    CloseDay(*mine, dayNo);
    GainRewards(*rewards);
    Tell(From<Change>(mine));
}
template<class Change, class Mine>
static void CollectLastReward(Ref<Mine> mine, size_t dayCount, const Record& rewards) {
    Need(mine->LastAttendDayNo >= int(dayCount), AttendanceEventResult::NotComplete);
    Need(!mine->CompleteRewarded, AttendanceEventResult::AlreadyRewarded);
    // Blocks a second request, and also keeps SendLastReward from mailing the same reward when the
    // calendar ends.
    mine->CompleteRewarded = true;
    GainRewards(rewards);
    Tell(From<Change>(mine));
}

// Refuses if the event has ended. Clients notice its end a little later than the service.
static void NeedStillRunning(DateTime endAt) {
    if (endAt <= Now()) throw Refusal{{"BadEventPeriod", "BadPeriod"}};
}

static AttendanceEvent& NeedFestival(int ref) {
    // The festival may change at midnight, so the reference is checked after BeginDay. A client
    // that still shows the previous festival is refused unless the reference is the same.
    BeginDay();
    Need(ref == Me().AttendanceEvent->AttendanceEventRef, AttendanceEventResult::BadAttendanceEventRef);
    return *Me().AttendanceEvent;
}

RULE(AttendanceEventAttend) {
    // NeedFestival runs BeginDay, so this search must be finished before the next line reads the
    // player's progress. Otherwise the progress could belong to a festival that has just been
    // replaced.
    auto day = Find(NeedFestival(req.AttendanceEventRef).DayList, &AttendanceEventDay::DayNo, req.DayNo);
    CollectDay<AttendanceEventChangeState>(Me().AvatarAttendanceEvent, req.DayNo, day);
}

RULE(AttendanceEventReward) {
    auto& festival = NeedFestival(req.AttendanceEventRef);
    CollectLastReward<AttendanceEventChangeState>(Me().AvatarAttendanceEvent, festival.DayList.size(), festival);
}

static AttendanceComebackEvent& Comeback(int ref) {
    BeginDay();
    // Null if the player has no comeback calendar, or if BeginDay has just ended it.
    auto comeback = Need(Me().AttendanceComebackEvent, AttendanceComebackEventResult::BadAttendanceComebackEventRef);
    Need(ref == comeback->AttendanceComebackEventRef, AttendanceComebackEventResult::BadAttendanceComebackEventRef);
    NeedStillRunning(comeback->EndAt);
    return *comeback;
}

RULE(AttendanceComebackEventAttend) {
    auto day = Find(Comeback(req.AttendanceComebackEventRef).DayList, &AttendanceComebackEventDay::DayNo, req.DayNo);
    CollectDay<AttendanceComebackEventChangeState>(Me().AvatarAttendanceComebackEvent, req.DayNo, day);
}

RULE(AttendanceComebackEventReward) {
    auto& comeback = Comeback(req.AttendanceComebackEventRef);
    CollectLastReward<AttendanceComebackEventChangeState>(
        Me().AvatarAttendanceComebackEvent, comeback.DayList.size(), comeback);
}

static Ref<AvatarAttendanceStarter> Starter(int ref) {
    BeginDay();
    auto mine = Need(Me().AvatarAttendanceStarter, AttendanceStarterResult::BadAttendanceStarterRef);
    Need(ref == mine->AttendanceStarterRef, AttendanceStarterResult::BadAttendanceStarterRef);
    NeedStillRunning(mine->ExpireAt);
    return mine;
}

RULE(AttendanceStarterAttend) {
    // Searches with the reference from the request before it is checked. That does no harm,
    // because Starter refuses any reference but the player's own before CollectDay uses the row.
    auto day = FindRow<Blueprint::AttendanceStarterDay>(
        [&](auto& row) { return row.AttendanceStarter == req.AttendanceStarterRef && row.Day == req.DayNo; });
    CollectDay<AttendanceStarterChangeState>(Starter(req.AttendanceStarterRef), req.DayNo, day);
}

RULE(AttendanceStarterReward) {
    auto mine = Starter(req.AttendanceStarterRef);
    CollectLastReward<AttendanceStarterChangeState>(mine, DaysOfStarter(mine->AttendanceStarterRef),
        *Row<Blueprint::AttendanceStarter>(mine->AttendanceStarterRef));
}
}
