#include "requests/shops/chance_shop_requests.h"
#include "platform/eventlog/reward_events.h"
#include "protocol/shop.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

void SendChanceShopOpen(int chanceShopRef) {
    auto req = New<ChanceShopOpenReq>();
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
}
