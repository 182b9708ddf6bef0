// Requests about the goods in the clothes shop and the furniture shop, and for buying coins with crystals.
#pragma once
#include "engine/math/vec3.h"
#include "engine/object/obj.h"
#include <cstdint>
#include <string>

class NetMessageContext;

namespace NetworkHelper {
void SendShopItemUpdate(int32_t shopNo); // shows no warning if it is too early for new goods
Ref<NetMessageContext> SendShopItemUpdateNow(int32_t shopNo, int32_t costCrystal);

struct ShopPurchase {
    int32_t shopNo = 0, slotNo = 0, itemRef = 0;
    // The types and the count are only for the publisher's record.
    std::string itemType, currencyType;
    int32_t currencyCount = 0;
};
Ref<NetMessageContext> SendShopItemBuy(ShopPurchase purchase);

// Collects the owner's share of a visitor's payment. It flies from `worldPoint`.
void SendShopItemRewardCollect(int32_t shopNo, int32_t slotNo, Vec3 worldPoint);

Ref<NetMessageContext> SendCoinBuy(int32_t coin, int32_t costCrystal);
}
