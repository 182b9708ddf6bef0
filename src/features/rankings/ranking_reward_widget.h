#pragma once
#include "engine/ui/element.h"
#include "protocol/names.h"
#include "ui/framework/items/t_item_grid.h"
#include "ui/framework/lists/scroll_grid.h"
#include "ui/framework/popups/popup_base_type1.h"

// What the places of a ranking bring when its turn closes: of players, or of guilds.
class RankingRewardWidget final : public PopupBaseType1 {
public:
    static constexpr char Id[] = "RankingReward Widget";

    // Its opener's: one of the two lists, and the player's or his guild's present place; 0: none.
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

// Some places with the same prizes, as in the piece RankingPrize.
class RankingRewardSlot final : public Component {
public:
    void UpdateView(int rankMin, int rankMax, const TItems& prizes, int myRank);

private:
    Child<SpriteView> background{""}, crown{"Crown"};
    Child<TextLabel> rank{"Rank"};
    Child<TItemGrid> rewards{"Rewards"};
};
