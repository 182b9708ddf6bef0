// Days, and what comes back after some of them.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// Days change at midnight of the machine's time zone, while all moments are kept in UTC.
int64_t DayNo(DateTime at = Now());
DateTime StartOfDay(int64_t dayNo);
inline int64_t WeekNo(DateTime at = Now()) { return DayNo(at) / 7; } // from Monday on
inline DateTime StartOfWeek(int64_t weekNo) { return StartOfDay(weekNo * 7); }

inline constexpr int AgeOfNewTown = 1; // days: so long before its owner's first login lies its TownCreatedAt

// Rows of what runs for a while are written for one turn, and come back for ever.
struct Round {
    int64_t no;     // 0: the turn for which the row is written. Progress of another turn begins anew
    TimeSpan shift; // for all other dates of the row
    DateTime startAt, endAt;
};
Round NextTimeOf(DateTime startAt, DateTime endAt, int cycleInDays);

// The rows of a table take turns, from the first date in it to the last; then the first row comes back.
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

// As it is running, or comes next; also before the row's own dates. Say `cycleInDays` only for what pauses on purpose.
template<class Row> Round NextTimeOf(const Row& row, int cycleInDays = CycleInDays<Row>()) {
    return NextTimeOf(row.StartAt, row.EndAt, cycleInDays);
}
inline bool IsRunning(const Round& round) { return round.startAt <= Now() && Now() < round.endAt; }
}
