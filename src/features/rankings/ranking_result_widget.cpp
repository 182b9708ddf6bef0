/*
 * Turns the result records of closed rankings into the rows of a popup, and collects a row's
 * reward when its button is clicked. The popup keeps both lists and rebuilds the rows from them
 * whenever they are replaced or a record in them changes. A row holds its record, because the
 * click needs the turn and category from it. The collected mark comes from the record and not from
 * the click, so it changes only when the popup's update functions are called.
 */
#include "features/rankings/ranking_result_widget.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/rankings/ranking_slots.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/list_search.h"
#include "protocol/ranking.h"
#include "requests/social/ranking_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "ui/framework/gui_util.h"

COMPONENT(RankingResultWidget, PopupBaseType1)
COMPONENT(RankingResultSlot, Component, (), (OnClickCollect))

void RankingResultWidget::SetResults(
    List<Ref<Orvo::RankingResultRecord>> players, List<Ref<Orvo::GuildRankingResultRecord>> guilds) {
    lastRankingResult = players;
    guildRankingResult = guilds;
    // Until the popup is set up, the lists are only stored, and OnSetupView builds the rows from
    // them.
    if (State() != Undefined) ResetLayout();
}

void RankingResultWidget::OnSetupView() {
    UseBackscreen();
    ResetLayout();
}

void RankingResultWidget::ResetLayout() {
    // Each row is a function that fills a cell, so that two unrelated record types can share one
    // list. Players' results come first, then the guild's.
    std::vector<Action<Ptr<RankingResultSlot>>> rows;
    for (auto& record : OrEmpty(lastRankingResult))
        if (record->RankingReward) rows.push_back([record](auto row) { row->UpdateView(record); });
    for (auto& record : OrEmpty(guildRankingResult))
        if (record->RankingReward) rows.push_back([record](auto row) { row->UpdateGuildView(record); });
    list->Fill(rows, [](Ptr<SceneObject> cell, auto& show) { show(cell->Get<RankingResultSlot>()); });
}

void RankingResultWidget::SetRankingResultState(
    int64_t turnId, Blueprint::RankingCategory category, Orvo::RankingRewardCollectState state) {
    // Both values have to match, because one turn ID may occur in several categories.
    for (auto& record : OrEmpty(lastRankingResult))
        if (record->TurnId == turnId && record->Category == category) record->RewardCollectState = state;
    ResetLayout();
}

void RankingResultWidget::UpdateGuildRankingState(int64_t rewardTurnId, Blueprint::GuildRankingCategory category) {
    for (auto& record : OrEmpty(guildRankingResult))
        if (record->Category == category) record->RewardTurnId = rewardTurnId;
    ResetLayout();
}

// ---- a row

static const char* TitleOf(Blueprint::RankingCategory category) {
    using enum Blueprint::RankingCategory;
    switch (category) {
    case TownVisitor: return "Ranking_CategoryVisitor";
    case RaftPoint: return "Ranking_CategoryRaft";
    case PondFishing: return "Ranking_CategoryPondFish";
    default: return "Ranking_CategoryLemur";
    }
}

static const char* TitleOf(Blueprint::GuildRankingCategory category) {
    using enum Blueprint::GuildRankingCategory;
    switch (category) {
    case ExpPoint: return "Ranking_Upgrade_Week";
    case RacePoint: return "Ranking_GuildRace_Week";
    default: return "Ranking_Puzzle_Week";
    }
}

void RankingResultSlot::Awake() {
    Component::Awake();
    // The button follows the lock, so it is disabled while the row's own request is pending.
    requests->Lock.Subscribe(this, [this](bool isLocked) { button->enableButton = !isLocked; });
}

void RankingResultSlot::Show(const std::string& iconName, const char* textKey, int place, bool isCollected) {
    icon->spriteName = iconName;
    label->text = StringUtil::GetUIString(textKey);
    rank->text = StringUtil::GetUIString("Ranking_Rank", std::to_string(place));
    GUIUtil::SetCrown(crown, place);
    button->SetActive(!isCollected);
    check->SetActive(isCollected);
}

void RankingResultSlot::UpdateView(Ref<Orvo::RankingResultRecord> record) {
    rankRecord = record;
    // OnClickCollect picks the request by which record is set, so the other one has to be cleared.
    guildRecord = nullptr;
    Show(RankingIcons::Of(record->Category), TitleOf(record->Category), record->Rank,
        record->RewardCollectState == Orvo::RankingRewardCollectState::Collected);
}

void RankingResultSlot::UpdateGuildView(Ref<Orvo::GuildRankingResultRecord> record) {
    rankRecord = nullptr;
    guildRecord = record;
    // Guild records have no collect state here: the reward counts as collected once RewardTurnId
    // equals the record's TurnId.
    Show(RankingIcons::Of(record->Category), TitleOf(record->Category), record->Rank,
        record->RewardTurnId == record->TurnId);
}

void RankingResultSlot::OnClickCollect() {
    // A second click during a pending request ends here, so the reward is requested once.
    if (!requests->TryLock()) return;
    Vec2 place = GUIUtil::UIWorldToUIScreenPoint(object->WorldPosition());
    auto guild = DataManager::Instance().MyAvatar->Guild;
    auto request = rankRecord
                       ? NetworkHelper::SendRankingRewardCollect(rankRecord->Category, rankRecord->TurnId, place)
                       : NetworkHelper::SendGuildRankingRewardCollect(guild->HasJoinGuild() ? guild->Guild->GuildId : 0,
                             guildRecord->TurnId, guildRecord->Category, place);
    request->Unlock(requests);
}
