// Requests of the capsule machine and of mystery boxes.
#pragma once
#include "engine/object/fn.h"
#include "protocol/names.h"

namespace NetworkHelper {
// ---- the capsule machine. After a refusal its screen closes, and only onRefused runs, which may be absent.
void SendGachaRenew(Action<> next = nullptr); // a new board, also before the last one is over
// Both callbacks apply what the player has got, which they show first.
void SendGachaStart(Action<Ref<Orvo::GachaPickAck>> onPicked, Action<> onRefused);
void CollectGachaFreeTicket(Action<Ref<Orvo::GachaFreeTicketCollectAck>> onCollected, Action<> onRefused);

// ---- mystery boxes. `next` runs whatever the result, and may be absent.
void SendRandomBoxOpen(int slotNo, int randomBoxRef, Action<> next);
void SendRandomBoxCoolTimeSkip(int slotNo, int costCrystal, Action<> next);
void SendRandomBoxSlotAdd(Action<> next);
void SendRandomBoxRewardCollect(Ref<Orvo::RandomBox> box, Action<> next); // its screen shows the rewards
}
