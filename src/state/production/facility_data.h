#pragma once
#include "engine/rx/value.h"
#include "protocol/names.h"
#include "state/lockable_base.h"

// A facility of the town.
class FacilityData final : public LockableBase { // TODO where it stands, and how far it is built
public:
    Ref<Blueprint::Facility> FacilityRef;
    Value<int32_t> Material1Qty, Material2Qty, Material3Qty; // brought to the building site so far
};
