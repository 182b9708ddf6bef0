// Chooses the goods that orders ask for.
#pragma once
#include "services/rules/rule.h"
#include <random>

namespace Rules {
// The terms of an order. Each kind of order has a table with its terms for each level.
struct WantedGoods {
    bool Blueprint::Stuff::* kind; // the column that is true for the goods of such orders
    int maxKinds;                  // the maximum number of different goods
    int valueMin, valueMax;        // the limits for the total OrderValue of all pieces
    int inStorePml = 0;            // per mille: the chance that goods in the owner's stores are preferred
    int factoryPml = 0;            // per mille: the chance that products of the owner's factories are preferred
    int maxOfAKind = 12;           // the maximum number of pieces of each; exceeded if all goods are too cheap
    bool prefersNew = false;       // the owner's newest products are preferred
};

// Returns goods that `owner` can have: their level allows the goods, and they own the animal, tree or factory that
// produces them. Empty: there are no such goods.
List<Ref<MaterialItem>> PickOrderGoods(int64_t owner, const WantedGoods& wanted, std::mt19937& dice);

// Returns one kind of goods that the owner can have; the caller decides how many pieces. Null: there is none.
Ref<Blueprint::Stuff> RandomGoodsFor(
    int64_t owner, bool Blueprint::Stuff::* kind, std::mt19937& dice, int inStorePml = 0);
}
