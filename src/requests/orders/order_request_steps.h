// What the requests of time orders and of Willow's have in common.
#pragma once
#include "requests/quests/quest_request_steps.h"

class OrderData;

namespace NetworkHelper {
// What has been handed over for an order, for the analysts.
List<Ref<Orvo::MaterialItem>> SuppliedFor(const OrderData& order);

// The pay of a box, which flies to the HUD, and the goods that have gone.
template<class Ack> void AcquireBoxPay(const Ack& ack, AnswerJobs& jobs) {
    jobs.AcquireAssets(
        FromCentre().Rare(), ack->LevelChangeList, ack->MoneyChangeList, ack->SiloChangeList, ack->BarnChangeList);
}

template<class Ack> void AcquireOrderReward(const Ack& ack, AnswerJobs& jobs) {
    jobs.AcquireAssets(FromCentre().Rare(), ack->ClothBagChangeList, ack->FurnitureChangeList, ack->FameChangeList,
        ack->TicketChangeList);
}
}
