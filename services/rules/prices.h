// What time and lacking things cost in crystals.
#pragma once
#include "services/rules/rule.h"

namespace Rules {
// Of ending a wait now, by that column of the table TimeCost: PriceOfWait(farm->GrowAt, &TimeCost::FarmProductionTime)
template<class Step, class Count> int PriceOfWait(DateTime until, Count Step::* column) {
    if (until <= Now()) return 0;
    int price = 0;
    for (auto [crystals, step] : Table<Step>()) {
        price = crystals;
        if (until - Now() <= Minutes((*step).*column)) break;
    }
    return price;
}
int PriceOfBuilding(DateTime buildAt); // of ending it now
int PriceOfGoods(List<Ref<MaterialItem>> goods);
int PriceOfCoins(int coins);

// Pays the price, unless the player was shown a lower one. A higher one is no fault: prices of time fall on the way.
void PayCrystals(int price, int shown);
}
