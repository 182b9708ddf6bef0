/*
 * Calculates prices in crystals for buildings, missing goods and missing coins, and takes the
 * payment.
 */
#include "protocol/calculations.h"
#include "protocol/factory.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "services/rules/player.h"

namespace Rules {
int PriceOfBuilding(DateTime buildAt) { return PriceOfWait(buildAt, &Blueprint::TimeCost::BuildTime); }

int PriceOfGoods(List<Ref<MaterialItem>> goods) {
    int price = 0;
    for (auto& item : goods) price += Row<Blueprint::Stuff>(item->ItemRef)->CrystalCost * item->Count;
    return price;
}

int PriceOfCoins(int coins) {
    // The row's ID is the player's level, so the rate depends on the level.
    return ExchangeCalc::CoinToCrystal(coins, Row<Blueprint::CoinPack>(MyLevel())->CoinPerCrystal);
}

void PayCrystals(int price, int shownPrice) {
    if (shownPrice < price) throw Refusal{{"BadCrystalCost", "BadCostCrystal", "BadCostCrystalSum", "BadCrystalMatch"}};
    // Takes the current price, not the shown one: if 5 was shown and the price is now 4, the
    // player pays 4.
    Pay(Crystal, price);
}
}
