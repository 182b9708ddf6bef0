// Requests that move, build and upgrade the town's buildings. The caller has locked what it must. A `nextFun` or an
// `ackHandler` follows any answer and may be absent; an `underflowCrystalHandler` takes the place of the warning.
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
void SendLaboratoryComplete(Action<> ackHandler);
void SendLaboratoryCompleteNow(
    int laboratoryRefID, int costCrystalSum, Action<> ackHandler, Action<> underflowCrystalHandler);

void SendCraftShopAdd(int craftShopRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> ackHandler);
void SendCraftShopMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> ackHandler);
void SendCraftShopComplete(Action<> ackHandler);
void SendCraftShopCompleteNow(int costCrystal, Action<> ackHandler, Action<> underflowCrystalHandler);

// TODO the change job and the rules of these three, which come with the dock
void SendSlotBuildingUpgrade(int slotBuildingNo);
void SendSlotBuildingComplete(int slotBuildingNo, Action<> ackHandler);
void SendSlotBuildingCompleteNow(int slotBuildingNo, int slotBuildingRefID, int costCrystalSum, Action<> ackHandler,
    Action<> underflowCrystalHandler);

void SendBeautyShopMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
Ref<NetMessageContext> SendBeautyShopUpgrade(); // begins its construction
Ref<NetMessageContext> SendBeautyShopComplete(Action<> ackHandler);
}
