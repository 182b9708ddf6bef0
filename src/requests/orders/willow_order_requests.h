// Requests about Willow's order. All but the first lock it until their response arrives.
#pragma once
#include "engine/object/fn.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendWillowOrderBuy(int32_t willowOrderRef, Action<> beforeAddLog = nullptr);
Ref<NetMessageContext> SendWillowOrderSupply(int32_t willowOrderRef, int16_t boxNo);
void SendWillowOrderExtend(int32_t willowOrderRef);
void SendWillowOrderDrop(int32_t willowOrderRef);
void SendWillowOrderClose(Ref<Orvo::WillowOrder> willowOrder); // collects the order's reward
}
