// The rows in the rankings' lists.
#pragma once
#include "engine/ui/element.h"
#include "features/rankings/player_ranking.h"
#include "ui/framework/items/t_item_grid.h"

namespace RankingIcons { // icons for what each ranking counts
constexpr char Fame[] = "Ranking_TapIc09Fame";
std::string Of(Blueprint::RankingCategory category);
std::string Of(Blueprint::GuildRankingCategory category);
}

// A player's row. Its template is the RankedPlayer piece in assets/templates.
class RankingSlot final : public Component {
public:
    void UpdateData(const RankedPlayer& player, const std::string& pointIcon, bool isSelected);

private:
    Child<SpriteView> background{""}, crown{"Crown"}, pointIcon{"PointIcon"};
    Child<TextLabel> rank{"Rank"}, level{"Level/Value"}, name{"Name"}, point{"Point"};
};

// A guild's row. Its template is the RankedGuild piece in assets/templates.
class RankingGuildSlot final : public Component {
public:
    void UpdateData(const Orvo::GuildRankingRecord& guild, Blueprint::GuildRankingCategory category);

private:
    Child<SpriteView> background{""}, crown{"Crown"}, pointIcon{"PointIcon"};
    Child<SceneObject> members{"Members"};
    Child<TextLabel> rank{"Rank"}, level{"Level/Value"}, name{"Name"}, point{"Point"}, memberCount{"Members/Label"};
};
