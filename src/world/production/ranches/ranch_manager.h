#pragma once
#include "world/objects/controller_registry.h"
#include "world/production/ranches/ranch_controller.h"

// The ranches of the area on screen.
class RanchManager final : public ManagerBase<RanchManager, ProductionManager<RanchController>> {
public:
    using ProductionManager::Find;
    // Returns the ranch with this ID. For an animal's ID, returns the first ranch that has an animal with its number.
    Ref<RanchController> Find(InstanceID id) const;

    // Returns the number of the first loaded ranch of this type that contains the whole area; 0: none does.
    int64_t IsInRectRanchId(GridRect placeArea, Blueprint::RanchType type) const;
};
