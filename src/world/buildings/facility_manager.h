#pragma once
#include "world/buildings/facility_controller.h"
#include "world/objects/controller_registry.h"

// The facilities of the town on screen.
class FacilityManager final : public ManagerBase<FacilityManager, ProductionManager<FacilityController>> {
public:
    // Shows which facilities can be completed now. Call this when the contents of the barn have changed.
    void ApplyActionMark() {
        for (auto& [no, ctrl] : Ctrls) ctrl->UpdateActionMark();
    }
};
