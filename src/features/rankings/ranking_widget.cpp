/*
 * Runs the ranking screen: it switches between the player rankings, the guild rankings and the
 * hall of fame, and shows the turn line that the rankings share. A countdown on that line tells
 * the open tab when its turn has closed, then asks the server for results. Results are also
 * requested when the screen opens, and a popup appears if a reward waits. The time of that request
 * and any reward still waiting decide on closing whether the "new" mark stays and when it returns.
 */
#include "features/rankings/ranking_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/rankings/ranking_result_widget.h"
#include "features/rankings/ranking_reward_widget.h"
#include "net/net_message_context.h"
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/list_search.h"
#include "protocol/lookup.h"
#include "protocol/ranking.h"
#include "requests/social/ranking_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/guild/guild_data.h"
#include "state/session/player_local_data.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/previews/look_views.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(RankingWidget, PopupBaseType1, (), (OnClickTab, OnClickReward))

void RankingWidget::OnSetupView() {
    waitPanel->Bind(requests->Lock.AsStream());
    // The tab is selected before ShowTab runs, because ShowTab goes by the current tab.
    tabs->Select(int(startTab));
    ShowTab();
    RequestResults();
}

void RankingWidget::OnClickTab() { ShowTab(); }

void RankingWidget::ShowTab() {
    bool isHall = Tab() == UIRankingTab::FameHall, isGuild = Tab() == UIRankingTab::Guild;
    // LookViews renders the figures in the hall, so hiding the panel alone wouldn't stop them.
    LookViews::Instance().ClearAllFameHallLookView();
    fameHall->SetActive(isHall);
    guilds->SetActive(isGuild);
    players->SetActive(!isHall && !isGuild);
    turn->SetActive(!isHall);
    // Otherwise the countdown of the previous tab would keep writing to the turn line, and would
    // call that tab's onClosed at the end.
    StopAllRoutines(); // stops the countdown
    if (isHall) return fameHall->RefreshFameHall();
    if (isGuild) return guilds->SendGuildRankingReqest();
    players->SelectRanking(Tab());
}

Ref<NetMessageContext> RankingWidget::LockScreenDuring(Ref<NetMessageContext> request) {
    requests->TryLock(); // may fail, because another request can be pending when the turn has just closed
    return request->Unlock(requests);
}

// ---- the current turn

void RankingWidget::ShowPeriodInfo(TurnLine line) {
    turnText->text = line.text;
    turnIcon->spriteName = line.icon;
    // Cleared here, because no countdown starts for a turn that has already closed, and the old
    // time would remain.
    turnTime->text = "";
    rewardButton->SetActive(line.hasPrizes);
    // A view may call this again for a new turn, and two countdowns would overwrite each other's
    // text.
    StopAllRoutines();
    if (line.closesAt > ServerClock->Now()) StartRoutine(CountDownToPeriodEnd(line.closesAt, line.onClosed));
}

Routine RankingWidget::CountDownToPeriodEnd(DateTime closesAt, Action<> onClosed) {
    DateTime surelyClosedAt = closesAt + Seconds(0.9); // before that, the server might send the same turn again
    while (surelyClosedAt > ServerClock->Now()) {
        turnTime->text = StringUtil::GetUIString(
            "Ranking_RemainTime", StringUtil::GetShortTimeSpanString(surelyClosedAt - ServerClock->Now()));
        // The clock is read again on each pass, so late wake-ups don't add up. The end may be
        // noticed up to about a second late.
        YIELD(WaitForRealSeconds(1));
    }
    turnTime->text = "";
    onClosed();
    // The turn that has just closed may have brought a reward.
    RequestResults();
}

// ---- results of closed turns

void RankingWidget::RequestResults() {
    // Shared by both replies, which may arrive in either order. A reply without a list keeps the
    // earlier results. ShowResults passes on both lists each time, so the second reply completes a
    // popup opened by the first.
    auto take = [SELF](auto& last, auto results) {
        if (!results) return;
        last = results;
        if (HasReward()) ShowResults();
    };
    auto lastRequest = NetworkHelper::SendRankingResultRecord()->OnSuccess(object,
        [SELF, take](Ref<Orvo::RankingResultRecordAck> ack) { take(lastRankingResult, ack->ResultRecordList); });
    // From here on, lastRequest is the guild request if the player has a guild, otherwise still
    // the player request.
    auto guild = DataManager::Instance().MyAvatar->Guild;
    if (guild->HasJoinGuild())
        lastRequest = NetworkHelper::SendGuildRankingResultRecord(guild->Guild->GuildId)
                          ->OnSuccess(object, [SELF, take](Ref<Orvo::GuildRankingResultRecordAck> ack) {
                              take(lastGuildRankingResult, ack->ResultRecordList);
                          });
    // The time is taken when the requests are sent, not when the reply comes, so a turn that
    // closes in between isn't counted as looked at.
    lastRequest->Then(object, [SELF, now = ServerClock->Now()] { lookedForRewardsAt = now; });
}

bool RankingWidget::HasReward() const {
    auto waits = [](auto& result) {
        return result->RankingReward && result->RewardCollectState == Orvo::RankingRewardCollectState::Pending;
    };
    // Guild results wait until RewardTurnId reaches their turn: turn 12 with RewardTurnId 11
    // waits, with 12 it is collected.
    auto guildWaits = [](auto& result) { return result->RankingReward && result->TurnId != result->RewardTurnId; };
    return std::ranges::any_of(OrEmpty(lastRankingResult), waits) ||
           std::ranges::any_of(OrEmpty(lastGuildRankingResult), guildWaits);
}

void RankingWidget::ShowResults() {
    auto fill = [SELF](Ptr<RankingResultWidget> results) {
        results->SetResults(lastRankingResult, lastGuildRankingResult);
    };
    // An open popup is refilled, so that no second one appears.
    if (auto results = WidgetManager::Instance().Get<RankingResultWidget>()) return fill(results);
    WidgetManager::Instance().Show<RankingResultWidget>(fill);
}

void RankingWidget::SetRankingResultState(
    int64_t turnId, Blueprint::RankingCategory category, Orvo::RankingRewardCollectState state) {
    // HasReward reads these records, so without this change the reward button would keep opening
    // the results, and the "new" mark would stay after closing.
    for (auto& result : OrEmpty(lastRankingResult))
        if (result->TurnId == turnId && result->Category == category) result->RewardCollectState = state;
}

void RankingWidget::SetGuildRankingResultState(
    int64_t rewardTurnId, Blueprint::GuildRankingCategory category, Blueprint::GuildRankingPeriod period) {
    for (auto& result : OrEmpty(lastGuildRankingResult))
        if (result->Category == category && result->Period == period) result->RewardTurnId = rewardTurnId;
}

void RankingWidget::OnClickReward() {
    // A waiting reward takes precedence over the list of prizes.
    if (HasReward()) return ShowResults();
    WidgetManager::Instance().Show<RankingRewardWidget>([SELF](auto prizes) {
        if (Tab() == UIRankingTab::Guild)
            guilds->FillRewardPopup(*prizes);
        else
            players->FillRewardPopup(*prizes);
    });
}

// ---- the hall of fame

void RankingWidget::ChangeFameHallCommentData(Ref<Orvo::FameHallComment> comment) {
    fameHall->ChangeFameHallCommentData(comment);
}

void RankingWidget::SubmitComment(std::string text) { fameHall->SendFameHallComment(text); }

// ---- closing

// Sets when the "new" mark appears again: at the end of the daily turn in which the screen last looked for rewards. That
// time may already have passed while the screen was open. `turnClosesAt` is the end of any daily turn. If it isn't known,
// the previous time is used.
static void ScheduleNewMark(DateTime turnClosesAt, DateTime lookedAt) {
    constexpr auto key = PlayerLocalData::Key::Timestamp_RankingExpired;
    auto local = DataManager::Instance().Local;
    if (turnClosesAt == DateTime()) turnClosesAt = local->GetTime(key);
    // Neither the rankings nor the local data know the end of a turn, so there is nothing to count
    // from.
    if (turnClosesAt == DateTime()) return;
    while (turnClosesAt < lookedAt) turnClosesAt = turnClosesAt + Days(1);
    while (turnClosesAt - Days(1) > lookedAt) turnClosesAt = turnClosesAt - Days(1);
    // The time is now the first turn end at or after lookedAt. If the screen looked on Wednesday
    // at 10:00 and turns end at midnight, both a known end on Monday and one on Friday lead to the
    // midnight that begins Thursday.
    local->Set(key, turnClosesAt);
}

void RankingWidget::OnClickClose() {
    // Clicks are ignored unless the screen is fully open, so closing can't run twice.
    if (!IsExpanded()) return;
    if (lookedForRewardsAt != DateTime()) { // otherwise, the mark stays, because a reward may be waiting
        bool hasReward = HasReward();
        DataManager::Instance().MyAvatar->IsShowRankingNewIcon = hasReward;
        // While a reward waits, no new time is stored, otherwise the mark would be missing after the next login.
        if (!hasReward) ScheduleNewMark(players->DailyTurnClosesAt(), lookedForRewardsAt);
    }
    HUDChanges->badges = true;
    UIManager::Instance().ChangeToBasicState();
}

// The hall's figures are stopped when closing begins, whichever tab is open.
void RankingWidget::OnBeginShrink() { LookViews::Instance().ClearAllFameHallLookView(); }
