/*
 * Handles Willow's orders in the same way as the time orders, except that an order begins with a
 * purchase that changes the player's tickets. The later steps lock WillowOrderData, send the
 * order's ref and unlock the same object through the context from Send. Each callback applies
 * WillowOrderChangeList, so the local order changes only with the server's answer. Payments for
 * boxes and the final reward go through the steps shared with the time orders.
 */
#include "requests/orders/willow_order_requests.h"
#include "features/quests/quest_manager.h"
#include "platform/eventlog/order_events.h"
#include "protocol/order.h"
#include "requests/orders/order_request_steps.h"

namespace NetworkHelper {
using namespace Orvo;

static constexpr char WillowOrderTask[] = "willoworder";

template<class Req> static Ref<Req> NewWillowOrderRequest(int32_t willowOrderRef) {
    auto req = New<Req>();
    req->WillowOrderRef = willowOrderRef;
    return req;
}

Ref<NetMessageContext> SendWillowOrderBuy(int32_t willowOrderRef, Action<> beforeAddLog) {
    // The buy takes no quest lock, so nothing in this function holds back a second buy while the
    // first is under way. Ignore names the result that such a repeat may bring.
    return Send<WillowOrderBuyAck>(NewWillowOrderRequest<WillowOrderBuyReq>(willowOrderRef), [=](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->TicketChangeList);
        jobs.ApplyNonAssets(ack->WillowOrderChangeList);
        // Runs before the log of the purchase; with the default nullptr there is nothing to push.
        PushIf(beforeAddLog, beforeAddLog);
        jobs.Log(Analytics::OnWillowOrderBuy);
    }).Ignore(WillowOrderResult::BadWillowOrderState); // an order has just been bought
}

Ref<NetMessageContext> SendWillowOrderSupply(int32_t willowOrderRef, int16_t boxNo) {
    auto quest = LockQuest(QuestManager::Instance().WillowOrderData);
    auto req = NewWillowOrderRequest<WillowOrderSupplyReq>(willowOrderRef);
    req->BoxNo = boxNo;
    return Send<WillowOrderSupplyAck>(req, [=](auto ack, auto& jobs) {
        AcquireBoxPay(ack, jobs);
        jobs.ApplyNonAssets(ack->WillowOrderChangeList);
        jobs.Log(Analytics::OnWillowOrderSupply, willowOrderRef);
    })->Unlock(quest);
}

void SendWillowOrderExtend(int32_t willowOrderRef) {
    auto quest = LockQuest(QuestManager::Instance().WillowOrderData);
    Send<WillowOrderExtendAck>(NewWillowOrderRequest<WillowOrderExtendReq>(willowOrderRef), [=](auto ack, auto& jobs) {
        jobs.AcquireAssets(FromCentre().Rare(), ack->MoneyChangeList);
        jobs.ApplyNonAssets(ack->WillowOrderChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnWillowOrderExtend, willowOrderRef);
    })->Unlock(quest);
}

void SendWillowOrderDrop(int32_t willowOrderRef) {
    auto quest = LockQuest(QuestManager::Instance().WillowOrderData);
    Send<WillowOrderDropAck>(NewWillowOrderRequest<WillowOrderDropReq>(willowOrderRef), [=](auto ack, auto& jobs) {
        jobs.ApplyNonAssets(ack->WillowOrderChangeList);
        jobs.Log(Analytics::OnWillowOrderDrop, willowOrderRef);
    })->Unlock(quest);
}

void SendWillowOrderClose(Ref<WillowOrder> willowOrder) {
    const int32_t ref = willowOrder->WillowOrderRef;
    // Must stay ahead of Send: the callback applies WillowOrderChangeList, after which the boxes
    // may no longer be those of the closed order. The given order must be the one that
    // WillowOrderData holds, since the ref and the boxes are read separately.
    const auto supplied = SuppliedGoodsFor(*QuestManager::Instance().WillowOrderData);
    auto quest = LockQuest(QuestManager::Instance().WillowOrderData);
    Send<WillowOrderCloseAck>(NewWillowOrderRequest<WillowOrderCloseReq>(ref), [=](auto ack, auto& jobs) {
        AcquireOrderReward(ack, jobs);
        // Sets the mail effect's start point on the changes that ApplyNonAssets returns, as the
        // call itself has no parameter for it.
        jobs.ApplyNonAssets(ack->MailChangeList, ack->WillowOrderChangeList)->MailFxStartAt = Vec2{0, 0};
        jobs.ApplyChanges(
            ack->GoalItemEventChangeList, ack->GoalAchieveEventChangeList, ack->WorldActionEventChangeList);
        TraceQuestEnded(ref, WillowOrderTask);
        jobs.Log(Analytics::OnWillowOrderClose, ref, supplied);
    })->Unlock(quest);
}
}
