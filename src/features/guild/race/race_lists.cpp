/*
 * Fills the two lists from the blueprint table of leagues and from the members' race statistics.
 * Each OnUpdateView() puts its rows in order first and then gives Fill() a function that writes
 * one line. Both mark the player's own line through ShowAsMine() and read the league from the race
 * data on each update.
 */
#include "features/guild/race/race_lists.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "foundation/text/format.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/guild/guild_race_data.h"
#include "ui/framework/pictures/portrait_view.h"

COMPONENT(GuildRaceLeagueWidget, PopupBaseType1)
COMPONENT(GuildRaceStatisticsWidget, PopupBaseType1)

static int MyLeague() { return DataManager::Instance().MyAvatar->GuildRace->League(); }

static void SetLabel(Ptr<SceneObject> line, const char* path, std::string text) {
    line->Find(path)->Get<TextLabel>()->text = std::move(text);
}

static void ShowAsMine(Ptr<SceneObject> line, bool isMine) {
    line->Find("Back")->Get<SpriteView>()->spriteName = isMine ? "RowOn" : "RowBg";
}

void GuildRaceLeagueWidget::OnUpdateView() {
    std::vector<Ref<Blueprint::GuildRaceLeague>> rows; // highest first
    // Inserting at the front reverses the table, so its rows must come lowest league first.
    for (auto [id, row] : Table<Blueprint::GuildRaceLeague>()) rows.insert(rows.begin(), row);
    leagues->Fill(rows, [](Ptr<SceneObject> line, auto& row) {
        ShowAsMine(line, row->ID == MyLeague());
        SetLabel(line, "Name", L10N(row)->Name);
        SetLabel(line, "Orders/Label", ToNumberString(row->OrderCount));
        SetLabel(line, "Boxes/Label", ToNumberString(row->RewardCountMax));
        line->Find("Icon")->Get<SpriteView>()->spriteName = std::string(row->LeagueIcon);
    });
    // Finds the player's league in the reversed list, provided that the IDs run from 1 without
    // gaps: with 5 rows and league 2, index 3 holds ID 2.
    leagues->ScrollToCell(rows.size() - size_t(MyLeague()));
}

void GuildRaceStatisticsWidget::OnUpdateView() {
    struct Entry {
        Ref<Orvo::GuildMember> member;
        Ref<Orvo::GuildRaceOrderMemberStat> stat;
    };
    std::vector<Entry> entries; // without the members who have left
    // A statistic can outlive its member, and the lines below need a member to show.
    for (auto& stat : DataManager::Instance().MyAvatar->GuildRace->GuildRaceOrderMemberStatList)
        if (auto member = GuildData::Mine()->GetMember(stat->AvatarId)) entries.push_back({member, stat});
    // Stable, so members with equal scores keep the order of the statistics.
    std::ranges::stable_sort(entries, [](auto& a, auto& b) { return a.stat->Score > b.stat->Score; });
    auto league = Row<Blueprint::GuildRaceLeague>(MyLeague());
    members->Fill(entries, [league](Ptr<SceneObject> line, auto& entry) {
        auto& member = *entry.member;
        ShowAsMine(line, IsMe(member.MemberId));
        auto portrait = line->Find("User")->Get<PortraitView>();
        portrait->SetHead(member.MemberId, member.MemberHead);
        portrait->SetLevel(member.LevelPoint);
        SetLabel(line, "Name", member.Nickname);
        SetLabel(line, "Grade", StringUtil::GetUIString("Guild_MemberGrade_" + Name(member.MemberGrade)));
        // Without a league row the second number is 0, as in 3/0.
        SetLabel(
            line, "Orders/Label", Format("{0}/{1}", entry.stat->CloseCount, league ? league->OrderCount : int16_t(0)));
        SetLabel(line, "Points/Label", ToNumberString(entry.stat->Score));
    });
}
