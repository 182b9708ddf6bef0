/*
 * Keeps the fetched rankings in maps, one map for each period, and decides by server time whether
 * a ranking can still be shown without a new request. The setters replace an entry whole, the
 * getters look it up whatever its age, and the IsCached... methods pass what the getter finds to
 * one shared check.
 */
#include "state/social/ranking_list_data.h"
#include "core/game/server_clock.h"
#include "protocol/achievement.h"
#include "protocol/guild_puzzle.h"
#include "protocol/ranking.h"

// False for null, so a ranking that was never fetched and one that has expired both lead to a
// request. At the very moment of ExpireAt it already counts as expired.
template<class Response> static bool IsFreshRanking(const Ref<Response>& response) {
    return response && response->ExpireAt > ServerClock->Now();
}

// Storing null makes the ranking count as not cached.
void RankingListData::SetRankingData(Category category, Period period, Ref<Orvo::Ranking> data) {
    auto& rankings = period == Period::Daily ? cachedDayTab : cachedAllTab;
    rankings[category] = data;
}

bool RankingListData::IsCachedRankingData(Category category, Period period) const {
    return IsFreshRanking(GetRankingData(category, period));
}

Ref<Orvo::Ranking> RankingListData::GetRankingData(Category category, Period period) const {
    return At(period == Period::Daily ? cachedDayTab : cachedAllTab, category);
}

List<Ref<Orvo::RankingReward>> RankingListData::GetRankingReward(Category category, Period period) const {
    return GetRankingData(category, period)->RankingRewardList;
}

bool RankingListData::IsCachedFameRankingData() const { return IsFreshRanking(fameRankingData); }

bool RankingListData::IsCachedFameHallData(int index) const { return IsFreshRanking(GetFameHallData(index)); }

void RankingListData::SetGuildRankingData(GuildCategory category, GuildPeriod period, Ref<Orvo::GuildRanking> data) {
    if (period == GuildPeriod::Weekly) cachedWeekGuild[category] = data;
    if (period == GuildPeriod::All) cachedAllGuild[category] = data;
}

bool RankingListData::IsCachedGuildRankingData(GuildCategory category, GuildPeriod period) const {
    return IsFreshRanking(GetGuildRankingData(category, period));
}

Ref<Orvo::GuildRanking> RankingListData::GetGuildRankingData(GuildCategory category, GuildPeriod period) const {
    return At(period == GuildPeriod::Weekly ? cachedWeekGuild : cachedAllGuild, category);
}

List<Ref<Orvo::GuildRankingReward>> RankingListData::GetGuildRankingReward(
    GuildCategory category, GuildPeriod period) const {
    return GetGuildRankingData(category, period)->RankingRewardList;
}

// Drops both periods at once. The players' own rankings and the fame halls stay.
void RankingListData::ClearGuildCachedData() {
    cachedWeekGuild.clear();
    cachedAllGuild.clear();
}
