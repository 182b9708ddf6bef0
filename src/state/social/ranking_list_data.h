#pragma once
#include "protocol/names.h"
#include <map>

// The rankings, as last fetched. IsCached... returns true until the ranking expires. Get... returns even an expired
// ranking, or null if there is none. Get...Reward can only be called if there is one.
class RankingListData final : public Obj {
public:
    using Category = Blueprint::RankingCategory;
    using Period = Blueprint::RankingPeriod;
    using GuildCategory = Blueprint::GuildRankingCategory;
    using GuildPeriod = Blueprint::GuildRankingPeriod;

    void SetRankingData(Category category, Period period, Ref<Orvo::Ranking> data);
    bool IsCachedRankingData(Category category, Period period) const;
    Ref<Orvo::Ranking> GetRankingData(Category category, Period period) const;
    List<Ref<Orvo::RankingReward>> GetRankingReward(Category category, Period period) const;

    Ref<Orvo::FameRanking> fameRankingData;
    bool IsCachedFameRankingData() const;

    void SetFameHallData(int index, Ref<Orvo::FameHall> data) { cacheFameHallDic[index] = std::move(data); }
    bool IsCachedFameHallData(int index) const;
    Ref<Orvo::FameHall> GetFameHallData(int index) const { return At(cacheFameHallDic, index); }

    void SetGuildRankingData(GuildCategory category, GuildPeriod period, Ref<Orvo::GuildRanking> data);
    bool IsCachedGuildRankingData(GuildCategory category, GuildPeriod period) const;
    Ref<Orvo::GuildRanking> GetGuildRankingData(GuildCategory category, GuildPeriod period) const;
    List<Ref<Orvo::GuildRankingReward>> GetGuildRankingReward(GuildCategory category, GuildPeriod period) const;
    void ClearGuildCachedData();

private:
    std::map<Category, Ref<Orvo::Ranking>> cachedDayTab, cachedAllTab;
    std::map<int, Ref<Orvo::FameHall>> cacheFameHallDic; // keyed by hall number
    std::map<GuildCategory, Ref<Orvo::GuildRanking>> cachedWeekGuild, cachedAllGuild;
};
