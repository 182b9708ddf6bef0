// Requests about flowers and shellfish.
#pragma once
#include "engine/object/obj.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// The garden.
Ref<NetMessageContext> SendFlowerSlotUpgrade(int newFlowerSlotRef);
Ref<NetMessageContext> SendFlowerTimeUpgrade(int newFlowerTimeRef);
Ref<NetMessageContext> SendFlowerSeedSupply(int flowerRef, int16_t supplyCount);
Ref<NetMessageContext> SendFlowerSeedActive(List<int32_t> activeFlowerRefList);

// Picking. The caller applies what a FlowerSlotCollectAck or ShellfishCollectAck changes of the things, the stores and the
// level.
Ref<NetMessageContext> SendFlowerSlotCollect(List<int16_t> slotList);
Ref<NetMessageContext> SendShellfishCollect(List<int32_t> shellfishNoList);
}
