// Requests that move, build and upgrade the town's buildings. For an upgrade or a completion, the caller must lock the
// building first, and add its Unlock to the returned context.
#pragma once
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendHouseMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendHouseUpgrade(int houseRefID); // `houseRefID`: the next grade

Ref<NetMessageContext> SendWareHouseMove(int wareHouseNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);

Ref<NetMessageContext> SendShopMove(int shopNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendShopUpgrade(int buildingNo); // also opens a broken shop

Ref<NetMessageContext> SendLaboratoryAdd(int laboratoryRefID, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendLaboratoryMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendLaboratoryComplete(); // call Complete when the construction time is up, CompleteNow earlier
Ref<NetMessageContext> SendLaboratoryCompleteNow(int laboratoryRefID, int costCrystalSum);

Ref<NetMessageContext> SendCraftShopAdd(int craftShopRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendCraftShopMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendCraftShopComplete();
Ref<NetMessageContext> SendCraftShopCompleteNow(int costCrystal);

Ref<NetMessageContext> SendSlotBuildingUpgrade(int slotBuildingNo);
Ref<NetMessageContext> SendSlotBuildingComplete(int slotBuildingNo);
Ref<NetMessageContext> SendSlotBuildingCompleteNow(int slotBuildingNo, int slotBuildingRefID, int costCrystalSum);

Ref<NetMessageContext> SendBeautyShopMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendBeautyShopUpgrade(); // starts building the shop's next grade
Ref<NetMessageContext> SendBeautyShopComplete();
}
