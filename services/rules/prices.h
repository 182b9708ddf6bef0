// Prices in crystals, for ending a wait and for missing goods and coins.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// Returns the price for ending a wait now, from a column of the TimeCost table:
//   PriceOfWait(farm->GrowAt, &TimeCost::FarmProductionTime)
template<class Step, class Count> int PriceOfWait(DateTime until, Count Step::* column) {
    if (until <= Now()) return 0;
    int price = 0;
    for (auto [crystals, step] : Table<Step>()) {
        price = crystals;
        if (until - Now() <= Minutes((*step).*column)) break;
    }
    return price;
}
int PriceOfBuilding(DateTime buildAt); // the price of completing the building now
int PriceOfGoods(List<Ref<MaterialItem>> goods);
int PriceOfCoins(int coins);

// Pays `price`, but refuses if the player was shown a lower one. A higher one is accepted, because the price of a wait
// falls while the request is on its way.
void PayCrystals(int price, int shownPrice);
}
