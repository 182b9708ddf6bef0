#pragma once
#include "core/game/manager_base.h"
#include "foundation/log/not_built.h"

// The facilities of the town on screen.
class FacilityManager final : public ManagerBase<FacilityManager> { // TODO the facilities and their controllers
public:
    void ApplyActionMark() { NotBuilt("FacilityManager::ApplyActionMark"); } // which of them can be completed now
};
