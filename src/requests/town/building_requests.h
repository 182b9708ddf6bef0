// Requests that move, build and upgrade the town's buildings. A `nextFun` or an `ackHandler` follows any answer and may be
// absent. Where a context is given, the caller has locked the building and names it there.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
void SendHouseMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
Ref<NetMessageContext> SendHouseUpgrade(int houseRefID); // the row of the next grade

void SendWareHouseMove(int wareHouseNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);

void SendShopMove(int shopNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
Ref<NetMessageContext> SendShopUpgrade(int buildingNo); // also opens a broken one

void SendLaboratoryAdd(int laboratoryRefID, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> ackHandler);
void SendLaboratoryMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> ackHandler);
Ref<NetMessageContext> SendLaboratoryComplete(); // when its building time is over, as all that are called so
Ref<NetMessageContext> SendLaboratoryCompleteNow(int laboratoryRefID, int costCrystalSum);

void SendCraftShopAdd(int craftShopRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> ackHandler);
void SendCraftShopMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> ackHandler);
Ref<NetMessageContext> SendCraftShopComplete();
Ref<NetMessageContext> SendCraftShopCompleteNow(int costCrystal);

void SendSlotBuildingUpgrade(int slotBuildingNo);
Ref<NetMessageContext> SendSlotBuildingComplete(int slotBuildingNo);
Ref<NetMessageContext> SendSlotBuildingCompleteNow(int slotBuildingNo, int slotBuildingRefID, int costCrystalSum);

void SendBeautyShopMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
Ref<NetMessageContext> SendBeautyShopUpgrade(); // begins its construction
Ref<NetMessageContext> SendBeautyShopComplete();
}
