// Requests about Willow's order. All but the first lock it until their answer has come.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendWillowOrderBuy(int32_t willowOrderRef, Action<> beforeAddLog = nullptr);
void SendWillowOrderSupply(int32_t willowOrderRef, int16_t boxNo, Ref<GOAction<>> nextFun); // which follows a success
void SendWillowOrderExtend(int32_t willowOrderRef);
void SendWillowOrderDrop(int32_t willowOrderRef);
void SendWillowOrderClose(Ref<Orvo::WillowOrder> willowOrder); // collects its reward
}
