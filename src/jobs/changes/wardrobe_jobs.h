// What changes in the player's clothes and collections. An absent list does nothing.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// For clothes that only change their place: they are not marked as new, as ApplyAssets would.
Routine ApplyClothBagItems(List<Ref<Orvo::ClothBagChangeBase>> changes);
Routine ApplyClothCabinetItems(List<Ref<Orvo::ClothCabinetChangeBase>> changes);

Routine ApplyClothCollectionChange(List<Ref<Orvo::ClothCollectionChangeBase>> changes);
Routine ApplyFurnitureCollectionChange(List<Ref<Orvo::FurnitureCollectionChangeBase>> changes);
}
