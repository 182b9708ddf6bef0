#pragma once
#include "world/objects/controller_registry.h"
#include "world/production/ranches/ranch_controller.h"

// The ranches of the area on screen.
class RanchManager final : public ManagerBase<RanchManager, ProductionManager<RanchController>> {
public:
    using ProductionManager::Find;
    Ref<RanchController> Find(InstanceID id) const; // of a ranch; of an animal, the first that holds its number

    // The number of the first loaded ranch of that type that holds all of the area; 0: there is none.
    int64_t IsInRectRanchId(GridRect placeArea, Blueprint::RanchType type) const;
};
