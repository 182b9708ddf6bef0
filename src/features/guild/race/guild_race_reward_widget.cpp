/*
 * Shows a box for each row of the points table and lets the player collect what they contain.
 * OnUpdateView matches the found rewards to the boxes and, if they can be collected, starts
 * OpenBoxes, which opens the full ones in turn. After a collect request, CanCollectBoxes decides
 * whether the button returns or the widget closes, and the race screen's layout is reset.
 */
#include "features/guild/race/guild_race_reward_widget.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/guild/race/guild_race_widget.h"
#include "foundation/text/format.h"
#include "net/net_message_context.h"
#include "protocol/guild_race.h"
#include "protocol/lookup.h"
#include "requests/guild/guild_race_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "ui/framework/gui_util.h"

COMPONENT(GuildRaceRewardWidget, PopupBaseType1, (), (OnClickReceiveReward))
COMPONENT(RaceBoxReward, Component)

static MyAvatarData& MeAtRaceRewards() { return *DataManager::Instance().MyAvatar; }

static bool CanCollectBoxes() {
    auto screen = GuildRaceWidget::Current();
    return screen && screen->Phase() == RacePhase::Rewards && MeAtRaceRewards().GuildRaceReward->RaceReward &&
           !MeAtRaceRewards().AvatarGuildRaceOrder->CheckRaceRewardCollectState(
               Orvo::GuildRaceRewardCollectState::ResultRewardCollected);
}

void GuildRaceRewardWidget::OnUpdateView() {
    auto known = MeAtRaceRewards().GuildRaceReward->RaceReward;
    auto found = OrEmpty(known ? known->AvatarRewardList : nullptr);
    std::vector<Ref<Blueprint::GuildRacePointReward>> rows;
    for (auto [id, row] : Table<Blueprint::GuildRacePointReward>()) rows.push_back(row);
    boxes->Fill(rows, [&](Ptr<SceneObject> cell, auto& row) {
        // A reward belongs to the row whose ID equals its BoxNo; a row without one gets null, and
        // its box stays empty.
        cell->Get<RaceBoxReward>()->Show(*row, FindBy(found, &Orvo::AvatarGuildRaceReward::BoxNo, int16_t(row->ID)));
    });
    // OpenBoxes shows the button with the first full box, so it stays hidden if none is full.
    collect->SetActive(false);
    if (CanCollectBoxes()) StartRoutine(OpenBoxes());
}

// Empty boxes are skipped without a pause. If only the first and third are full, they open after
// about 0.8 and 1.0 seconds.
Routine GuildRaceRewardWidget::OpenBoxes() {
    YIELD(WaitForSeconds(0.8f));
    for (size_t i = 0; i < boxes->Count(); ++i) {
        auto box = boxes->Cell(i)->Get<RaceBoxReward>();
        if (!box->IsFull()) continue;
        box->OpenUp();
        collect->SetActive(true);
        YIELD(WaitForSeconds(0.2f));
    }
}

void GuildRaceRewardWidget::OnClickReceiveReward() {
    if (!requests->TryLock()) return;
    collect->SetActive(false);
    // The rewards fly from the first box. From the middle, they would cover the guild's rank, which is shown next.
    const Vec2 from = GUIUtil::UIWorldToUIScreenPoint(boxes->Cell(0)->WorldPosition());
    NetworkHelper::SendGuildRaceResultRewardCollect(MeAtRaceRewards().GuildRace->CurrentRaceKey(), from)
        ->Unlock(requests)
        ->Then(object, [SELF] { CanCollectBoxes() ? collect->SetActive(true) : OnClickClose(); })
        ->Then([] {
            // The screen is looked up only now, because it may have closed while the request was
            // running.
            if (auto screen = GuildRaceWidget::Current()) screen->ResetLayout();
        });
}

// ---- a box

static TItem ContentOf(const Orvo::AvatarGuildRaceReward& found) {
    using enum Blueprint::GuildRacePointRewardItemType;
    // Crystals also pass through a Stuff item, which serves only to read their count.
    TItem item = TItem::Of(found.ItemType == Ticket ? TItemType::Ticket : TItemType::Stuff, *found.RewardItem);
    return found.ItemType == Crystal ? TItem::Crystals(item.count) : item;
}

void RaceBoxReward::Show(const Blueprint::GuildRacePointReward& row, Ref<Orvo::AvatarGuildRaceReward> found) {
    auto race = MeAtRaceRewards().GuildRace->RaceData;
    // A box above the guild's league, such as limit 3 in league 2, is locked and stays empty even
    // if a reward was found for it.
    const bool isLocked = row.LeagueLimit > MeAtRaceRewards().GuildRace->League();
    isFull = !isLocked && found;
    locked->SetActive(isLocked);
    reached->SetActive(!isLocked && race && race->Score >= row.RacePoint);
    league->spriteName = Format("RaceLeague{0:D2}", row.LeagueLimit);
    points->text = ToNumberString(row.RacePoint);
    reward->SetActive(false);
    if (isFull) reward->SetItem(ContentOf(*found));
}
