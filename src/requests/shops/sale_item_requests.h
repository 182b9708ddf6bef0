// Requests about sale items: those sold for money, and the offers of events. An offer has the ID of its sale item. For
// goal items, see requests/events/.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/fn.h"
#include "protocol/names.h"

class NetMessageContext;
struct EventLogArgs;

namespace NetworkHelper {
// Sends the store's receipt to the town server, which grants the goods. `onResponse` is called with any result, but the
// goods are granted only on success. `retry`: the player thinks that this purchase has ended, and is only told about a
// success or an invalid receipt.
void SendSaleItemPaymentCollect(int saleItemRef, std::string productId, Ref<Orvo::PaymentInfo> paymentInfo,
    Action<Orvo::SaleItemPaymentResult, Ref<EventLogArgs>> onResponse, bool retry);

// Buys an event's offer with the game's own currency or tickets. The caller must check that the player has enough.
// Returns false and sends nothing before the response to the last purchase, because until then the offer looks as if it
// hadn't been bought.
bool SendSpecialItemEventBuy(int saleItemRef);

// Collects goods that have already been paid for. They fly from `from`, a point in the UI.
Ref<NetMessageContext> SendPeriodItemEventRewardCollect(int saleItemRef, Vec2 from);
Ref<NetMessageContext> SendFirstEventCollect(Vec2 from, int eventID); // collects the gift for the first payment
}
