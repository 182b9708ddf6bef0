// Requests about facilities and their storage. For one that builds, the caller has locked the facility, and names it in the
// context.
#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class FacilityData;
class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendFacilityAdd(int facilityRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendFacilityMove(int facilityNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
// Brings materials to its site; with the last of them it is complete.
Ref<NetMessageContext> SendFacilityMaterialAddAndComplete(
    Ref<FacilityData> data, int supplyQty1, int supplyQty2, int supplyQty3);
Ref<NetMessageContext> SendFacilityTimeSkip(int facilityNo, int facilityRefID, int costCrystalSum);

void SendFacilityInvenAdd(int facilityNo, int facilityRefId); // into the storage
Ref<NetMessageContext> SendFacilityInvenRemove(
    int facilityRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir); // and out of it
Ref<NetMessageContext> SendFacilityStorageCapacityIncrease();
}
