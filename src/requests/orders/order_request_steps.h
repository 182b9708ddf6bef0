// Common steps of the requests about time orders and Willow's orders.
#pragma once
#include "requests/quests/quest_request_steps.h"

class OrderData;

namespace NetworkHelper {
// Returns what has been handed over for an order, for analytics.
List<Ref<Orvo::MaterialItem>> SuppliedGoodsFor(const OrderData& order);

// Removes the goods for a box and applies the payment for them, which flies to the HUD.
template<class Ack> void AcquireBoxPay(const Ack& ack, ResponseJobs& jobs) {
    jobs.AcquireAssets(
        FromCentre().Rare(), ack->LevelChangeList, ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList);
}

template<class Ack> void AcquireOrderReward(const Ack& ack, ResponseJobs& jobs) {
    jobs.AcquireAssets(FromCentre().Rare(), ack->ClothBagChangeList, ack->FurnitureChangeList, ack->FameChangeList,
        ack->TicketChangeList);
}
}
