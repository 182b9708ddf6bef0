/*
 * Fills a popup with the prizes of a ranking, one row for each range of ranks. The opener sets the
 * fields beforehand, since they are read once, in OnSetupView. If currentRewards is set, it
 * decides both the description and the rows, and the guild fields are ignored.
 */
#include "features/rankings/ranking_reward_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/guild_puzzle.h"
#include "protocol/list_search.h"
#include "protocol/ranking.h"
#include "ui/framework/gui_util.h"

COMPONENT(RankingRewardWidget, PopupBaseType1)
COMPONENT(RankingRewardSlot, Component)

std::string RankingRewardWidget::Description() const {
    // Both tables are indexed by the number of the enum value, so their order must match the
    // enums. Index 2 gives the raft text, and an empty entry gives an empty description. A
    // category with a higher number needs a new entry.
    constexpr const char* ofPlayers[] = {"", "Ranking_Reward_Visitor_Desc", "Ranking_Reward_Raft_Desc",
        "Ranking_Reward_PondFish_Desc", "", "Ranking_Reward_Lemur_Desc"};
    constexpr const char* ofGuilds[] = {
        "", "Ranking_Reward_Guild_Exp_Desc", "Ranking_Reward_Guild_Race_Desc", "Ranking_Reward_Guild_Puzzle_Desc"};
    std::string key = currentRewards ? ofPlayers[size_t(category)] : ofGuilds[size_t(guildCategory)];
    return key.empty() ? "" : StringUtil::GetUIString(key);
}

template<class Reward> static TItems MoneyOf(const Reward& reward) {
    return TItems()
        .Add(TItem::Coins(reward.Coin))
        .Add(TItem::Crystals(reward.Crystal))
        .Add(TItem::Hearts(reward.Heart));
}

static TItems PrizesOf(const Orvo::RankingReward& reward) {
    return MoneyOf(reward)
        .Add(TItemType::Equipment, reward.Equipment)
        .Add(TItemType::Furniture, reward.Furniture)
        .Add(TItemType::Stuff, reward.Stuff);
}

static TItems PrizesOf(const Orvo::GuildRankingReward& reward) {
    return MoneyOf(reward).Add(TItemType::Ticket, reward.Ticket).Add(TItemType::Stuff, reward.Stuff);
}

void RankingRewardWidget::OnSetupView() {
    UseBackscreen();
    description->text = Description();
    auto show = [myRank = myRank](Ptr<SceneObject> cell, auto& reward) {
        cell->Get<RankingRewardSlot>()->UpdateView(reward->RankMin, reward->RankMax, PrizesOf(*reward), myRank);
    };
    if (currentRewards)
        list->Fill(currentRewards, show);
    else
        list->Fill(OrEmpty(guildRewards), show);
}

void RankingRewardSlot::UpdateView(int rankMin, int rankMax, const TItems& prizes, int myRank) {
    // The row with the player's rank is highlighted: rank 7 lights the row for 4 to 10. Rank 0
    // lights none as long as the ranges start at 1.
    background->spriteName = rankMin <= myRank && myRank <= rankMax ? "RowOn" : "RowBg";
    GUIUtil::SetCrown(crown, rankMin);
    rank->text = StringUtil::GetUIString(
        "Ranking_Rank", rankMin == rankMax ? std::to_string(rankMin) : Format("{0} - {1}", rankMin, rankMax));
    rewards->SetItems(prizes);
}
