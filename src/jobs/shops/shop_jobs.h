// Keeps the clothes shop and the furniture shop, and the goods on their stands, in step with the server.
// A change of a shop that the town doesn't have is passed over.
#pragma once
#include "engine/object/date_time.h"
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyShopChange(List<Ref<Orvo::ShopChangeBase>> changes); // the next two
void UpdateShopData(List<Ref<Orvo::ShopChangeBase>> changes);
void ApplyShop(List<Ref<Orvo::ShopChangeBase>> changes);

Routine ApplyShopDisplayItems(int32_t shopNo, List<Ref<Orvo::ShopItem>> items, DateTime expireAt); // the next two
void UpdateShopDisplayItemData(int32_t shopNo, List<Ref<Orvo::ShopItem>> items, DateTime expireAt);
// While the player is in that shop: shows its goods anew, and closes the view of one that may be gone.
void ApplyShopDisplayItem(int32_t shopNo);
}
