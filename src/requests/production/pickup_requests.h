// Requests about flowers and shellfish.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// ---- the garden
Ref<NetMessageContext> SendFlowerSlotUpgrade(int newFlowerSlotRef);
Ref<NetMessageContext> SendFlowerTimeUpgrade(int newFlowerTimeRef);
Ref<NetMessageContext> SendFlowerSeedSupply(int flowerRef, int16_t supplyCount);
Ref<NetMessageContext> SendFlowerSeedActive(List<int32_t> activeFlowerRefList);

// ---- picking
// The caller must apply the response's changes to the picked objects, the storage and the player's level.
Ref<NetMessageContext> SendFlowerSlotCollect(List<int16_t> slotList);
Ref<NetMessageContext> SendShellfishCollect(List<int32_t> shellfishNoList);
}
