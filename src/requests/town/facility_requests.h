// Requests about facilities and their storage. `nextFun` and `ackHandler` follow any answer, after its jobs.
#pragma once
#include "engine/object/component.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

class FacilityData;
class NetMessageContext;

namespace NetworkHelper {
void SendFacilityAdd(int facilityRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
void SendFacilityMove(int facilityNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun);
// Brings materials to its site; with the last of them it is complete. The caller has locked it.
Ref<NetMessageContext> SendFacilityMaterialAddAndComplete(
    Ref<FacilityData> data, int supplyQty1, int supplyQty2, int supplyQty3);
void SendFacilityTimeSkip(
    int facilityNo, int faclityRefID, int costCrystalSum, Action<> ackHandler, Action<> underflowCrystalHandler);

void SendFacilityInvenAdd(int facilityNo, int facilityRefId); // into the storage
void SendFacilityInvenRemove(
    int facilityRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> nextFun); // and out of it
void SendFacilityStorageCapacityIncrease(Ref<GOAction<>> nextFun);
}
