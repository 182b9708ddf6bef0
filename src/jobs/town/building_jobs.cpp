#include "jobs/town/building_jobs.h"
#include "world/buildings/building_manager.h"

namespace Jobs {
void ApplyHouse() { BuildingManager::Instance().ShowAll(IdentifierType::House); }
void ApplyShop() { BuildingManager::Instance().ShowAll(IdentifierType::Shop); }
void ApplyWarehouse() { BuildingManager::Instance().ShowAll(IdentifierType::WareHouse); }
void ApplyAquarium() { BuildingManager::Instance().ShowAll(IdentifierType::Aquarium); }
void ApplyBeautyShop() { BuildingManager::Instance().ShowAll(IdentifierType::BeautyShop); }
void ApplyLaboratory() { BuildingManager::Instance().ShowAll(IdentifierType::Laboratory); }
void ApplyCraftShop() { BuildingManager::Instance().ShowAll(IdentifierType::CraftShop); }

void ApplySlotBuilding() { // TODO Dock::UpdateDockState for a dock
    BuildingManager::Instance().ShowAll(IdentifierType::SlotBuilding);
}
}
