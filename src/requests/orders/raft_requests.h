// Requests about the raft of the town on screen. The caller locks it before, and names it in the request:
//   auto raft = DataManager::Instance().Raft.Get();
//   if (raft->TryLock()) SendRaftOpen()->Unlock(raft);
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendRaftOpen();
Ref<NetMessageContext> SendRaftOpenNow(int crystal); // the price that the player was shown

// What the boxes bring flies from that point of the screen once they are filled: another helper may have been faster.
Ref<NetMessageContext> SendRaftBoxSupply(List<int16_t> boxNoList, Vec2 from);
Ref<NetMessageContext> SendRaftBoxSupplyHelp(int16_t boxNo, Vec2 from); // in another player's town

Ref<NetMessageContext> SendRaftBoxNeedHelp(int16_t boxNo, int stuffRefID, int count); // the goods are for the analysts
Ref<NetMessageContext> SendRaftBoxHelpClose(int16_t boxNo, int64_t helperID); // accepts what that helper has brought

// What the full lines bring is claimed; the server refuses any other amounts. When its time is over, the raft leaves with
// a claim of 0 and 0, and `autoClose`.
Ref<NetMessageContext> SendRaftClose(int rewardCoin, int rewardPoint, bool autoClose);
}
