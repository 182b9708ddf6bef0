// Requests about offers with a time limit. The player gets one after hesitating to buy something, or on reaching a new
// level.
#pragma once
#include "engine/object/obj.h"

class NetMessageContext;

namespace NetworkHelper {
void SendChanceShopOpen(int chanceShopRef); // shows no warning if the offer has expired, or is already bought or open

// Buys the offer with the game's own currency. `retry`: true if this completes an interrupted purchase; the player is
// then told about its success.
Ref<NetMessageContext> SendChanceShopBuy(int saleItemRef, bool retry);
Ref<NetMessageContext> SendLevelChanceShopBuy(int saleItemRef, bool retry);
}
