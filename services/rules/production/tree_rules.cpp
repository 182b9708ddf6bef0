// Fruit trees. A tree dies after `Life` harvests. Then it can be cut down, or bought again in its place.
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/farm.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "protocol/town.h"
#include "services/rules/avatar/skills.h"
#include "services/rules/player.h"

namespace Rules {
// The town is a parameter because TreeFruitWater looks in the town being visited, while the other
// rules look in the player's own.
static Ref<Tree> TreeOf(TownBag& town, int no) {
    return Need(Find(town.TreeList, &Tree::TreeNo, no), TreeResult::BadTreeNo);
}

static Ref<Blueprint::Tree> KindOf(Ref<Tree> tree) { return Row<Blueprint::Tree>(tree->TreeRef); }

// Starts the wait for the next fruit, for new, revived and just harvested trees alike. With a
// `Life` of 3, the harvests leave 2, 1 and 0, and at 0 the tree is dead. A dead tree gets a
// `FruitAt` too, but it has no effect, since harvesting checks the state first.
static void BeginSeason(Ref<Tree> tree, int harvestsLeft) {
    tree->RemainCount = int16_t(harvestsLeft);
    tree->State = harvestsLeft > 0 ? TreeState::Growing : TreeState::Dead;
    tree->FruitAt = Now() + TimeWithSkill(Blueprint::SkillType::Tree, Minutes(KindOf(tree)->CoolTime));
    tree->Helper = nullptr;
}

// Checks neither level, limit nor money; callers do that where it matters. The tree is returned so
// that they can still change it, as GrownPlayer does with `FruitAt`.
static Ref<Tree> AddTree(const Blueprint::Tree& kind, int townRef, Ref<GrPos> pos) {
    auto trees = MyTown().TreeList;
    auto tree = Add(trees, Make<Tree>(NextNo(trees, &Tree::TreeNo), kind.ID, townRef, pos));
    BeginSeason(tree, kind.Life);
    return tree;
}

// Dead trees don't count towards `QuantityMax`: with a maximum of 5, four living trees and one
// dead one still allow a purchase. Level and limit are checked before anything is paid.
static void BuyTree(const Blueprint::Tree& kind) {
    auto livesAsOne = [&](auto& tree) { return tree->TreeRef == kind.ID && tree->State != TreeState::Dead; };
    NeedLevel(kind.LevLimit);
    Need(std::ranges::count_if(MyTown().TreeList, livesAsOne) < kind.QuantityMax, TreeResult::OverflowTreeCount);
    Pay(Coin, kind.Price);
    Pay(Crystal, kind.Crystal);
}

ON(GrownPlayer) { // plants two trees of each kind, with ripe fruit
    // The level is part of the inner loop's condition, so kinds above the player's level get no
    // tree.
    for (auto [id, kind] : Table<Blueprint::Tree>())
        for (int planted = 0; planted < 2 && kind->LevLimit <= MyLevel(); ++planted)
            AddTree(*kind, MainTownRef, event.land.Take(kind->Area, District::Orchard))->FruitAt = JustNow();
}

ON(Renewal) { // lets guests water every tree again
    for (auto& tree : Town().TreeList) tree->Helper = nullptr;
}

RULE(TreeAdd) {
    auto kind = Need(Row<Blueprint::Tree>(req.TreeRef), TreeResult::BadTreeRef);
    NeedOpenArea(req.TownRef);
    BuyTree(*kind);
    TellTown(From<TreeChangeAdd>(AddTree(*kind, req.TownRef, req.Pos)));
}

RULE(TreeMove) {
    auto tree = TreeOf(MyTown(), req.TreeNo);
    Place(*tree, req);
    TellTown(From<TreeChangeMove>(tree));
}

RULE(TreeRemove) {
    for (int no : req.TreeNoList) {
        auto tree = TreeOf(MyTown(), no);
        // A number that is listed twice fails in TreeOf the second time, because the tree has left
        // the list by then.
        Need(tree->State == TreeState::Dead, TreeResult::BadTreeState);
        Remove(MyTown().TreeList, tree);
        TellTown(From<TreeChangeRemove>(tree));
    }
}

RULE(TreeRevive) {
    auto tree = TreeOf(MyTown(), req.TreeNo);
    Need(tree->State == TreeState::Dead, TreeResult::BadTreeState);
    // Must come before BeginSeason: while the tree is still dead, it doesn't count against its own
    // limit. It keeps its number and place.
    BuyTree(*KindOf(tree));
    BeginSeason(tree, KindOf(tree)->Life);
    TellTown(From<TreeChangeState>(tree));
}

RULE(TreeFruitCollect) {
    for (int no : req.TreeNoList) {
        auto tree = TreeOf(MyTown(), no);
        auto kind = KindOf(tree);
        Need(tree->State != TreeState::Dead, TreeResult::BadTreeState);
        Need(tree->FruitAt <= Now(), TreeResult::BadTreeFruitAt);
        // Taking the last fruit kills the tree, but that harvest is still paid out below. This
        // also clears the helper, so guests can water the tree again.
        BeginSeason(tree, tree->RemainCount - 1);
        TellTown(From<TreeChangeState>(tree));
        Gain(kind->FruitID, kind->Quantity);
        AddProductionExp(Blueprint::SkillType::Tree, kind->FruitID, kind->Quantity);
        AnnounceDeed(Blueprint::MainQuestActionType::TreeFruitCollect, kind->FruitID, kind->Quantity);
    }
}

RULE(TreeFruitBearNow) {
    auto tree = TreeOf(MyTown(), req.TreeNo);
    Need(tree->State != TreeState::Dead, TreeResult::BadTreeState);
    // The price depends on the wait that is left, so it has to be worked out before `FruitAt` is
    // overwritten.
    PayCrystals(PriceOfWait(tree->FruitAt, &Blueprint::TimeCost::TreeProductionTime), req.CostCrystalSum);
    tree->FruitAt = JustNow();
    TellTown(From<TreeChangeState>(tree));
}

RULE(TreeFruitWater) {
    auto tree = TreeOf(Town(), req.TreeNo);
    auto isWateredByMe = [](auto& other) { return other->HelperId() == MyId(); };
    Need(TownId() != MyId(), TreeResult::BadTownPermit);
    Need(tree->State != TreeState::Dead, TreeResult::BadTreeState);
    Need(!tree->Helper, TreeResult::AlreadyWatering);
    // Counts the trees in this town that still name the player as helper, not the waterings done.
    // A harvest or a Renewal clears the helper and so frees a place.
    Need(std::ranges::count_if(Town().TreeList, isWateredByMe) <
             Constant(Blueprint::ConstantType::TreeWateringTownCountMax),
        TreeResult::AlreadyWateringMax);
    UseToken(Blueprint::TokenType::TreeWater);
    tree->Helper = InfoOf(MyId());
    TellTown(From<TreeChangeState>(tree));
    Earn(Heart, KindOf(tree)->HelperHeartReward);
    Gain(KindOf(tree)->HelperTicketReward, Stock::Ticket);
    AnnounceDeed(Blueprint::MainQuestActionType::TreeFruitWater);
}
}
