// Requests about sale items: what is sold for money, and the offers of events. An offer's number is that of its sale item.
// Those of goal items stand in requests/events/.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/fn.h"
#include "protocol/names.h"

class NetMessageContext;
struct EventLogArgs;

namespace NetworkHelper {
// Hands the store's proof to the town server, which grants the goods. The callback follows any answer; a failure has
// brought nothing. `retry`: the player thinks that this purchase is over, and is told only how it has ended.
void SendSaleItemPaymentCollect(int saleItemRef, std::string productId, Ref<Orvo::PaymentInfo> paymentInfo,
    Action<Orvo::SaleItemPaymentResult, Ref<EventLogArgs>> onAnswer, bool retry);

// For the game's own money or tickets, which the caller has checked.
Ref<NetMessageContext> SendSpecialItemEventBuy(int saleItemRef);

// What has been paid earlier. It flies from `from`, a point of the UI.
Ref<NetMessageContext> SendPeriodItemEventRewardCollect(int saleItemRef, Vec2 from);
Ref<NetMessageContext> SendFirstEventCollect(Vec2 from, int eventID); // the gift for the first payment
}
