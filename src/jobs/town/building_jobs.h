// Keeps the buildings of the town on screen in sync with their data. For changes to the house, see house_jobs.h; for
// changes to the shops, see jobs/shops/.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Each shows the buildings of its kind.
void ApplyHouse();
void ApplyShop();
void ApplyWarehouse();
void ApplySlotBuilding();
void ApplyAquarium();
void ApplyBeautyShop();
void ApplyLaboratory();
void ApplyCraftShop();

Routine ApplyWareHouseChange(List<Ref<Orvo::WareHouseChangeBase>> changes); // calls the next two functions
void UpdateWarehouseData(List<Ref<Orvo::WareHouseChangeBase>> changes);     // ignores new grades in other towns
void ApplyWarehouse(List<Ref<Orvo::WareHouseChangeBase>> changes);

Routine ApplySlotBuildingChange(List<Ref<Orvo::SlotBuildingChangeBase>> changes); // calls the next two functions
void UpdateSlotBuildingData(List<Ref<Orvo::SlotBuildingChangeBase>> changes);
void ApplySlotBuilding(List<Ref<Orvo::SlotBuildingChangeBase>> changes);

Routine ApplyLaboratoryChange(List<Ref<Orvo::LaboratoryChangeBase>> changes); // calls the next two functions
void UpdateLaboratoryData(List<Ref<Orvo::LaboratoryChangeBase>> changes);
void ApplyLaboratory(List<Ref<Orvo::LaboratoryChangeBase>> changes);
}
