/*
 * Sends the opening and the purchase of limited offers and, on success, hands the changes and the
 * log event to `jobs`. The two purchases follow the same path, with their own request, ack and
 * change list, and return the message context so that the caller can attach more handling. Opening
 * returns nothing.
 */
#include "requests/shops/chance_shop_requests.h"
#include "core/locale/string_util.h"
#include "platform/eventlog/reward_events.h"
#include "platform/eventlog/shop_events.h"
#include "protocol/shop.h"
#include "protocol/specialty.h"
#include "requests/shops/sale_item_answers.h"

namespace NetworkHelper {
using namespace Orvo;

void SendChanceShopOpen(int chanceShopRef) {
    auto req = New<ChanceShopOpenReq>();
    // The request has no field of its own for the offer, so its ref travels as the SaleItemRef.
    req->SaleItemRef = chanceShopRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        jobs.ApplyChanges(ack->ChanceShopChangeList);
        jobs.Log(Analytics::OnChanceShopOpen, chanceShopRef);
    };
    Send<ChanceShopOpenAck>(req, onSuccess)
        .Ignore(ChanceShopResult::AlreadyExpired)
        .Ignore(ChanceShopResult::AlreadyBuyChanceShop)
        .Ignore(ChanceShopResult::AlreadyOpenChanceShop)
        .Ignore(ChanceShopResult::AlreadyOpenOtherChanceShop);
}

// Both purchases call this last, after the goods and changes have been handed over.
static void TellOfSuccess(bool retry) {
    if (retry) Push(Jobs::ErrorMessage(StringUtil::GetUIString("Alert_PaymentRetrySuccess"), nullptr));
}

Ref<NetMessageContext> SendChanceShopBuy(int saleItemRef, bool retry) {
    auto req = New<ChanceShopBuyReq>();
    req->SaleItemRef = saleItemRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        // AcquireGoods picks the goods out of the ack itself, so just the remaining lists are
        // named below.
        AcquireGoods(jobs, *ack);
        jobs.ApplyChanges(ack->ChanceShopChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnChanceShopBuy, saleItemRef);
        TellOfSuccess(retry);
    };
    return Send<ChanceShopBuyAck>(req, onSuccess);
}

Ref<NetMessageContext> SendLevelChanceShopBuy(int saleItemRef, bool retry) {
    auto req = New<LevelChanceShopBuyReq>();
    req->SaleItemRef = saleItemRef;
    auto onSuccess = [=](auto ack, auto& jobs) {
        AcquireGoods(jobs, *ack);
        jobs.ApplyChanges(ack->LevelChanceShopChangeList, ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnLevelChanceShopBuy, saleItemRef);
        TellOfSuccess(retry);
    };
    return Send<LevelChanceShopBuyAck>(req, onSuccess);
}
}
