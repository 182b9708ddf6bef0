#include "requests/events/world_event_requests.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/goal_event.h"
#include "requests/events/event_rewards.h"
#include "state/events/global_event_data.h"

namespace NetworkHelper {
using namespace Orvo;

static void PushHandler(Ref<GOAction<>> handler) {
    if (handler) Push([handler] { handler->Do(); });
}

void SupplyWorldActionEventStuff(int eventRef, int16_t count, Ref<GOAction<>> ackHandler) {
    auto req = New<WorldActionEventStuffSupplyReq>();
    req->EventRef = eventRef;
    req->SupplyCount = count;
    Send<WorldActionEventStuffSupplyAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->WorldActionEventChangeList);
        jobs.AcquireAssets(FromCentre(), ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList);
        PushHandler(ackHandler);
        jobs.Log(Analytics::OnWorldActionEventStuffSupply, eventRef);
    });
}

void RequestWorldActionEventProgress(int eventRef, Ref<GOAction<>> ackHandler) {
    auto req = New<WorldActionEventProgressReq>();
    req->EventRef = eventRef;
    Send<WorldActionEventProgressAck>(req, [=](auto ack, auto&) {
        Push([=] { DataManager::Instance().GlobalEvent->SetEventData(eventRef, ack->Progress); });
        PushHandler(ackHandler);
    });
}

// ---- rewards

template<class Ack> static void TakeWorldRewards(Ref<Ack> ack, AnswerJobs& jobs, Ref<GOAction<>> ackHandler) {
    jobs.ApplyChanges(ack->WorldActionEventChangeList);
    TakeEventRewards(ack, jobs, /*from=*/{0, 0});
    jobs.ApplyNonAssets(ack->MailChangeList);
    PushHandler(ackHandler);
}

void CollectWorldActionEventStepReward(int eventRef, int16_t step, Ref<GOAction<>> ackHandler) {
    auto req = New<WorldActionEventStepRewardCollectReq>();
    req->EventRef = eventRef;
    req->Step = step;
    Send<WorldActionEventStepRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        TakeWorldRewards(ack, jobs, ackHandler);
        jobs.Log(Analytics::OnWorldActionEventStepRewardCollect, eventRef, step);
        TakeHeadFrames(ack);
    });
}

void CollectWorldActionEventGoalReward(int eventRef, Ref<GOAction<>> ackHandler) {
    auto req = New<WorldActionEventGoalRewardCollectReq>();
    req->EventRef = eventRef;
    Send<WorldActionEventGoalRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        TakeWorldRewards(ack, jobs, ackHandler);
        jobs.Log(Analytics::OnWorldActionEventGoalRewardCollect, eventRef);
        TakeHeadFrames(ack);
    });
}

void CollectWorldActionEventRankingReward(int eventRef, int rank, Ref<GOAction<>> ackHandler) {
    auto req = New<WorldActionEventRankingRewardCollectReq>();
    req->EventRef = eventRef;
    Send<WorldActionEventRankingRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        TakeWorldRewards(ack, jobs, ackHandler);
        jobs.Log(Analytics::OnWorldActionEventRankingRewardCollect, eventRef, rank);
        TakeHeadFrames(ack);
    });
}
}
