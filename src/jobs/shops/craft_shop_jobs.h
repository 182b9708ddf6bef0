// Keeps the craft shop in step with the server.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyCraftShopChange(List<Ref<Orvo::CraftShopChangeBase>> changes); // the next two
void UpdateCraftShopData(List<Ref<Orvo::CraftShopChangeBase>> changes);
void ApplyCraftShop(List<Ref<Orvo::CraftShopChangeBase>> changes);

Routine ChangeStateCraftShop(Ref<Orvo::CraftShopItemBuyAck> answer); // shows the thing being made, and hands it over
}
