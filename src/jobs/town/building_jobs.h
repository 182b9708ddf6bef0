// Keeps the buildings of the town on screen in step with their models.
// The changes of the house stand in house_jobs.h, those of the shops in jobs/shops/.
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

Routine ApplyWareHouseChange(List<Ref<Orvo::WareHouseChangeBase>> changes); // the next two
void UpdateWarehouseData(List<Ref<Orvo::WareHouseChangeBase>> changes);     // a new grade only in the player's own town
void ApplyWarehouse(List<Ref<Orvo::WareHouseChangeBase>> changes);

Routine ApplySlotBuildingChange(List<Ref<Orvo::SlotBuildingChangeBase>> changes); // the next two
void UpdateSlotBuildingData(List<Ref<Orvo::SlotBuildingChangeBase>> changes);
void ApplySlotBuilding(List<Ref<Orvo::SlotBuildingChangeBase>> changes);

Routine ApplyLaboratoryChange(List<Ref<Orvo::LaboratoryChangeBase>> changes); // the next two
void UpdateLaboratoryData(List<Ref<Orvo::LaboratoryChangeBase>> changes);
void ApplyLaboratory(List<Ref<Orvo::LaboratoryChangeBase>> changes);
}
