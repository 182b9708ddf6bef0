// Keeps the buildings of the town on screen in step with their models.
#pragma once

namespace Jobs { // TODO their changes
// Each shows the buildings of its kind.
void ApplyHouse();
void ApplyShop();
void ApplyWarehouse();
void ApplySlotBuilding();
void ApplyAquarium();
void ApplyBeautyShop();
void ApplyLaboratory();
void ApplyCraftShop();
}
