// Requests made inside the craft shop. `ackHandler` runs last, whatever the result, and may be null.
#pragma once
#include "engine/math/vec2.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendCraftShopDesignBuy(int craftDesignRefID, Vec2 pos, Ref<GOAction<>> ackHandler); // it flies from that point
// What it costs and gives is applied by UIStateCraftShop, when the thing has been made.
void SendCraftShopItemBuy(int craftDesignRefID, Ref<GOAction<>> ackHandler);
}
