// Requests about the time order. All but the first lock it until their response arrives.
#pragma once
#include "engine/object/fn.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
void SendTimeOrderAdd(Action<> beforeAddLog); // requests the next order, which the server only adds when it is due
void SendTimeOrderAccept(int32_t timeOrderRef);
Ref<NetMessageContext> SendTimeOrderSupply(int32_t timeOrderRef, int16_t boxNo);
void SendTimeOrderSwitchReward(int32_t timeOrderRef);
void SendTimeOrderExtend(int32_t timeOrderRef);
void SendTimeOrderDrop(int32_t timeOrderRef);
void SendTimeOrderClose(Ref<Orvo::TimeOrder> timeOrder); // collects the order's reward
}
