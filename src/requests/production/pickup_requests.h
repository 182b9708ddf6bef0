// Requests about flowers and shellfish.
#pragma once
#include "engine/object/fn.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// The garden.
Ref<NetMessageContext> SendFlowerSlotUpgrade(int newFlowerSlotRef);
Ref<NetMessageContext> SendFlowerTimeUpgrade(int newFlowerTimeRef);
Ref<NetMessageContext> SendFlowerSeedSupply(int flowerRef, int16_t supplyCount);
Ref<NetMessageContext> SendFlowerSeedActive(List<int32_t> activeFlowerRefList);

// Picking. The handler gets every answer, and applies its changes of the things, the stores and the level.
void SendFlowerSlotCollect(List<int16_t> slotList, Action<Ref<Orvo::FlowerSlotCollectAck>> ackHandler);
void SendShellfishCollect(List<int32_t> shellfishNoList, Action<Ref<Orvo::ShellfishCollectAck>> ackHandler);
}
