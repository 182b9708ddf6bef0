// The clothes that the player hasn't looked at yet, for each bag that can hold them.
#pragma once
#include "protocol/names.h"

namespace NewClothes {
using Type = Blueprint::ClothBagType;
int CountNew(Type type);
bool IsAnythingNew(); // whether there are new clothes in any bag
bool IsNew(Type type, int32_t equipmentRef);
void MarkAsNew(int32_t equipmentRef); // ignores what no bag can hold, such as hair
void MarkAsSeen(Type type, int32_t equipmentRef);
void ResetNewIcon(); // marks all clothes as seen
}
