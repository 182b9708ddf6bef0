// Days, and events that recur after a number of days.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// Days begin at midnight in the machine's time zone, although all times are stored in UTC.
int64_t DayNo(DateTime at = Now());
DateTime StartOfDay(int64_t dayNo);
inline int64_t WeekNo(DateTime at = Now()) { return DayNo(at) / 7; } // weeks begin on Monday
inline DateTime StartOfWeek(int64_t weekNo) { return StartOfDay(weekNo * 7); }

inline constexpr int NewTownAgeInDays = 1; // days from a town's TownCreatedAt to its owner's first login

// One round of an event that recurs forever. The event's row has the dates of only one round. Progress isn't carried
// over to the next round.
struct Round {
    int64_t no;     // 0: the round whose dates are in the row
    TimeSpan shift; // add this to a date in the row to get the date in this round
    DateTime startAt, endAt;
};
Round CurrentOrNextRound(DateTime startAt, DateTime endAt, int cycleInDays);

// Returns the length of the cycle in which the rows of a table take turns. It lasts from the earliest date in the table
// to the latest. Then the first row's turn comes again.
template<class Row> int CycleInDays() {
    DateTime first{DateTime::LastTick}, last;
    for (auto [id, row] : Table<Row>()) {
        DateTime startAt = row->StartAt, endAt = row->EndAt;
        if constexpr (requires { row->ADStartAt; }) startAt = row->ADStartAt;
        if constexpr (requires { row->RewardExpireAt; }) endAt = row->RewardExpireAt;
        first = std::min(first, startAt);
        last = std::max(last, endAt);
    }
    constexpr int64_t oneDay = Days(1).ticks;
    return int(((last - first).ticks + oneDay - 1) / oneDay);
}

// Returns the round that is running now, otherwise the next one. This also works before the dates in the row, as if there
// had been earlier rounds. Pass `cycleInDays` only for an event that pauses on purpose.
template<class Row> Round CurrentOrNextRound(const Row& row, int cycleInDays = CycleInDays<Row>()) {
    return CurrentOrNextRound(row.StartAt, row.EndAt, cycleInDays);
}
inline bool IsRunning(const Round& round) { return round.startAt <= Now() && Now() < round.endAt; }
}
