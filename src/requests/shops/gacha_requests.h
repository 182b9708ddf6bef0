// Requests of the capsule machine and of mystery boxes.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- the capsule machine
Ref<NetMessageContext> SendGachaRenew(); // a new board, also before the last one is over
// The caller applies what these have brought, when he has shown it. After a refusal the machine's screen closes.
Ref<NetMessageContext> SendGachaStart();
Ref<NetMessageContext> CollectGachaFreeTicket();

// ---- mystery boxes
Ref<NetMessageContext> SendRandomBoxOpen(int slotNo, int randomBoxRef);
Ref<NetMessageContext> SendRandomBoxCoolTimeSkip(int slotNo, int costCrystal);
Ref<NetMessageContext> SendRandomBoxSlotAdd();
Ref<NetMessageContext> SendRandomBoxRewardCollect(Ref<Orvo::RandomBox> box); // its screen shows the rewards
}
