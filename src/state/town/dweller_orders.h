// What the town's dwellers are out for: the player gives one some goods, and he comes back with a thing for each.
#pragma once
#include "protocol/names.h"

namespace DwellerOrders {
// Who is at home can go at once. Who is at work has to stop first.
enum class Whereabouts { Elsewhere, AtHome, AtWork, Out, Back };
Whereabouts WhereIs(int32_t groupID);

Ref<Orvo::DwellerOrder> Of(int32_t groupID); // null: he is at home, or at work
bool IsReady(const Orvo::DwellerOrder& order);
}
