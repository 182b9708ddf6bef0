/*
 * Shows how the guild did in a finished race and offers the player the tickets for its rank. Open
 * fills the labels through Show, which asks TicketFor whether there is a ticket, and then hides
 * the view again if the rank reward is already collected. Nothing is cached here: each step reads
 * the shared player data, so GuildRaceReward and its RaceReward must be loaded before Open is
 * called.
 */
#include "features/guild/race/race_result_view.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/guild/race/guild_race_reward_widget.h"
#include "net/net_message_context.h"
#include "protocol/guild_race.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_race_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "ui/framework/widget_manager.h"

COMPONENT(RaceResultView, Component, (), (Hide, OnClickReceiveRaceReward))

using Orvo::GuildRaceRewardCollectState;
using Orvo::GuildRaceUpDown;

static MyAvatarData& MeInRaceResult() { return *DataManager::Instance().MyAvatar; }
static bool HasCollected(GuildRaceRewardCollectState reward) {
    return MeInRaceResult().AvatarGuildRaceOrder->CheckRaceRewardCollectState(reward);
}

void RaceResultView::Open() {
    Show();
    // The two rewards are collected separately. A player who has collected the rank reward can
    // still get the widget for the other one, without this view behind it.
    SetActive(!HasCollected(GuildRaceRewardCollectState::RankRewardCollected));
    if (Count(MeInRaceResult().GuildRaceReward->RaceReward->AvatarRewardList) > 0 &&
        !HasCollected(GuildRaceRewardCollectState::ResultRewardCollected))
        WidgetManager::Instance().Show<GuildRaceRewardWidget>();
}

// Returns the ticket for a guild that rises or stays in its league, otherwise null. No guild can rise from the highest
// league, but its best ones still get the tickets for rising.
static Ref<Orvo::RewardItem> TicketFor(int ownRank) {
    auto& result = *MeInRaceResult().GuildRaceReward;
    auto promotion = Row<Blueprint::GuildRaceLeaguePromotion>(result.RaceLeaguePromotionRefID);
    const GuildRaceUpDown move = result.RaceReward->RaceUpDown;
    if (!promotion || (move != GuildRaceUpDown::Up && move != GuildRaceUpDown::Stay)) return nullptr;
    // Compares the league's number with the number of leagues, which relies on leagues being
    // numbered from 1 without gaps.
    const bool isHighest = MeInRaceResult().GuildRace->League() == int(Table<Blueprint::GuildRaceLeague>().size());
    const bool isAmongBest = ownRank >= promotion->UpMin && ownRank <= promotion->UpMax;
    // With UpMin 1 and UpMax 3, a guild that stays in the highest league at rank 2 gets
    // UpRewardTicket, and at rank 4 StayRewardTicket.
    auto tickets = move == GuildRaceUpDown::Up || (isHighest && isAmongBest) ? promotion->UpRewardTicket
                                                                             : promotion->StayRewardTicket;
    return Count(tickets) > 0 ? tickets[0] : nullptr;
}

void RaceResultView::Show() {
    auto records = MeInRaceResult().GuildRaceReward->ResultRecordList;
    auto own = FindBy(records, &Orvo::GuildRaceResultRecord::GuildId, GuildData::Mine()->Id());
    // Rank 0 means that the guild has no record in the result. It is shown as "-".
    const int ownRank = own ? own->Rank : 0;
    league->text = L10N(Row<Blueprint::GuildRaceLeague>(MeInRaceResult().GuildRace->League()))->Name;
    rank->text = ownRank > 0 ? std::to_string(ownRank) : "-";
    outcome->text =
        StringUtil::GetUIString("GuildRace_Outcome_" + Name(MeInRaceResult().GuildRaceReward->RaceReward->RaceUpDown));
    auto ticket = TicketFor(ownRank);
    // Either there is a ticket to receive now or later, or there is only something to confirm. The
    // two sets of buttons never show together.
    empty->SetActive(!ticket);
    confirm->SetActive(!ticket);
    reward->SetActive(bool(ticket));
    receive->SetActive(bool(ticket));
    later->SetActive(bool(ticket));
    if (ticket) reward->SetItem(TItem::Of(TItemType::Ticket, *ticket));
}

// A click while another request holds the lock does nothing. The view hides only on success, so it
// stays open if the request fails.
void RaceResultView::OnClickReceiveRaceReward() {
    auto requests = WidgetBase::RequestLockOf(object);
    if (requests->TryLock())
        NetworkHelper::SendGuildRaceRankRewardCollect(MeInRaceResult().GuildRace->CurrentRaceKey())
            ->Unlock(requests)
            ->OnSuccess(object, [SELF] { Hide(); });
}
