/*
 * Looks ranches up among the registered controllers, either by ID, where an animal's ID leads to
 * its ranch, or by type and area.
 */
#include "world/production/ranches/ranch_manager.h"
#include "protocol/ranch.h"

Ref<RanchController> RanchManager::Find(InstanceID id) const {
    if (id.Type != IdentifierType::Livestock) return ProductionManager::Find(id);
    return Find([id](auto& ranch) { return ranch->Data->HasLivestock(int16_t(id.No)); });
}

int64_t RanchManager::IsInRectRanchId(GridRect placeArea, Blueprint::RanchType type) const {
    auto found = Find([&](auto& ranch) {
        // A ranch without a scene object is passed over, even if its cells contain the area.
        return ranch->Data->RanchRef->Type == type && ranch->GetSceneObject() &&
               ranch->Placement.Cells().IsInRect(placeArea);
    });
    return found ? found->Data->RanchID : 0;
}
