// Requests about the raft of the town on screen. The caller must lock it first:
//   auto raft = DataManager::Instance().Raft.Get();
//   if (raft->TryLock()) SendRaftOpen()->Unlock(raft);
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendRaftOpen();
Ref<NetMessageContext> SendRaftOpenNow(int crystal); // `crystal`: the price on the screen

// The rewards fly from `from`, a point in the UI, but only after the response, because another helper may be faster.
Ref<NetMessageContext> SendRaftBoxSupply(List<int16_t> boxNoList, Vec2 from);
Ref<NetMessageContext> SendRaftBoxSupplyHelp(int16_t boxNo, Vec2 from); // fills a box in another player's town

// Asks other players for the box's goods. `stuffRefID` and `count` are only for analytics.
Ref<NetMessageContext> SendRaftBoxNeedHelp(int16_t boxNo, int stuffRefID, int count);
Ref<NetMessageContext> SendRaftBoxHelpClose(int16_t boxNo, int64_t helperID); // accepts what that helper has brought

// The rewards must be those for the full lines, otherwise the server refuses. For a raft whose time is up, pass 0 for
// both rewards, and true for `autoClose`.
Ref<NetMessageContext> SendRaftClose(int rewardCoin, int rewardPoint, bool autoClose);
}
