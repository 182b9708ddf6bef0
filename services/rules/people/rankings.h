// The scores of real players in the rankings. ranking_rules.cpp calculates those of simulated players.
#pragma once
#include "services/rules/calendar.h"

namespace Rules {
void AddScore(int64_t player, Blueprint::RankingCategory category, int points); // adds to today's and all-time scores

constexpr int64_t AllTime = 0;       // instead of a day's number: the total of all days
constexpr int64_t DaysToCollect = 7; // how long a day's scores are stored, and its prizes can be collected
int64_t ScoreOf(int64_t player, Blueprint::RankingCategory category, int64_t dayNo = DayNo());

int64_t FamePointsOf(int64_t player); // works for simulated players, too

// Returns the row with the prize for a rank in the rankings of players or guilds. Null: there is no prize.
template<class Row, class Category> Ref<Row> PrizeFor(int rank, Category category) {
    return FindRow<Row>(
        [=](auto& row) { return row.Category == category && row.RankMin <= rank && rank <= row.RankMax; });
}
}
