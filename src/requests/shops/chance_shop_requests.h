// Requests about offers with a time limit. The player gets one after hesitating to buy something, or with a new level.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
void SendChanceShopOpen(int chanceShopRef); // shows no warning if the offer is over, bought or already open

// Buys the offer with the game's own currency. `retry`: true if this completes an interrupted purchase, which the
// player is told about.
Ref<NetMessageContext> SendChanceShopBuy(int saleItemRef, bool retry);
Ref<NetMessageContext> SendLevelChanceShopBuy(int saleItemRef, bool retry);
}
