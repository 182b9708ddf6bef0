// Requests about the time order. All but the first lock it until their answer has come.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendTimeOrderAdd(Action<> beforeAddLog); // asks for a new one, which may not be due yet
void SendTimeOrderAccept(int32_t timeOrderRef);
void SendTimeOrderSupply(int32_t timeOrderRef, int16_t boxNo, Ref<GOAction<>> nextFun); // which follows a success
void SendTimeOrderSwitchReward(int32_t timeOrderRef, Ref<GOAction<>> nextFun);          // which always follows
void SendTimeOrderExtend(int32_t timeOrderRef);
void SendTimeOrderDrop(int32_t timeOrderRef);
void SendTimeOrderClose(Ref<Orvo::TimeOrder> timeOrder); // collects its reward
}
