/*
 * Keeps guild points in one stored ranking per week and category, plus one per category for the
 * total of all weeks. Adding points writes to both and drops old weeks on the way. Reading a score
 * adds points computed from the clock for guilds of simulated players, which aren't stored here.
 */
#include "services/rules/guild/guild_scores.h"
#include "protocol/guild_puzzle.h"
#include "services/rules/guild/guild.h"

namespace Rules {
// Week 2900 in category 2 gets the number 29002. AllWeeks is 0, so the totals have numbers below
// 10, which ForgetWeeksBefore must skip.
static int64_t NumberOf(int64_t weekNo, Blueprint::GuildRankingCategory category) {
    return weekNo * 10 + int64_t(category);
}

static void ForgetWeeksBefore(int64_t weekNo) {
    for (int64_t number : StoredNumbers<GuildRanking>())
        if (number >= 10 && number < NumberOf(weekNo, {})) DeleteStored<GuildRanking>(number);
}

void AddGuildScore(int64_t guild, Blueprint::GuildRankingCategory category, int points) {
    const int64_t thisWeek = WeekNo();
    // No record yet means these are the category's first points this week, so old weeks are
    // cleared now. In week 2900, weeks 2898 to 2900 stay.
    if (!FindStored<GuildRanking>(NumberOf(thisWeek, category))) ForgetWeeksBefore(thisWeek - 2);
    for (int64_t week : {AllWeeks, thisWeek}) {
        auto scores = StoredOrNew<GuildRanking>(NumberOf(week, category)).RecordList;
        auto score = Find(scores, &GuildRankingRecord::GuildId, guild);
        if (!score) score = Add(scores, Make<GuildRankingRecord>(/*Rank=*/0, /*Score=*/0, guild));
        score->Score += points;
    }
}

ON(GuildDissolved) {
    for (int64_t number : StoredNumbers<GuildRanking>())
        erase_if(
            FindStored<GuildRanking>(number)->RecordList, [&](auto& score) { return score->GuildId == event.guild; });
}

// Returns the points that a guild founded by simulated players has in addition to its stored ones, and 0 for other
// guilds. Each week, two guilds earn much more experience and race points than usual.
static int64_t ScoreOfSimulatedMembers(int64_t guild, Blueprint::GuildRankingCategory category, int64_t weekNo) {
    constexpr int64_t guildsOfCast = 6, weeksSoFar = 20;
    if (guild > guildsOfCast) return 0;
    constexpr int64_t aWeek[] = {0, 420, 900, 160}; // by category: none, experience, race, puzzle
    constexpr int64_t aKeenWeek[] = {0, 900, 3500, 160};
    const bool isKeen = weekNo != AllWeeks && (guild + weekNo) % 3 == 0;
    // From 60 to 129, and fixed for each guild and category. Guild 1 in category 1 gets 120, so
    // its usual week is 420 * 120 / 100 = 504 points.
    int64_t share = 60 + (guild * 37 + int64_t(category) * 23) % 70; // percent
    int64_t whole = (isKeen ? aKeenWeek : aWeek)[size_t(category)] * share / 100;
    if (weekNo == AllWeeks) return whole * weeksSoFar;
    if (weekNo < WeekNo()) return whole;
    TimeSpan sinceMonday = Now() - StartOfWeek(WeekNo());
    // Grows evenly through the week: of 504 points, 252 count after three and a half days.
    return whole * std::min(sinceMonday.ticks, Days(7).ticks) / Days(7).ticks;
}

int64_t ScoreOfGuild(int64_t guild, Blueprint::GuildRankingCategory category, int64_t weekNo) {
    auto scores = FindStored<GuildRanking>(NumberOf(weekNo, category));
    auto score = scores ? Find(scores->RecordList, &GuildRankingRecord::GuildId, guild) : nullptr;
    return ScoreOfSimulatedMembers(guild, category, weekNo) + (score ? score->Score : 0);
}
}
