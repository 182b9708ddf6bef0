#pragma once
#include "world/buildings/facility_controller.h"
#include "world/objects/controller_registry.h"

// The facilities of the town on screen.
class FacilityManager final : public ManagerBase<FacilityManager, ProductionManager<FacilityController>> {
public:
    void ApplyActionMark() { // the barn has changed: shows which facilities can be completed now
        for (auto& [no, ctrl] : Ctrls) ctrl->UpdateActionMark();
    }
};
