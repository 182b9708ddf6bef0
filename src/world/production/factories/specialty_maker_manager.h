#pragma once
#include "world/objects/controller_registry.h"
#include "world/production/factories/specialty_maker_controller.h"

// The specialty makers of the town on screen.
class SpecialtyMakerManager final
    : public ManagerBase<SpecialtyMakerManager, ProductionManager<SpecialtyMakerController>> {
public:
    SpecialtyMakerManager();
    void ChangeCtrlState();               // on a visit, the tip icon points at any one that would take a hand
    void ShowCompleteWidget(bool active); // the bubbles of all; they are hidden while things are moved
};
