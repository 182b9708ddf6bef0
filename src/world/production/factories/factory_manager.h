#pragma once
#include "world/objects/controller_registry.h"
#include "world/production/factories/factory_controller.h"

// The factories of the town on screen.
class FactoryManager final : public ManagerBase<FactoryManager, ProductionManager<FactoryController>> {
public:
    FactoryManager();
    void ShowCompleteWidget(bool active); // shows or hides all bubbles, which are hidden while the player moves things
};
