// Keeps the craft shop in step with the server.
#pragma once
#include "engine/math/vec2.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyCraftShopChange(List<Ref<Orvo::CraftShopChangeBase>> changes); // the next two
void UpdateCraftShopData(List<Ref<Orvo::CraftShopChangeBase>> changes);
void ApplyCraftShop(List<Ref<Orvo::CraftShopChangeBase>> changes);

// What an answer has given to the player, who may have turned to something else since: in the shop he sees it being made
// when he is free, elsewhere it only flies to him.
Routine ChangeStateCraftShop(Ref<Orvo::CraftShopItemBuyAck> answer);
void FlyCraftedThing(Vec2 from, const Orvo::CraftShopItemBuyAck& answer);
}
