/*
 * Sends the player's contributions to a shared event, asks for the event's progress, and collects
 * its step, goal and ranking rewards. Each function fills a request and gives Send a handler for
 * the ack, then returns the context to its caller. The three collect functions pass their acks
 * through ApplyWorldEventRewards, so their rewards are applied in one order. They differ in the
 * request, the logged event and its arguments.
 */
#include "requests/events/world_event_requests.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/goal_event.h"
#include "requests/events/event_rewards.h"
#include "state/events/global_event_data.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SupplyWorldActionEventStuff(int eventRef, int16_t count) {
    auto req = New<WorldActionEventStuffSupplyReq>();
    req->EventRef = eventRef;
    req->SupplyCount = count;
    return Send<WorldActionEventStuffSupplyAck>(req, [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->WorldActionEventChangeList);
        jobs.AcquireAssets(FromCentre(), ack->LevelChangeList, ack->SiloChangeList, ack->BarnChangeList);
        jobs.Log(Analytics::OnWorldActionEventStuffSupply, eventRef);
    });
}

Ref<NetMessageContext> RequestWorldActionEventProgress(int eventRef) {
    auto req = New<WorldActionEventProgressReq>();
    req->EventRef = eventRef;
    return Send<WorldActionEventProgressAck>(req, [=](auto ack, auto&) {
        // The ack doesn't have to name the event: the progress is stored under the `eventRef` that
        // was asked for, which both lambdas copy because they run after this function has
        // returned.
        Push([=] { DataManager::Instance().GlobalEvent->SetEventData(eventRef, ack->Progress); });
    });
}

// ---- rewards

template<class Ack> static void ApplyWorldEventRewards(Ref<Ack> ack, ResponseJobs& jobs) {
    jobs.ApplyChanges(ack->WorldActionEventChangeList);
    // The collect functions take no point in the UI, so all three kinds of reward share this fixed
    // origin.
    AcquireEventRewards(ack, jobs, /*from=*/{0, 0});
    jobs.ApplyNonAssets(ack->MailChangeList);
}

Ref<NetMessageContext> CollectWorldActionEventStepReward(int eventRef, int16_t step) {
    auto req = New<WorldActionEventStepRewardCollectReq>();
    req->EventRef = eventRef;
    req->Step = step;
    return Send<WorldActionEventStepRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        ApplyWorldEventRewards(ack, jobs);
        jobs.Log(Analytics::OnWorldActionEventStepRewardCollect, eventRef, step);
        AddEventHeadFrames(ack);
    }).Ignore(WorldActionEventResult::AlreadyRewarded); // the reward has just been collected
}

Ref<NetMessageContext> CollectWorldActionEventGoalReward(int eventRef) {
    auto req = New<WorldActionEventGoalRewardCollectReq>();
    req->EventRef = eventRef;
    return Send<WorldActionEventGoalRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        ApplyWorldEventRewards(ack, jobs);
        jobs.Log(Analytics::OnWorldActionEventGoalRewardCollect, eventRef);
        AddEventHeadFrames(ack);
    }).Ignore(WorldActionEventResult::AlreadyRewarded); // the reward has just been collected
}

// `rank` isn't part of the request. It is captured only for the log, so a wrong value here would
// distort the log but not what is asked of the server.
Ref<NetMessageContext> CollectWorldActionEventRankingReward(int eventRef, int rank) {
    auto req = New<WorldActionEventRankingRewardCollectReq>();
    req->EventRef = eventRef;
    return Send<WorldActionEventRankingRewardCollectAck>(req, [=](auto ack, auto& jobs) {
        ApplyWorldEventRewards(ack, jobs);
        jobs.Log(Analytics::OnWorldActionEventRankingRewardCollect, eventRef, rank);
        AddEventHeadFrames(ack);
    }).Ignore(WorldActionEventResult::AlreadyRewarded); // the reward has just been collected
}
}
