// Offers that are open for a limited time, for who hesitates and for new levels.
#pragma once
#include "engine/object/fn.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendChanceShopOpen(int chanceShopRef); // the player hears nothing of an offer that is over, bought or open

// For the game's own money. The callback follows any answer. `retry`: the player is told when it has succeeded.
void SendChanceShopBuy(int saleItemRef, Action<Orvo::ChanceShopResult> onAnswer, bool retry);
void SendLevelChanceShopBuy(int saleItemRef, Action<Orvo::LevelChanceShopResult> onAnswer, bool retry);
}
