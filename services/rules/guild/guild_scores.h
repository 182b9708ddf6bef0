// The scores of guilds, for their rankings.
#pragma once
#include "services/rules/calendar.h"

namespace Rules {
constexpr int64_t AllWeeks = 0; // instead of a week's number: the total of all weeks

void AddGuildScore(int64_t guild, Blueprint::GuildRankingCategory category, int points);
// Includes the points of simulated members, and never decreases within a week. The last two weeks are kept.
int64_t ScoreOfGuild(int64_t guild, Blueprint::GuildRankingCategory category, int64_t weekNo = WeekNo());
}
