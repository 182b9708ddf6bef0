// Requests made inside the craft shop.
#pragma once
#include "engine/math/vec2.h"
#include "engine/object/obj.h"

class NetMessageContext;
namespace NetworkHelper {
Ref<NetMessageContext> SendCraftShopDesignBuy(int craftDesignRefID, Vec2 pos); // the design flies from `pos`
// Applies the gains immediately. If the player is in the shop, they see the item being made before it flies to the HUD.
Ref<NetMessageContext> SendCraftShopItemBuy(int craftDesignRefID);
}
