// What real players have scored in the rankings' categories. The others' scores follow from their numbers and the time.
#pragma once
#include "services/rules/calendar.h"

namespace Rules {
void Score(int64_t player, Blueprint::RankingCategory category, int points); // for today and for all time

constexpr int64_t AllTime = 0;       // in place of a day's number
constexpr int64_t DaysToCollect = 2; // after a day: so long its prizes can be fetched, and its scores are kept
int64_t ScoreOf(int64_t player, Blueprint::RankingCategory category, int64_t dayNo = DayNo());

int64_t FamePointsOf(int64_t player); // of anybody, also of the cast

// What a place earns in the rankings of players or of guilds, as the rows tell; null: nothing.
template<class Row, class Category> Ref<Row> PrizeFor(int rank, Category category) {
    return FindRow<Row>(
        [=](auto& row) { return row.Category == category && row.RankMin <= rank && rank <= row.RankMax; });
}
}
