/*
 * Fills the rows of the player and guild rankings and names the icon for each category. A row is
 * written completely from the record it is given, so it can be filled again with another one.
 * Players and guilds that can't be identified still keep their rank, but a text takes the place of
 * their name.
 */
#include "features/rankings/ranking_slots.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/lookup.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "ui/framework/gui_util.h"

COMPONENT(RankingSlot, Component)
COMPONENT(RankingGuildSlot, Component)

std::string RankingIcons::Of(Blueprint::RankingCategory category) {
    using enum Blueprint::RankingCategory;
    std::string prefix = "Ranking_TapIc";
    switch (category) {
    case TownVisitor: return prefix + "01Favor";
    case RaftPoint: return prefix + "02Raft";
    case PondFishing: return prefix + "08Fish";
    case LemurScore: return prefix + "13lucky";
    default: return "";
    }
}

std::string RankingIcons::Of(Blueprint::GuildRankingCategory category) {
    using enum Blueprint::GuildRankingCategory;
    std::string prefix = "Ranking_TapIc";
    switch (category) {
    case ExpPoint: return prefix + "10Fam";
    case RacePoint: return prefix + "11Guildrace";
    case PuzzlePoint: return prefix + "12Puzzle";
    default: return "";
    }
}

static const char* RowSprite(bool isMine) { return isMine ? "RowOn" : "RowBg"; }

void RankingSlot::UpdateData(const RankedPlayer& player, const std::string& pointIcon, bool isSelected) {
    auto& data = DataManager::Instance();
    // A level of 0 marks a player about whom nothing is known.
    bool isKnown = player.LevelPoint > 0, isMine = player.AvatarId == data.MyAvatarID;
    constexpr int bestRanks = 10;
    bool isBest = player.Rank <= bestRanks && pointIcon != RankingIcons::Fame;
    // The first match wins: selection, then the ten best, then the player's own row. Another
    // player at rank 3 gets RowRanker, while the local player at rank 3 gets RowOn. In the fame
    // ranking rank 3 isn't special, so another player gets RowBg there.
    background->spriteName = isSelected && isKnown ? "RowSelected"
                             : isBest && !isMine   ? "RowRanker"
                                                   : RowSprite(isMine);
    GUIUtil::SetCrown(crown, player.Rank);
    rank->text = ToNumberString(player.Rank);
    level->text = ToNumberString(player.LevelPoint);
    name->text = isKnown ? player.Nickname : StringUtil::GetUIString("Alert_UnknownUser");
    bool isLive = isMine && pointIcon == RankingIcons::Fame; // shows the current fame: the ranking may be older
    point->text = ToNumberString(isLive ? data.MyAvatar->FamePoint.Get() : player.Score);
    // The parameter hides the member of the same name, hence `this`.
    this->pointIcon->spriteName = pointIcon;
}

void RankingGuildSlot::UpdateData(const Orvo::GuildRankingRecord& guild, Blueprint::GuildRankingCategory category) {
    auto mine = DataManager::Instance().MyAvatar->Guild;
    // The table row for the guild's level gives the member limit. If there is none, the guild
    // counts as unknown.
    auto row = FindRow<Blueprint::Guild>([&](auto& row) { return row.GuildLv == guild.GuildLv; });
    // HasJoinGuild is checked first, so the guild's ID is read only for a player who has one.
    background->spriteName = RowSprite(mine->HasJoinGuild() && mine->Guild->GuildId == guild.GuildId);
    GUIUtil::SetCrown(crown, guild.Rank);
    rank->text = ToNumberString(guild.Rank);
    level->text = ToNumberString(guild.GuildLv);
    name->text = row ? guild.GuildName : StringUtil::GetUIString("Alert_UnknownGuild");
    pointIcon->spriteName = RankingIcons::Of(category);
    point->text = ToNumberString(guild.Score);
    // Set in both directions, because the cell may have shown an unknown guild before.
    for (auto& part : {pointIcon->object, point->object, Ptr<SceneObject>(members)}) part->SetActive(bool(row));
    // With 4 members and a limit of 20, this shows 4/20.
    if (row) memberCount->text = Format("{0}/{1}", guild.MemberCount, row->MemberQty);
}
