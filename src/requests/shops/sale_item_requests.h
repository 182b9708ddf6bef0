// Requests about what is bought for money.
#pragma once
#include "engine/object/fn.h"
#include "protocol/names.h"

struct EventLogArgs;

namespace NetworkHelper {
// Hands the store's proof to the town server, which grants the goods.
void SendSaleItemPaymentCollect(int saleItemRef, std::string productId, Ref<Orvo::PaymentInfo> paymentInfo,
    Action<Orvo::SaleItemPaymentResult, Ref<EventLogArgs>> onAnswer, bool retry);
}
