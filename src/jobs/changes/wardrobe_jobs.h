// Jobs that apply changes to the player's clothes and collections. A null list does nothing.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// These apply changes without marking clothes as new, unlike ApplyAssets. Use them for clothes that were only moved.
Routine ApplyClothBagItems(List<Ref<Orvo::ClothBagChangeBase>> changes);
Routine ApplyClothCabinetItems(List<Ref<Orvo::ClothCabinetChangeBase>> changes);

Routine ApplyClothCollectionChange(List<Ref<Orvo::ClothCollectionChangeBase>> changes);
Routine ApplyFurnitureCollectionChange(List<Ref<Orvo::FurnitureCollectionChangeBase>> changes);
}
