// Requests made inside the craft shop.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/obj.h"

class NetMessageContext;
namespace NetworkHelper {
Ref<NetMessageContext> SendCraftShopDesignBuy(int craftDesignRefID, Vec2 pos); // it flies from that point
// What it costs and gives is applied by UIStateCraftShop, when the thing has been made.
Ref<NetMessageContext> SendCraftShopItemBuy(int craftDesignRefID);
}
