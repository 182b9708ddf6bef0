// The errands of the town's dwellers. The player gives a dweller some goods, and the dweller returns later with an item
// for each.
#pragma once
#include "protocol/names.h"

namespace DwellerOrders {
// Where a dweller is. A dweller at home can leave on an errand immediately. A dweller at work must stop working first.
enum class Whereabouts { Elsewhere, AtHome, AtWork, Out, Back };
Whereabouts WhereIs(int32_t groupID);

Ref<Orvo::DwellerOrder> Of(int32_t groupID); // null: the dweller isn't on an errand
bool IsReady(const Orvo::DwellerOrder& order);
}
