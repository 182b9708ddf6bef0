// Requests about Willow's order. All but the first lock it until their answer has come.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendWillowOrderBuy(int32_t willowOrderRef, Action<> beforeAddLog);
void SendWillowOrderSupply(int32_t willowOrderRef, int16_t boxNo, Ref<GOAction<>> nextFun); // which follows a success
void SendWillowOrderExtend(int32_t willowOrderRef);
void SendWillowOrderDrop(int32_t willowOrderRef);
void SendWillowOrderClose(Ref<Orvo::WillowOrder> willowOrder); // collects its reward
}
