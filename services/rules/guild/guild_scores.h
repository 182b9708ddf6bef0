// What guilds have scored, for their rankings.
#pragma once
#include "services/rules/calendar.h"

namespace Rules {
constexpr int64_t AllWeeks = 0; // in place of a week's number

void ScoreForGuild(int64_t guild, Blueprint::GuildRankingCategory category, int points);
// Those of simulated members belong to it, and never fall within a week. The last two weeks are kept.
int64_t ScoreOfGuild(int64_t guild, Blueprint::GuildRankingCategory category, int64_t weekNo = WeekNo());
}
