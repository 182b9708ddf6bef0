/*
 * Stores a facility's table row, building state and delivered materials, and decides whether its
 * construction can be completed. Set must come before CheckMatForComplete, which reads the
 * materials from FacilityRef.
 */
#include "state/production/facility_data.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"

void FacilityData::Set(int64_t facilityID, int32_t facilityRefID, int32_t townRefID) {
    FacilityID = facilityID;
    FacilityRef = Row<Blueprint::Facility>(facilityRefID);
    TownRefID = townRefID;
}

void FacilityData::SetState(Orvo::FacilityState state, DateTime buildAt) {
    FacilityState = state;
    BuildAt = buildAt;
}

void FacilityData::SetMaterialQty(int32_t qty1, int32_t qty2, int32_t qty3) {
    Material1Qty = qty1;
    Material2Qty = qty2;
    Material3Qty = qty3;
}

bool FacilityData::CheckMatForComplete() const {
    if (!IsWaitForBuildComplete()) return false;
    auto barn = DataManager::Instance().MyAvatar->Stuff;
    // A null material needs nothing and passes. Otherwise the barn's stock and the delivered
    // amount count together: with a Count of 10, 4 brought and 6 in the barn are enough.
    auto isAtHand = [&](const Ref<Orvo::MaterialItem>& material, int32_t brought) {
        return !material || barn->FindItemByRefID(material->ItemRef) + brought >= material->Count;
    };
    return isAtHand(FacilityRef->Material1, Material1Qty) && isAtHand(FacilityRef->Material2, Material2Qty) &&
           isAtHand(FacilityRef->Material3, Material3Qty);
}
