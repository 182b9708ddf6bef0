// Requests about facilities and their storage. For those about a facility under construction, the caller must lock it
// first, and add its Unlock to the returned context.
#pragma once
#include "engine/object/component.h"
#include "protocol/names.h"

class FacilityData;
class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendFacilityAdd(int facilityRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendFacilityMove(int facilityNo, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
// Brings materials to the building site. The last ones complete the facility.
Ref<NetMessageContext> SendFacilityMaterialAddAndComplete(
    Ref<FacilityData> data, int supplyQty1, int supplyQty2, int supplyQty3);
Ref<NetMessageContext> SendFacilityTimeSkip(int facilityNo, int facilityRefID, int costCrystalSum);

void SendFacilityInvenAdd(int facilityNo, int facilityRefId); // moves the facility into storage
// Takes a facility out of storage.
Ref<NetMessageContext> SendFacilityInvenRemove(int facilityRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir);
Ref<NetMessageContext> SendFacilityStorageCapacityIncrease();
}
