/*
 * Takes a time order from its arrival to its reward through messages to the server. Each function
 * that acts on an existing order locks TimeOrderData, sends the order's ref and has the context
 * returned by Send unlock the same object. The callbacks apply TimeOrderChangeList, which is how
 * the local order changes, and then log or trace the step. Closing also reports the goods handed
 * over, so it reads the boxes before it sends.
 */
#include "requests/orders/time_order_requests.h"
#include "features/quests/quest_manager.h"
#include "platform/eventlog/order_events.h"
#include "protocol/order.h"
#include "requests/orders/order_request_steps.h"

namespace NetworkHelper {
using namespace Orvo;

// Accepting passes this to TraceQuestBegun and closing passes it to TraceQuestEnded, so one
// constant keeps both ends of a trace under the same name.
static constexpr char TimeOrderTask[] = "timeorder";

template<class Req> static Ref<Req> NewTimeOrderRequest(int32_t timeOrderRef) {
    auto req = New<Req>();
    req->TimeOrderRef = timeOrderRef;
    return req;
}

void SendTimeOrderAdd(Action<> beforeAddLog) {
    Send<TimeOrderAddAck>(New<TimeOrderAddReq>(), [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->TimeOrderChangeList);
        // The action is both the condition and the job, so an empty one pushes nothing. It is
        // queued ahead of the log for the new order.
        PushIf(beforeAddLog, beforeAddLog);
        jobs.Log(Analytics::OnTimeOrderAdd);
    });
}

void SendTimeOrderAccept(int32_t timeOrderRef) {
    // Keep the returned object for Unlock: TimeOrderData may refer to another order once the
    // response has been applied.
    auto quest = LockQuest(QuestManager::Instance().TimeOrderData);
    Send<TimeOrderAcceptAck>(NewTimeOrderRequest<TimeOrderAcceptReq>(timeOrderRef), [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->TimeOrderChangeList);
        TraceQuestBegun(timeOrderRef, TimeOrderTask);
    })->Unlock(quest);
}

Ref<NetMessageContext> SendTimeOrderSupply(int32_t timeOrderRef, int16_t boxNo) {
    auto quest = LockQuest(QuestManager::Instance().TimeOrderData);
    auto req = NewTimeOrderRequest<TimeOrderSupplyReq>(timeOrderRef);
    req->BoxNo = boxNo;
    return Send<TimeOrderSupplyAck>(req, [=](auto ack, auto& jobs) {
        AcquireBoxPay(ack, jobs);
        jobs.ApplyNonAssets(ack->TimeOrderChangeList);
        jobs.Log(Analytics::OnTimeOrderSupply, timeOrderRef);
    })->Unlock(quest);
}

void SendTimeOrderSwitchReward(int32_t timeOrderRef) {
    auto quest = LockQuest(QuestManager::Instance().TimeOrderData);
    Send<TimeOrderSwitchAck>(NewTimeOrderRequest<TimeOrderSwitchReq>(timeOrderRef), [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre().Rare(), ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->TimeOrderChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnTimeOrderSwitch, timeOrderRef);
    })->Unlock(quest);
}

void SendTimeOrderExtend(int32_t timeOrderRef) {
    auto quest = LockQuest(QuestManager::Instance().TimeOrderData);
    Send<TimeOrderExtendAck>(NewTimeOrderRequest<TimeOrderExtendReq>(timeOrderRef), [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre().Rare(), ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->TimeOrderChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnTimeOrderExtend, timeOrderRef);
    })->Unlock(quest);
}

void SendTimeOrderDrop(int32_t timeOrderRef) {
    auto quest = LockQuest(QuestManager::Instance().TimeOrderData);
    Send<TimeOrderDropAck>(NewTimeOrderRequest<TimeOrderDropReq>(timeOrderRef), [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->TimeOrderChangeList);
        jobs.Log(Analytics::OnTimeOrderDrop, timeOrderRef);
    })->Unlock(quest);
}

void SendTimeOrderClose(Ref<TimeOrder> timeOrder) {
    const int32_t ref = timeOrder->TimeOrderRef;
    // Read before sending, because the callback applies TimeOrderChangeList and the boxes may then
    // be different. The ref comes from the parameter but the boxes come from TimeOrderData, so
    // both must be the same order.
    const auto supplied = SuppliedGoodsFor(*QuestManager::Instance().TimeOrderData);
    auto quest = LockQuest(QuestManager::Instance().TimeOrderData);
    Send<TimeOrderCloseAck>(NewTimeOrderRequest<TimeOrderCloseReq>(ref), [=](auto ack, auto& jobs) {
        AcquireOrderReward(ack, jobs);
        // The result is kept because the start point of the mail effect is not a parameter; it has
        // to be set on the returned changes.
        auto changes = jobs.ApplyNonAssets(ack->MailChangeList, ack->TimeOrderChangeList, ack->DailyMissionChangeList);
        changes->MailFxStartAt = Vec2{0, 0};
        jobs.ApplyChanges(
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->WorldActionEventChangeList);
        TraceQuestEnded(ref, TimeOrderTask);
        jobs.Log(Analytics::OnTimeOrderClose, ref, supplied);
    })->Unlock(quest);
}
}
