// Which goods others ask for.
#pragma once
#include "services/rules/rule.h"
#include <random>

namespace Rules {
// The terms of an order, as the tables of all kinds of orders have them for each level.
struct Wanted {
    bool Blueprint::Stuff::* kind; // the goods' flag for such orders
    int kinds;                     // of goods, at most
    int valueMin, valueMax;        // of all together, in OrderValue
    int inStorePml = 0;            // of a thousand goods, how many lie in the owner's stores
    int factoryPml = 0;            // and how many come from his factories
    int mostOfAKind = 12;          // pieces, as long as there are goods dear enough
};

// What the town's owner can have: his level allows it, and he has the animal, tree or factory that gives it. Empty: there
// is nothing that he can have.
List<Ref<MaterialItem>> GoodsFor(int64_t owner, const Wanted& wanted, std::mt19937& dice);

// One kind of goods that the owner can have; the caller decides how many pieces. Null: there is none.
Ref<Blueprint::Stuff> AnyGoodsFor(int64_t owner, bool Blueprint::Stuff::* kind, std::mt19937& dice, int inStorePml = 0);
}
