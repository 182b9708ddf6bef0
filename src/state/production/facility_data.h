#pragma once
#include "state/lockable_base.h"
#include "state/town/construction.h"
#include "state/town/town_place.h"

// Something in the town that characters can sit, lie or play on. It is built from up to three materials.
class FacilityData final : public LockableBase, public TownPlace, public Construction {
public:
    int64_t FacilityID = 0;
    Ref<Blueprint::Facility> FacilityRef;
    Orvo::FacilityState FacilityState = {};
    FacilityBuildState BuildState = FacilityBuildState::NONE;
    Value<int32_t> Material1Qty, Material2Qty, Material3Qty; // brought to the building site so far

    void Set(int64_t facilityID, int32_t facilityRefID, int32_t townRefID);
    void SetState(Orvo::FacilityState state, DateTime buildAt);
    bool IsUnfinished() const override { return FacilityState == Orvo::FacilityState::WaitForBuild; }
    void SetMaterialQty(int32_t qty1, int32_t qty2, int32_t qty3);
    bool CheckMatForComplete() const; // its building time has elapsed, and the barn has the missing materials
};
