// Keeps the clothes shop, the furniture shop and the goods on their stands in sync with the server. Changes to shops
// that the town doesn't have are ignored.
#pragma once
#include "engine/object/date_time.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyShopChange(List<Ref<Orvo::ShopChangeBase>> changes); // calls the next two functions
void UpdateShopData(List<Ref<Orvo::ShopChangeBase>> changes);
void ApplyShop(List<Ref<Orvo::ShopChangeBase>> changes);

Routine ApplyShopDisplayItems(int32_t shopNo, List<Ref<Orvo::ShopItem>> items, DateTime expireAt); // calls the next two
void UpdateShopDisplayItemData(int32_t shopNo, List<Ref<Orvo::ShopItem>> items, DateTime expireAt);
// Sets the timer for the next goods. If the player is in that shop, also shows the new goods there, and closes the
// screen for buying one of the old ones, if it is open.
void ApplyShopDisplayItem(int32_t shopNo);
}
