// Requests about the player's order board. If a function returns a context, the caller must lock the order first:
//   if (order->TryLock()) SendBoardOrderRefuse(order)->Unlock(order);
#pragma once
#include "engine/math/vec3.h"
#include "protocol/names.h"

class BoardOrderItemData;
class NetMessageContext;

namespace NetworkHelper {
void SendBoardOrderOpen(); // requests the first orders, for a board that has none yet
Ref<NetMessageContext> SendBoardOrderRefuse(Ref<BoardOrderItemData> order);
// Marks the board as busy until the balloon has nearly landed, or until the server refuses.
Ref<NetMessageContext> SendBoardOrderSupply(Ref<BoardOrderItemData> order);
Ref<NetMessageContext> SendBoardOrderSkipCoolTime(Ref<BoardOrderItemData> order);
// Does nothing while the order is locked. The reward flies from `position`, a point in the town.
void SendBoardOrderRewardCollect(Ref<BoardOrderItemData> order, Vec3 position);
}
