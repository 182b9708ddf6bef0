/*
 * Chooses goods for orders in two stages: it first collects everything the owner can have, then
 * narrows this down by preferences and picks at random. Supplies reads the owner's level, stores,
 * factories, animals and trees once per call, and the later steps only consult it. Level and
 * ownership are strict, while preferences go through Prefer, which ignores a wish that no goods
 * meet. Preferences are applied one after another, so an earlier one outweighs a later one. All
 * random numbers come from the caller's `dice`, and changing the order of the draws changes the
 * result for a given state of it.
 */
#include "services/rules/orders/goods.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/mail.h"
#include "protocol/ranch.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/people/presence.h"
#include <set>

namespace Rules {
using Goods = std::vector<Ref<Blueprint::Stuff>>;

// ---- what there is to choose from

namespace {
struct Supplies {
    std::set<int> products; // of the owner's factories
    // Goods that no recipe, animal or tree yields, and that aren't made from lacking goods, never
    // get in here; only their level limits them.
    std::set<int> lacking;  // goods whose factory, animal or tree the owner lacks, and all that is made from them
    std::set<int> inStore;
    int level;

    explicit Supplies(int64_t owner);
    bool Allow(const Blueprint::Stuff& goods) const {
        // Both limits apply: goods with 10 and 14 need level 14.
        return std::max(goods.LevLimit, goods.OrderLevLimit) <= level && !lacking.contains(goods.ID);
    }
    bool IsNewProduct(const Blueprint::Stuff& goods) const {
        // New means unlocked in about the last quarter of the levels. At level 30 the bound is 22,
        // so goods from level 23 on count.
        return products.contains(goods.ID) && goods.LevLimit > level * 3 / 4;
    }
};
}

Supplies::Supplies(int64_t owner) {
    auto& me = *FindStored<AvatarBag>(owner);
    auto& town = *FindStored<TownBag>(owner);
    level = me.AvatarLevel->Level;
    for (auto& item : me.Barn->BarnItemList) inStore.insert(item->BarnItemRef);
    for (auto& item : me.Silo->SiloItemList) inStore.insert(item->SiloItemRef);

    std::set<int> factories, animals, trees;
    // A factory in any other state counts as lacking, and so do its products.
    for (auto& factory : town.FactoryList)
        if (factory->State == FactoryState::Normal) factories.insert(factory->FactoryRef);
    for (auto& ranch : town.RanchList)
        for (auto& animal : ranch->LivestockList) animals.insert(animal->LivestockRef);
    for (auto& tree : town.TreeList) trees.insert(tree->TreeRef);

    for (auto [id, recipe] : Table<Blueprint::FactoryRecipe>())
        (factories.contains(recipe->Factory) ? products : lacking).insert(id);
    std::set<int> given;
    for (auto [id, animal] : Table<Blueprint::Livestock>())
        (animals.contains(id) ? given : lacking).insert(animal->Product->ItemRef);
    for (auto [id, tree] : Table<Blueprint::Tree>()) (trees.contains(id) ? given : lacking).insert(tree->FruitID);
    // Must come before the loop below, which would otherwise also exclude everything made from
    // these goods.
    for (int goods : given) lacking.erase(goods); // the owner gets these from another animal or tree

    auto isLacking = [this](auto& material) { return material && lacking.contains(material->ItemRef); };
    // A product can itself be a material, so one pass may not be enough: without milk there is no
    // cream, and without cream no cake. The set only grows, so the loop ends.
    for (size_t known = 0; known != lacking.size();) { // until no more products of lacking goods are found
        known = lacking.size();
        for (auto [id, recipe] : Table<Blueprint::FactoryRecipe>())
            if (isLacking(recipe->Material1) || isLacking(recipe->Material2) || isLacking(recipe->Material3))
                lacking.insert(id);
    }
}

static Goods GoodsOfKind(bool Blueprint::Stuff::* kind, const Supplies& supplies) {
    Goods goods;
    // Goods without a value are left out because CountFor divides by it.
    for (auto [id, row] : Table<Blueprint::Stuff>())
        if ((*row).*kind && row->OrderValue > 0 && supplies.Allow(*row)) goods.push_back(row);
    return goods;
}

// ---- the choice

static bool Happens(int permille, std::mt19937& dice) { return int(dice() % 1000) < permille; }

// Keeps only the goods for which `suits` returns true, unless there are none.
static void Prefer(Goods& goods, auto suits) {
    Goods suitable;
    std::ranges::copy_if(goods, std::back_inserter(suitable), suits);
    if (!suitable.empty()) goods = suitable;
}

// Keeps only the goods that reach the value with few pieces. If none is valuable enough, keeps the most valuable ones,
// because no silo holds hundreds of wheat.
static void PreferFewPieces(Goods& goods, int value, int maxOfAKind) {
    // With a value of 100 and at most 12 pieces, goods worth 9 to 100 suit. If the best are worth
    // 3, the maximum doubles to 24, 48 and then 96... until 3 times the maximum reaches 100.
    auto suits = [&](auto& row) { return row->OrderValue <= value && value <= row->OrderValue * maxOfAKind; };
    while (maxOfAKind < value && std::ranges::none_of(goods, suits)) maxOfAKind *= 2;
    Prefer(goods, suits);
}

// Returns how many pieces of the goods make up the value, within its limits if possible.
static int CountFor(const Blueprint::Stuff& goods, int value, int valueMin, int valueMax) {
    // `least` is rounded up and `most` down. At a price of 30 and limits of 100 to 200, a value of
    // 100 is nearest to 3 pieces, but `least` raises this to 4. If no count fits, `most` wins, but
    // one piece is the minimum.
    int price = goods.OrderValue, most = valueMax / price, least = (valueMin + price - 1) / price;
    return std::max(1, std::min(std::max((value + price / 2) / price, least), most));
}

List<Ref<MaterialItem>> PickOrderGoods(int64_t owner, const WantedGoods& wanted, std::mt19937& dice) {
    const Supplies supplies(owner);
    Goods goods = GoodsOfKind(wanted.kind, supplies);
    // Both limits can be drawn; valueMax must not be below valueMin.
    int left = wanted.valueMin + int(dice() % uint32_t(wanted.valueMax - wanted.valueMin + 1));
    int leastLeft = wanted.valueMin, mostLeft = wanted.valueMax;
    auto order = New<List<Ref<MaterialItem>>>();
    if (wanted.prefersNew)
        Prefer(goods, [&](auto& row) { return supplies.IsNewProduct(*row) && row->OrderValue <= wanted.valueMax; });
    for (int kinds = 1 + int(dice() % uint32_t(wanted.maxKinds)); kinds > 0 && !goods.empty(); --kinds) {
        const bool isLast = kinds == 1;
        // Each kind gets an equal part of what is left. Only the last has to meet the remaining
        // limits; the others stay within their share unless a single piece costs more.
        const int share = left / kinds;
        Goods choice = goods;
        PreferFewPieces(choice, share, wanted.maxOfAKind);
        if (isLast)
            Prefer(choice, [&](auto& row) {
                int value = row->OrderValue * CountFor(*row, share, leastLeft, mostLeft);
                return leastLeft <= value && value <= mostLeft;
            });
        if (Happens(wanted.inStorePml, dice))
            Prefer(choice, [&](auto& row) { return supplies.inStore.contains(row->ID); });
        if (Happens(wanted.factoryPml, dice))
            Prefer(choice, [&](auto& row) { return supplies.products.contains(row->ID); });

        auto chosen = PickOne(choice, dice);
        int count = CountFor(*chosen, share, isLast ? leastLeft : 0, isLast ? mostLeft : share);
        Add(order, Make<MaterialItem>(chosen->ID, count));
        // No kind may occur twice in an order.
        std::erase(goods, chosen);
        // With 130 left, limits of 100 and 160 and two kinds, the share is 65. Three pieces at 20
        // leave 70, with limits of 40 and 100 for the last kind.
        for (int* rest : {&left, &leastLeft, &mostLeft}) *rest = std::max(0, *rest - count * chosen->OrderValue);
        if (left == 0) break;
    }
    return order;
}

Ref<Blueprint::Stuff> RandomGoodsFor(int64_t owner, bool Blueprint::Stuff::* kind, std::mt19937& dice, int inStorePml) {
    const Supplies supplies(owner);
    Goods goods = GoodsOfKind(kind, supplies);
    if (Happens(inStorePml, dice)) Prefer(goods, [&](auto& row) { return supplies.inStore.contains(row->ID); });
    // Comes after the stores, so cheap goods in store remain if nothing else there is valuable
    // enough.
    Prefer(goods, [&](auto& row) { return row->OrderValue >= supplies.level; }); // no cheap goods at high levels
    return goods.empty() ? nullptr : PickOne(goods, dice);
}
}
