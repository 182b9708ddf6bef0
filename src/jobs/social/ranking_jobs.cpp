/*
 * Passes ranking news from the server straight to the ranking screens. Collected rewards go to
 * both the ranking and the result screen, while a ranker's appearance goes to the ranking screen
 * alone. Nothing is written to the shared data on the way.
 */
#include "jobs/social/ranking_jobs.h"
#include "core/jobs/change_job.h"
#include "features/rankings/ranking_result_widget.h"
#include "features/rankings/ranking_widget.h"
#include "protocol/achievement.h"
#include "protocol/change_list.h"
#include "protocol/guild_puzzle.h"
#include "protocol/ranking.h"
#include "ui/framework/widget_manager.h"

namespace Jobs {
Routine ApplyRankingChanges(List<Ref<Orvo::RankingChangeBase>> rankingChangeList) {
    auto& widgets = WidgetManager::Instance();
    for (auto& c : ChangesOfKind(rankingChangeList, &Orvo::RankingChangeBase::RankingChangeRewardCollectState)) {
        // The generic lambda lets one body serve both screen types. It copies the Ref, so the
        // change stays alive as long as the lambda does.
        auto tell = [c](auto screen) { screen->SetRankingResultState(c->TurnId, c->Category, c->RewardCollectState); };
        widgets.TryWith<RankingWidget>(tell);
        widgets.TryWith<RankingResultWidget>(tell);
    }
    // Nothing above waits, but the co_return is still needed: it is what makes this function a
    // coroutine.
    co_return;
}
CHANGE_JOB(RankingChangeBase, ApplyRankingChanges)

Routine ApplyGuildRankingChanges(List<Ref<Orvo::GuildRankingChangeBase>> changes) {
    auto& widgets = WidgetManager::Instance();
    for (auto& c : ChangesOfKind(changes, &Orvo::GuildRankingChangeBase::GuildRankingChangeMemberReward)) {
        widgets.TryWith<RankingWidget>(
            [c](auto screen) { screen->SetGuildRankingResultState(c->RewardTurnId, c->Category, c->Period); });
        widgets.TryWith<RankingResultWidget>(
            [c](auto screen) { screen->UpdateGuildRankingState(c->RewardTurnId, c->Category); });
    }
    co_return;
}
CHANGE_JOB(GuildRankingChangeBase, ApplyGuildRankingChanges)

static void ShowRanker(int64_t avatarId, std::optional<Ranker> ranker) {
    // Both ranker jobs end here, once RankerOf has brought their different records to one type. An
    // empty ranker is passed on too, not dropped.
    WidgetManager::Instance().TryWith<RankingWidget>([=](auto screen) { screen->SetRankerInfo(avatarId, ranker); });
}

Routine ApplyRankingRanker(int64_t avatarId, Ref<Orvo::RankingRanker> ranker) {
    ShowRanker(avatarId, RankerOf(ranker));
    co_return;
}

Routine ApplyFameRankingRanker(int64_t avatarId, Ref<Orvo::FameRankingRanker> ranker) {
    ShowRanker(avatarId, RankerOf(ranker));
    co_return;
}
}
