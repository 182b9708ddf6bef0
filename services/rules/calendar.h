// Days, and what comes back after some of them.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// Days change at midnight of the machine's time zone, while all moments are kept in UTC.
int64_t DayNo(DateTime at = Now());
DateTime StartOfDay(int64_t dayNo);
inline int64_t WeekNo(DateTime at = Now()) { return DayNo(at) / 7; } // from Monday on
inline DateTime StartOfWeek(int64_t weekNo) { return StartOfDay(weekNo * 7); }

// Rows of what runs for a while are written for one turn, and come back for ever.
struct Round {
    int64_t no;     // 0: the turn for which the row is written. Progress of another turn begins anew
    TimeSpan shift; // for all other dates of the row
    DateTime startAt, endAt;
};
Round NextTimeOf(DateTime startAt, DateTime endAt, int cycleInDays);

// As it is running, or comes next; also before the row's own dates. A cycle lasts from the first start to the last end in
// the row's table, so that its rows take turns.
template<class Row> Round NextTimeOf(const Row& row, int cycleInDays) {
    return NextTimeOf(row.StartAt, row.EndAt, cycleInDays);
}
inline bool IsRunning(const Round& round) { return round.startAt <= Now() && Now() < round.endAt; }
}
