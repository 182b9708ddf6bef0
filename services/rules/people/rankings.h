// What real players have scored in the rankings' categories. The others' scores follow from their numbers and the time.
#pragma once
#include "services/rules/calendar.h"

namespace Rules {
void Score(int64_t player, Blueprint::RankingCategory category, int points); // for today and for all time

inline int64_t ThisWeek() { return DayNo() / 7; } // from Monday on
inline DateTime EndOfWeek() { return StartOfDay((ThisWeek() + 1) * 7); }

constexpr int64_t AllTime = 0; // in place of a day's number
// Of a day before yesterday nothing is left.
int64_t ScoreOf(int64_t player, Blueprint::RankingCategory category, int64_t dayNo = DayNo());
}
