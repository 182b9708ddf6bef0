// Requests for the capsule machine and for mystery boxes.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- the capsule machine
Ref<NetMessageContext> SendGachaRenew(); // gets a new board, even if the previous one isn't used up
// The caller must apply the gains of these two. If the server refuses, the machine's screen closes.
Ref<NetMessageContext> SendGachaStart();
Ref<NetMessageContext> CollectGachaFreeTicket();

// ---- mystery boxes
Ref<NetMessageContext> SendRandomBoxOpen(int slotNo, int randomBoxRef);
Ref<NetMessageContext> SendRandomBoxCoolTimeSkip(int slotNo, int costCrystal);
Ref<NetMessageContext> SendRandomBoxSlotAdd();
Ref<NetMessageContext> SendRandomBoxRewardCollect(Ref<Orvo::RandomBox> box); // opens the screen that shows the rewards
}
