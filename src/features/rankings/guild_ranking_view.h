#pragma once
#include "features/rankings/pinned_row.h"
#include "features/rankings/ranking_slots.h"
#include "ui/framework/buttons/tab_bar.h"
#include "ui/framework/lists/recycling_grid.h"

class RankingRewardWidget;
class RankingWidget;

// The guild rankings: by experience, race or puzzle, either weekly or all-time.
class GuildRankingView final : public Component {
public:
    void SendGuildRankingReqest(bool renews = false); // `renews`: ignores the cached ranking
    void FillRewardPopup(RankingRewardWidget& prizes) const;

    void OnClickGuildSideTab() { SendGuildRankingReqest(); }
    void OnClickMyGuild();

private:
    Ptr<RankingWidget> Screen() const;
    Blueprint::GuildRankingCategory Category() const;
    Blueprint::GuildRankingPeriod Period() const;
    void SetGuildRankingView();
    Ref<Orvo::GuildRankingRecord> MyRecord() const; // null: the player's guild isn't listed

    Ref<Orvo::GuildRanking> guildRankData; // null: it couldn't be fetched

    Child<TabBar> tabs{"Tabs"};
    Child<RecyclingGrid> list{"List"};
    Child<PinnedRow> pinnedRow{""};
    Child<RankingGuildSlot> mySlot{"Mine"};
    Child<SceneObject> myGuild{"MyGuild"};
};
