/*
 * Builds the purchase requests for missing storage goods and passes each to Send with a handler
 * for its response. Nothing is deducted or added here in advance: balances and goods come from the
 * change lists in the response.
 */
#include "requests/town/material_requests.h"
#include "platform/eventlog/town_events.h"
#include "protocol/storage.h"
#include "requests/request_helper.h"

namespace NetworkHelper {
using namespace Orvo;

Ref<NetMessageContext> SendBarnMaterialItemBuy(List<Ref<MaterialItem>> lackItems, int amountOfCrystal) {
    auto req = New<BarnItemBuyNowReq>();
    req->ItemList = lackItems;
    req->CostCrystal = amountOfCrystal;
    return Send<BarnItemBuyNowAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList, ack->BarnChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnBarnItemBuyNow);
    });
}

// Works like the barn purchase, but its goods arrive in SiloChangeList.
Ref<NetMessageContext> SendSiloMaterialItemBuy(List<Ref<MaterialItem>> lackItems, int amountOfCrystal) {
    auto req = New<SiloItemBuyNowReq>();
    req->ItemList = lackItems;
    req->CostCrystal = amountOfCrystal;
    return Send<SiloItemBuyNowAck>(req, [](auto ack, auto& jobs) {
        jobs.ApplyAssets(ack->MoneyChangeList, ack->SiloChangeList);
        jobs.ApplyChanges(ack->MoneyAchieveEventChangeList);
        jobs.Log(Analytics::OnSiloItemBuyNow);
    });
}
}
