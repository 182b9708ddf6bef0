// Keeps the craft shop in sync with the server.
#pragma once
#include "engine/math/vec2.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyCraftShopChange(List<Ref<Orvo::CraftShopChangeBase>> changes); // calls the next two functions
void UpdateCraftShopData(List<Ref<Orvo::CraftShopChangeBase>> changes);
void ApplyCraftShop(List<Ref<Orvo::CraftShopChangeBase>> changes);

// Shows what the player has bought, as soon as they aren't busy. In the shop, they see it being made; elsewhere, it
// only flies to the HUD.
Routine ChangeStateCraftShop(Ref<Orvo::CraftShopItemBuyAck> response);
void FlyCraftedThing(Vec2 from, const Orvo::CraftShopItemBuyAck& response);
}
