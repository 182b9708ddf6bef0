// Requests about the player's order board. Those that give a context leave it to the caller to lock the order before, and to
// name it in the request:   if (order->TryLock()) SendBoardOrderRefuse(order)->Unlock(order);
#pragma once
#include "engine/math/vec3.h"
#include "protocol/names.h"

class BoardOrderItemData;
class NetMessageContext;

namespace NetworkHelper {
void SendBoardOrderOpen(); // for a board that has no orders yet
Ref<NetMessageContext> SendBoardOrderRefuse(Ref<BoardOrderItemData> order);
// The board is busy from now on: until the balloon has nearly landed, or until the server refuses.
Ref<NetMessageContext> SendBoardOrderSupply(Ref<BoardOrderItemData> order);
Ref<NetMessageContext> SendBoardOrderSkipCoolTime(Ref<BoardOrderItemData> order);
// Does nothing while the order is locked. The reward flies from that place in the town.
void SendBoardOrderRewardCollect(Ref<BoardOrderItemData> order, Vec3 position);
}
