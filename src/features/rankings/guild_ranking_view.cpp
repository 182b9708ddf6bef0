/*
 * Shows the guild ranking that the current tab stands for. A tab click leads to
 * SendGuildRankingReqest, which draws a cached ranking at once or fetches it first with the screen
 * locked. Either way SetGuildRankingView reads the result back from the shared ranking data, fills
 * the list and the player's own row, and tells the surrounding RankingWidget what to show about
 * the period. When a weekly turn closes, the same path runs again with the cache ignored.
 */
#include "features/rankings/guild_ranking_view.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/controls.h"
#include "features/guild/my_guild_info_widget.h"
#include "features/rankings/ranking_reward_widget.h"
#include "features/rankings/ranking_widget.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
#include "requests/social/ranking_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/social/ranking_list_data.h"

COMPONENT(GuildRankingView, Component, (), (OnClickGuildSideTab, OnClickMyGuild))

Ptr<RankingWidget> GuildRankingView::Screen() const { return object->GetInParents<RankingWidget>(); }

// The first three tabs are weekly, and the other three all-time.
Blueprint::GuildRankingCategory GuildRankingView::Category() const {
    using enum Blueprint::GuildRankingCategory;
    // In tab order. The remainder maps both halves of the tab bar to the same three: tabs 1 and 4
    // both give RacePoint, and Period tells them apart.
    constexpr Blueprint::GuildRankingCategory categories[] = {ExpPoint, RacePoint, PuzzlePoint};
    return categories[size_t(tabs->Current()) % std::size(categories)];
}

Blueprint::GuildRankingPeriod GuildRankingView::Period() const {
    return tabs->Current() < 3 ? Blueprint::GuildRankingPeriod::Weekly : Blueprint::GuildRankingPeriod::All;
}

// The cache is looked up by category and period, so switching back to a tab already fetched needs
// no request. A guild ID of 0 is sent for a player who hasn't joined a guild.
void GuildRankingView::SendGuildRankingReqest(bool renews) {
    constexpr int RankingQuestions = 1;
    auto& data = DataManager::Instance();
    auto guild = data.MyAvatar->Guild;
    Screen()->SetFAQLink(RankingQuestions);
    myGuild->SetActive(guild->HasGuild());
    if (!renews && data.Ranking->IsCachedGuildRankingData(Category(), Period())) return SetGuildRankingView();
    int64_t guildID = guild->HasJoinGuild() ? guild->Guild->GuildId : 0;
    Screen()
        ->LockScreenDuring(NetworkHelper::SendGuildRankingRecord(guildID, Period(), Category()))
        ->Then(object, [SELF] { SetGuildRankingView(); });
}

Ref<Orvo::GuildRankingRecord> GuildRankingView::MyRecord() const {
    return guildRankData
               ? FindBy(guildRankData->RecordList, &Orvo::GuildRankingRecord::GuildId, guildRankData->MyGuildId)
               : nullptr;
}

// Also runs when there is no data: the list is then filled with no records, no own row is set, and
// no closing time or prizes are shown.
void GuildRankingView::SetGuildRankingView() {
    // Indexed by the category's enum value, not by the tab, so the order here has to follow the
    // enum.
    constexpr const char* descriptions[] = {"", "Ranking_Family_Desc1", "Ranking_Family_Desc3", "Ranking_Family_Desc2"};
    guildRankData = DataManager::Instance().Ranking->GetGuildRankingData(Category(), Period());
    auto records = guildRankData ? OrEmpty(guildRankData->RecordList) : New<List<Ref<Orvo::GuildRankingRecord>>>();
    list->Fill(records, [category = Category()](Ptr<SceneObject> cell, Ref<Orvo::GuildRankingRecord> guild) {
        cell->Get<RankingGuildSlot>()->UpdateData(*guild, category);
        cell->Get<PushButton>()->onClick = [guild] {
            if (guild->GuildLv > 0) MyGuildInfoWidget::ShowGuild(guild->GuildId);
        };
    });
    auto mine = MyRecord();
    // Position in the list, which is not the guild's rank. It stays -1 if the guild isn't listed,
    // and PinnedRow then hides its copy.
    int own = -1;
    for (int i = 0; i < int(records.size()); ++i)
        if (records[i] == mine) own = i;
    if (mine) mySlot->UpdateData(*mine, Category());
    pinnedRow->SetOwnRow(own);
    pinnedRow->ScrollToOwnRow();

    // All-time rankings have no turn that closes, so they get an empty time and no prizes.
    bool isWeekly = guildRankData && Period() == Blueprint::GuildRankingPeriod::Weekly;
    Screen()->ShowPeriodInfo({
        .text = StringUtil::GetUIString(descriptions[size_t(Category())]),
        .icon = RankingIcons::Of(Category()),
        .closesAt = isWeekly ? guildRankData->TurnCloseAt : DateTime(),
        .onClosed = [SELF] { SendGuildRankingReqest(/*renews=*/true); },
        .hasPrizes = isWeekly,
    });
}

// Uses the ranking drawn last, so the rewards are null before one has been fetched. A rank of 0
// means that the player's guild isn't listed.
void GuildRankingView::FillRewardPopup(RankingRewardWidget& prizes) const {
    prizes.guildCategory = Category();
    prizes.guildRewards = guildRankData ? guildRankData->RankingRewardList : nullptr;
    prizes.myRank = MyRecord() ? MyRecord()->Rank : 0;
}

void GuildRankingView::OnClickMyGuild() {
    auto guild = DataManager::Instance().MyAvatar->Guild;
    if (guild->HasGuild()) MyGuildInfoWidget::ShowGuild(guild->Guild->GuildId);
}
