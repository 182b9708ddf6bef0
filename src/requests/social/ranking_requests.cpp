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

static RankingListData& Rankings() { return *DataManager::Instance().Ranking; }

// ---- rankings

void SendRankingRecord(Blueprint::RankingPeriod period, Blueprint::RankingCategory category, Ref<GOAction<>> nextFun) {
    auto req = New<RankingRecordReq>();
    req->Period = period;
    req->Category = category;
    auto onSuccess = [=](auto ack, auto&) { Push([=] { Rankings().SetRankingData(category, period, ack->Ranking); }); };
    Send<RankingRecordAck>(req, onSuccess).Finally(nextFun);
}

void SendFameRankingRecord(Ref<GOAction<>> nextFun) {
    auto onSuccess = [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->FameChangeList, ack->TicketChangeList);
        Push([ack] { Rankings().fameRankingData = ack->FameRanking; });
    };
    Send<FameRankingRecordAck>(New<FameRankingRecordReq>(), onSuccess).Finally(nextFun);
}

void SendGuildRankingRecord(int64_t guildId, Blueprint::GuildRankingPeriod period,
    Blueprint::GuildRankingCategory category, Ref<GOAction<>> nextFun) {
    auto req = New<GuildRankingRecordReq>();
    req->GuildId = guildId;
    req->Period = period;
    req->Category = category;
    auto onSuccess = [=](auto ack, auto&) {
        Push([=] { Rankings().SetGuildRankingData(category, period, ack->GuildRanking); });
    };
    Send<GuildRankingRecordAck>(req, onSuccess).Finally(nextFun);
}

// ---- those who are listed

template<class Ack, class Req, class Ranker>
static void AskForRanker(int64_t avatarId, Ref<GOAction<Ref<Ranker>>> ackHandler) {
    auto req = New<Req>();
    req->AvatarId = avatarId;
    Action<Ref<Ack>> tell = [ackHandler](Ref<Ack> ack) {
        if (ackHandler) ackHandler->Do(ack->Ranker);
    };
    Send<Ack>(req, [](auto, auto&) {}).Finally(tell);
}

void SendRankingRanker(int64_t avatarId, Ref<GOAction<Ref<RankingRanker>>> ackHandler) {
    AskForRanker<RankingRankerAck, RankingRankerReq>(avatarId, ackHandler);
}

void SendFameRankingRanker(int64_t avatarId, Ref<GOAction<Ref<FameRankingRanker>>> ackHandler) {
    AskForRanker<FameRankingRankerAck, FameRankingRankerReq>(avatarId, ackHandler);
}

// ---- closed turns

template<class Records> static auto Hand(Ref<GOAction<Records>> ackHandler) {
    return [ackHandler](auto ack, auto&) {
        if (ack->ResultRecordList && ackHandler) Push([=] { ackHandler->Do(ack->ResultRecordList); });
    };
}

void SendRankingResultRecord(Ref<GOAction<List<Ref<RankingResultRecord>>>> ackHandler) {
    Send<RankingResultRecordAck>(New<RankingResultRecordReq>(), Hand(ackHandler));
}

void SendGuildRankingResultRecord(int64_t guildId, Ref<GOAction<List<Ref<GuildRankingResultRecord>>>> ackHandler) {
    auto req = New<GuildRankingResultRecordReq>();
    req->GuildId = guildId;
    Send<GuildRankingResultRecordAck>(req, Hand(ackHandler));
}

void SendRankingRewardCollect(Blueprint::RankingCategory category, int64_t turnId, Vec2 pos, Ref<GOAction<>> nextFun) {
    auto req = New<RankingRewardCollectReq>();
    req->Period = Blueprint::RankingPeriod::Daily;
    req->Category = category;
    req->TurnId = turnId;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->RankingChangeList);
        jobs.AcquireAssets(FromScreen(pos), ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList,
            ack->ClothBagChangeList, ack->FurnitureChangeList);
        jobs.ApplyNonAssets(ack->MailChangeList);
        jobs.Log(Analytics::OnRankingRewardCollect, category);
        Push([ack] { DataManager::Instance().MyAvatar->AddNewAvatarHeadFrame(ack->HeadImageFrameChangeList); });
    };
    Send<RankingRewardCollectAck>(req, onSuccess).Finally(nextFun);
}

void SendGuildRankingRewardCollect(
    int64_t guildId, int64_t turnId, Blueprint::GuildRankingCategory category, Vec2 pos, Ref<GOAction<>> nextFun) {
    auto req = New<GuildRankingRewardCollectReq>();
    req->GuildId = guildId;
    req->Period = Blueprint::GuildRankingPeriod::Weekly;
    req->Category = category;
    req->TurnId = turnId;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->GuildRankingChangeList);
        jobs.AcquireAssets(
            FromScreen(pos), ack->MoneyChangeList, ack->BarnChangeList, ack->SiloChangeList, ack->TicketChangeList);
        jobs.Log(Analytics::OnRankingGuildRewardCollect, guildId, turnId, category);
    };
    Send<GuildRankingRewardCollectAck>(req, onSuccess).Finally(nextFun);
}

// ---- the fame hall

void SendFameHallRecord(int16_t hallNo, Ref<GOAction<>> nextFun) {
    auto req = New<FameHallRecordReq>();
    req->HallNo = hallNo;
    auto onSuccess = [=](auto ack, auto&) { Push([=] { Rankings().SetFameHallData(hallNo, ack->Hall); }); };
    Send<FameHallRecordAck>(req, onSuccess).Finally(nextFun);
}

void SendFameHallComment(
    int64_t turnID, int16_t hallNo, std::string comment, Ref<GOAction<FameHallResult>> ackHandler) {
    auto req = New<FameHallCommentAddReq>();
    req->TurnId = turnID;
    req->HallNo = hallNo;
    req->Text = comment;
    auto onSuccess = [comment](auto, auto& jobs) { jobs.Log(Analytics::OnFameHallCommentAdd, comment); };
    Send<FameHallCommentAddAck>(req, onSuccess).Finally(ackHandler);
}

void SendFameHallRefreshComment(int64_t turnID, int16_t hallNo, Ref<GOAction<>> nextFun) {
    auto req = New<FameHallCommentReq>();
    req->TurnId = turnID;
    req->HallNo = hallNo;
    auto onSuccess = [](auto ack, auto&) {
        Push([ack] {
            WidgetManager::Instance().TryWith<RankingWidget>(
                [ack](auto screen) { screen->ChangeFameHallCommentData(ack->Comment); });
        });
    };
    Send<FameHallCommentAck>(req, onSuccess).Finally(nextFun);
}
}
