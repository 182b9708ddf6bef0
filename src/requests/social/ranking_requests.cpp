/*
 * Asks the server for the rankings of players and guilds, their finished turns and rewards, and
 * the halls of fame. Each function fills a request and gives it to Send with a success handler,
 * which queues jobs that store rankings in RankingListData or give rewards to the player. The
 * returned context lets the caller add its own handling. Where the handler is empty, that is the
 * only way to use the response.
 */
#include "requests/social/ranking_requests.h"
#include "features/rankings/ranking_widget.h"
#include "jobs/social/ranking_jobs.h"
#include "platform/eventlog/reward_events.h"
#include "platform/eventlog/social_events.h"
#include "protocol/achievement.h"
#include "protocol/guild_puzzle.h"
#include "protocol/ranking.h"
#include "requests/request_helper.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/social/ranking_list_data.h"
#include "ui/framework/widget_manager.h"

namespace NetworkHelper {
using namespace Orvo;

// Looked up at each call, so a queued job writes to the data that DataManager holds when the job
// runs.
static RankingListData& Rankings() { return *DataManager::Instance().Ranking; }

// ---- rankings

Ref<NetMessageContext> SendRankingRecord(Blueprint::RankingPeriod period, Blueprint::RankingCategory category) {
    auto req = New<RankingRecordReq>();
    req->Period = period;
    req->Category = category;
    // The captured category and period tell SetRankingData where the ranking belongs. They must be
    // captured by value, because the response arrives after this function has returned.
    // SetRankingData takes the category first, unlike this function.
    auto onSuccess = [=](auto ack, auto&) { Push([=] { Rankings().SetRankingData(category, period, ack->Ranking); }); };
    return Send<RankingRecordAck>(req, onSuccess);
}

Ref<NetMessageContext> SendFameRankingRecord() {
    auto onSuccess = [](auto ack, auto& jobs) {
        // Asking for this ranking can also change the player's fame and tickets, so the response
        // isn't only something to display.
        jobs.ApplyAssets(ack->FameChangeList, ack->TicketChangeList);
        Push([ack] { Rankings().fameRankingData = ack->FameRanking; });
    };
    return Send<FameRankingRecordAck>(New<FameRankingRecordReq>(), onSuccess);
}

Ref<NetMessageContext> SendGuildRankingRecord(
    int64_t guildId, Blueprint::GuildRankingPeriod period, Blueprint::GuildRankingCategory category) {
    auto req = New<GuildRankingRecordReq>();
    req->GuildId = guildId;
    req->Period = period;
    req->Category = category;
    // Only the category and the period say where to store the ranking; the guild ID isn't passed
    // on.
    auto onSuccess = [=](auto ack, auto&) {
        Push([=] { Rankings().SetGuildRankingData(category, period, ack->GuildRanking); });
    };
    return Send<GuildRankingRecordAck>(req, onSuccess);
}

// ---- listed players

Ref<NetMessageContext> SendRankingRanker(int64_t avatarId) {
    auto req = New<RankingRankerReq>();
    req->AvatarId = avatarId;
    // Nothing is stored. The caller takes the Ranker from the response through the returned
    // context.
    return Send<RankingRankerAck>(req, [](auto, auto&) {});
}

Ref<NetMessageContext> SendFameRankingRanker(int64_t avatarId) {
    auto req = New<FameRankingRankerReq>();
    req->AvatarId = avatarId;
    return Send<FameRankingRankerAck>(req, [](auto, auto&) {});
}

// ---- finished turns

Ref<NetMessageContext> SendRankingResultRecord() {
    // As with the rankers, the caller must handle the results itself.
    return Send<RankingResultRecordAck>(New<RankingResultRecordReq>(), [](auto, auto&) {});
}

Ref<NetMessageContext> SendGuildRankingResultRecord(int64_t guildId) {
    auto req = New<GuildRankingResultRecordReq>();
    req->GuildId = guildId;
    return Send<GuildRankingResultRecordAck>(req, [](auto, auto&) {});
}

Ref<NetMessageContext> SendRankingRewardCollect(Blueprint::RankingCategory category, int64_t turnId, Vec2 pos) {
    auto req = New<RankingRewardCollectReq>();
    // Fixed, so `turnId` must be that of a daily turn. Guild rewards are weekly instead.
    req->Period = Blueprint::RankingPeriod::Daily;
    req->Category = category;
    req->TurnId = turnId;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RankingChangeList);
        jobs.AcquireAssets(FromScreen(pos), ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList,
            ack->ClothBagChangeList, ack->FurnitureChangeList);
        jobs.ApplyNonAssets(ack->MailChangeList);
        jobs.Log(Analytics::OnRankingRewardCollect, category);
        // AcquireAssets above doesn't cover head frames, so they need a job of their own.
        Push([ack] { DataManager::Instance().MyAvatar->AddNewAvatarHeadFrame(ack->HeadImageFrameChangeList); });
    };
    // BadRankingRef is an expected answer here: the player is told that the reward has expired.
    return Send<RankingRewardCollectAck>(req, onSuccess)
        .AlertInfo(RankingResult::BadRankingRef, "Alert_AlreadyExpired");
}

Ref<NetMessageContext> SendGuildRankingRewardCollect(
    int64_t guildId, int64_t turnId, Blueprint::GuildRankingCategory category, Vec2 pos) {
    auto req = New<GuildRankingRewardCollectReq>();
    req->GuildId = guildId;
    req->Period = Blueprint::GuildRankingPeriod::Weekly;
    req->Category = category;
    req->TurnId = turnId;
    // Guild rewards can contain tickets, but no clothes, furniture, mail or head frames, so fewer
    // lists are applied than for a player's reward.
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GuildRankingChangeList);
        jobs.AcquireAssets(
            FromScreen(pos), ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList, ack->TicketChangeList);
        jobs.Log(Analytics::OnRankingGuildRewardCollect, guildId, turnId, category);
    };
    return Send<GuildRankingRewardCollectAck>(req, onSuccess)
        .AlertInfo(GuildRankingResult::BadTrunId, "Alert_AlreadyExpired");
}

// ---- the halls of fame

Ref<NetMessageContext> SendFameHallRecord(int16_t hallNo) {
    auto req = New<FameHallRecordReq>();
    req->HallNo = hallNo;
    // `hallNo` is captured because it is the key under which the hall is stored.
    auto onSuccess = [=](auto ack, auto&) { Push([=] { Rankings().SetFameHallData(hallNo, ack->Hall); }); };
    return Send<FameHallRecordAck>(req, onSuccess);
}

Ref<NetMessageContext> SendFameHallComment(int64_t turnID, int16_t hallNo, std::string comment) {
    auto req = New<FameHallCommentAddReq>();
    req->TurnId = turnID;
    req->HallNo = hallNo;
    req->Text = comment;
    // The response isn't used, so the new comment doesn't appear through this request.
    // SendFameHallRefreshComment fetches the comments. The text is captured only for the event
    // log.
    auto onSuccess = [comment](auto, auto& jobs) { jobs.Log(Analytics::OnFameHallCommentAdd, comment); };
    // If the server refuses the text, the player sees the alert about filtered words.
    return Send<FameHallCommentAddAck>(req, onSuccess)
        .AlertProhibition(FameHallResult::BadCommentText, "Alert_Filter_Words");
}

Ref<NetMessageContext> SendFameHallRefreshComment(int64_t turnID, int16_t hallNo) {
    auto req = New<FameHallCommentReq>();
    req->TurnId = turnID;
    req->HallNo = hallNo;
    auto onSuccess = [](auto ack, auto&) {
        // The screen is looked up when the job runs, since the player may have closed it while the
        // request was pending. The comments go straight to it and aren't written to Rankings().
        Push([ack] {
            WidgetManager::Instance().TryWith<RankingWidget>(
                [ack](auto screen) { screen->ChangeFameHallCommentData(ack->Comment); });
        });
    };
    return Send<FameHallCommentAck>(req, onSuccess);
}
}
