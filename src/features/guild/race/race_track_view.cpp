/*
 * Draws the guilds of a race as ships in lanes, and leads on to the result when the race is over.
 * Load fetches the guilds if needed, and after the race LoadResult also fetches the ranks and
 * rewards before ShowResult opens the result view. ShowTrack sorts the guilds and gives each lane
 * its rank, zone and tickets. Update then scrolls all lanes by one shared offset, which follows
 * the player's ship until the player scrolls. The phase comes from the current GuildRaceWidget, so
 * that screen must exist while the track is in use.
 */
#include "features/guild/race/race_track_view.h"
#include "engine/object/component_type.h"
#include "features/guild/race/guild_race_reward_widget.h"
#include "features/guild/race/guild_race_widget.h"
#include "features/guild/race/race_lists.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/guild_race.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_race_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(RaceTrackView, Component, (), (OnClickRewardView, OnClickLeagueView, OnClickStatisticsView))

static GuildRaceData& RaceOnTrack() { return *DataManager::Instance().MyAvatar->GuildRace; }
static bool IsRaceOver() { return GuildRaceWidget::Current()->Phase() == RacePhase::Rewards; }

// ---- loading and showing the track

void RaceTrackView::Load(Ptr<RaceResultView> result) {
    offset = 0;
    followsShip = true;
    // During the race, a list that hasn't expired is shown without a request. After the race the
    // list is always requested again, since the one in memory may be from before the end.
    if (!IsRaceOver() && Count(RaceOnTrack().RaceInfoList) > 0 && !RaceOnTrack().IsExpiredRaceInfoData())
        return ShowTrack();
    auto requests = WidgetBase::RequestLockOf(object);
    if (requests->TryLock())
        NetworkHelper::SendGuildRaceInfo(RaceOnTrack().CurrentRaceKey())
            ->Unlock(requests)
            ->Then(object, [SELF, result] { IsRaceOver() ? LoadResult(result) : ShowTrack(); });
}

// Called from the response to the first request and takes the same lock again. That works only
// because the first request unlocks before its Then runs.
void RaceTrackView::LoadResult(Ptr<RaceResultView> result) {
    auto& known = *DataManager::Instance().MyAvatar->GuildRaceReward;
    if (Count(known.ResultRecordList) > 0 && known.RaceReward) return ShowResult(result);
    auto requests = WidgetBase::RequestLockOf(object);
    if (requests->TryLock())
        NetworkHelper::SendGuildRaceResultRecord(RaceOnTrack().CurrentRaceKey())
            ->Unlock(requests)
            ->Then(object, [SELF, result] { ShowResult(result); });
}

void RaceTrackView::ShowResult(Ptr<RaceResultView> result) {
    if (!GuildRaceWidget::Current()->IsExpanded()) return; // the player has closed the screen in the meantime
    ShowTrack();
    // Without a reward the result isn't ready to show, so the player gets a notice and leaves the
    // screen.
    if (DataManager::Instance().MyAvatar->GuildRaceReward->RaceReward) return result->Open();
    WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "GuildRace_CalculateNotice");
    UIManager::Instance().ChangeToBasicState();
}

// Returns the guilds by score, highest first. After the race, the service's ranks break ties, because the service knows
// who was first.
static std::vector<Ref<Orvo::GuildRaceInfo>> RankedGuilds() {
    auto own = RaceOnTrack().RaceData;
    auto records = DataManager::Instance().MyAvatar->GuildRaceReward->ResultRecordList;
    std::vector<Ref<Orvo::GuildRaceInfo>> guilds;
    for (auto& guild : RaceOnTrack().RaceInfoList) {
        // The player's own score is updated more often than the list, so it replaces the one in
        // the list. This writes to the shared entry in RaceInfoList, not to a copy.
        if (own && !IsRaceOver() && guild->GuildId == GuildData::Mine()->Id()) guild->Score = own->Score;
        guilds.push_back(guild);
    }
    auto rankOf = [&](auto& guild) {
        auto record = IsRaceOver() ? FindBy(records, &Orvo::GuildRaceResultRecord::GuildId, guild->GuildId) : nullptr;
        // During the race every rank is 0, so guilds with equal scores keep the order of the list,
        // thanks to the stable sort. Afterwards, of two guilds with 560 points, rank 3 comes
        // before rank 4.
        return record ? record->Rank : 0;
    };
    std::ranges::stable_sort(
        guilds, [&](auto& a, auto& b) { return a->Score != b->Score ? a->Score > b->Score : rankOf(a) < rankOf(b); });
    return guilds;
}

// Rank 0 is a guild without points, or an empty lane. With UpMax 2 and DownMin 5, ranks 1 and 2
// rise, 3 and 4 stay, and 5 and below fall. If DownMin is 0, no ranked guild falls.
static RaceZone ZoneOf(int rank, Ref<Blueprint::GuildRaceLeaguePromotion> promotion) {
    if (rank == 0) return RaceZone::Falls;
    if (!promotion) return RaceZone::Stays;
    if (rank <= promotion->UpMax) return RaceZone::Rises;
    return promotion->DownMin && rank >= promotion->DownMin ? RaceZone::Falls : RaceZone::Stays;
}

static List<Ref<Orvo::RewardItem>> TicketsOf(RaceZone zone, Ref<Blueprint::GuildRaceLeaguePromotion> promotion) {
    if (!promotion || zone == RaceZone::Falls) return nullptr;
    return zone == RaceZone::Rises ? promotion->UpRewardTicket : promotion->StayRewardTicket;
}

void RaceTrackView::ShowTrack(bool fliesOn) {
    constexpr float window = 860;
    auto guilds = RankedGuilds();
    // Only guilds with points count. Scores of 1900, 640, 560, 160 and 0 select the promotion row
    // for four guilds, and the fifth guild gets rank 0.
    const auto ranked = std::ranges::count_if(guilds, [](auto& guild) { return guild->Score > 0; });
    auto promotion =
        FindRow<Blueprint::GuildRaceLeaguePromotion>([=](auto& row) { return row.GuildCount == int16_t(ranked); });
    const int places = GuildData::GetGuildConstantInt(Blueprint::GuildConstantType::GuildRaceJoinGuildCountMax);
    // Never shorter than the visible part, so that a low-scoring race still fills the window.
    length = std::max(float(RaceOnTrack().GetMaxValueInRace()), window);
    // Places that no guild has taken get an empty lane, but a list longer than the maximum is
    // still shown in full.
    lanes->SetCellCount(size_t(std::max(places, int(guilds.size()))));
    for (int i = 0; i < int(lanes->Count()); ++i) {
        auto guild = i < int(guilds.size()) ? guilds[size_t(i)] : nullptr;
        const int rank = guild && guild->Score > 0 ? i + 1 : 0;
        const RaceZone zone = ZoneOf(rank, promotion);
        auto lane = lanes->Cell(size_t(i))->Get<RaceLane>();
        lane->Show(guild, rank, zone, length, fliesOn);
        lane->SetTicket(TicketsOf(zone, promotion));
    }
    UpdateRewardBox();
}

// Does nothing before the list is loaded, or when the race is over and the scores are final.
void RaceTrackView::UpdateScore() {
    if (object->Active() && !IsRaceOver() && Count(RaceOnTrack().RaceInfoList) > 0) ShowTrack(/*fliesOn=*/true);
}

void RaceTrackView::Update() {
    constexpr float window = 860, placeOfShip = 400;
    for (size_t i = 0; i < lanes->Count(); ++i) {
        auto lane = lanes->Cell(i)->Get<RaceLane>();
        // Keeps the ship 400 from the left edge where the track allows it. On a track of 1900, a
        // ship at 1000 gives offset 600, one at 300 gives 0, and one at 1800 gives 1040, the end
        // of the track.
        if (followsShip && lane->IsMine())
            offset = std::clamp(lane->ShipDistance() - placeOfShip, 0.0f, std::max(length - window, 0.0f));
    }
    // A second loop, so that lanes above the player's own also get the new offset in the same
    // frame.
    for (size_t i = 0; i < lanes->Count(); ++i) lanes->Cell(i)->Get<RaceLane>()->ScrollTo(offset);
}

void RaceTrackView::Scroll(float units) {
    constexpr float window = 860;
    // Otherwise the next Update would move the track back to the ship. Load turns following on
    // again.
    followsShip = false;
    offset = std::clamp(offset + units, 0.0f, std::max(length - window, 0.0f));
}

void RaceTrackView::ShowGuildTooltip(int64_t guildID, const std::string& name, Ptr<SceneObject> place) {
    guildTip->SetActive(true);
    guildTip->Get<TooltipGuildRaceItem>()->UpdateView(guildID, name, place);
}

// ---- the buttons below the track

void RaceTrackView::UpdateRewardBox() {
    auto race = RaceOnTrack().RaceData;
    int reached = 0, all = 0;
    for (auto [id, row] : Table<Blueprint::GuildRacePointReward>()) {
        // Rewards for higher leagues than the guild's are left out of both numbers. With rows at
        // 100, 500 and 1000 points and a score of 560, the label is "2/3".
        if (row->LeagueLimit > RaceOnTrack().League()) continue;
        ++all;
        reached += race && row->RacePoint <= race->Score;
    }
    bool isCollected = DataManager::Instance().MyAvatar->AvatarGuildRaceOrder->CheckRaceRewardCollectState(
        Orvo::GuildRaceRewardCollectState::ResultRewardCollected);
    boxCount->text = Format("{0}/{1}", reached, all);
    // The mark appears only when there is something to collect: the race is over, at least one
    // reward is reached, and the player hasn't collected it.
    boxMark->SetActive(reached > 0 && IsRaceOver() && !isCollected);
}

void RaceTrackView::OnClickRewardView() { WidgetManager::Instance().Show<GuildRaceRewardWidget>(); }
void RaceTrackView::OnClickLeagueView() { WidgetManager::Instance().Show<GuildRaceLeagueWidget>(); }

void RaceTrackView::OnClickStatisticsView() {
    auto requests = WidgetBase::RequestLockOf(object);
    // The widget opens only after the response, so a click while another request is running opens
    // nothing.
    if (requests->TryLock())
        NetworkHelper::SendGuildRaceOrderMemberStat(RaceOnTrack().CurrentRaceKey())->Unlock(requests)->Then(object, [] {
            WidgetManager::Instance().Show<GuildRaceStatisticsWidget>();
        });
}
