#pragma once
#include "world/objects/controller_registry.h"
#include "world/production/factories/specialty_maker_controller.h"

// The specialty makers of the town on screen.
class SpecialtyMakerManager final
    : public ManagerBase<SpecialtyMakerManager, ProductionManager<SpecialtyMakerController>> {
public:
    SpecialtyMakerManager();
    // During a visit, shows the tip icon above a random maker that the player may help.
    void ChangeCtrlState();
    void ShowCompleteWidget(bool active); // shows or hides all bubbles, which are hidden while the player moves things
};
