// Offers that are open for a limited time, for who hesitates and for new levels.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
void SendChanceShopOpen(int chanceShopRef); // the player hears nothing of an offer that is over, bought or open

// For the game's own money. `retry`: the player is told when it has succeeded.
Ref<NetMessageContext> SendChanceShopBuy(int saleItemRef, bool retry);
Ref<NetMessageContext> SendLevelChanceShopBuy(int saleItemRef, bool retry);
}
