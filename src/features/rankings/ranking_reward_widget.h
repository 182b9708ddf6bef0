#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// Lists the rewards that each rank gets when a player ranking or a guild ranking closes.
class RankingRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RankingReward Widget";

    // Set by the code that opens the popup: one of the two lists with its category, and the current rank of the player
    // or of their guild (0: none).
    Blueprint::RankingCategory category = {};
    List<Ref<Orvo::RankingReward>> currentRewards;
    Blueprint::GuildRankingCategory guildCategory = {};
    List<Ref<Orvo::GuildRankingReward>> guildRewards;
    int myRank = 0;

protected:
    void OnSetupView() override;

private:
    std::string Description() const;
    Child<TextLabel> description{"Child/Desc"};
    Child<ScrollGrid> list{"Child/List"};
};

// A row in the RankingRewardWidget: ranks with the same rewards. Its template is RankingPrize in assets/templates.
class RankingRewardSlot final : public Component {
public:
    void UpdateView(int rankMin, int rankMax, const TItems& prizes, int myRank);

private:
    Child<SpriteView> background{""}, crown{"Crown"};
    Child<TextLabel> rank{"Rank"};
    Child<TItemGrid> rewards{"Rewards"};
};
