// The clothes that the player has not looked at yet, by the bag that has a place for them.
#pragma once
#include "protocol/names.h"

namespace NewClothes {
using Type = Blueprint::ClothBagType;
int CountNew(Type type);
bool IsAnythingNew(); // for any bag
bool IsNew(Type type, int32_t equipmentRef);
void MarkAsNew(int32_t equipmentRef); // not what no bag holds, as hair
void MarkAsSeen(Type type, int32_t equipmentRef);
void ResetNewIcon(); // all of them have been seen
}
