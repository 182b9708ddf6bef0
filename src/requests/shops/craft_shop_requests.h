// Requests about the craft shop. `ackHandler` runs last, whatever the result; any callback may be null.
#pragma once
#include "engine/math/vec2.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendCraftShopAdd(int craftShopRefId, Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> ackHandler);
void SendCraftShopMove(Ref<Orvo::GrPos> pos, Blueprint::Direction dir, Ref<GOAction<>> ackHandler);
void SendCraftShopComplete(Action<> ackHandler);
void SendCraftShopCompleteNow(int costCrystal, Action<> ackHandler, Action<> underflowCrystalHandler);

void SendCraftShopDesignBuy(int craftDesignRefID, Vec2 pos, Ref<GOAction<>> ackHandler); // it flies from that point
// What it costs and gives is applied by UIStateCraftShop, when the thing has been made.
void SendCraftShopItemBuy(int craftDesignRefID, Ref<GOAction<>> ackHandler);
}
