// The order board. A delivered order moves to a separate slot until the player collects the pay, and a new order takes
// its place immediately. The first slot is for special orders, of which there are only a few a day.
#include "foundation/math/random.h"
#include "protocol/achievement.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rules/calendar.h"
#include "services/rules/orders/order_terms.h"
#include "services/rules/player.h"

namespace Rules {
constexpr int SpecialSlot = 1, DeliveredSlot = 99, NewcomersUntil = 10;

static Ref<BoardOrderItem> OrderIn(int slot) { return Find(Me().BoardOrderItemList, &BoardOrderItem::SlotNo, slot); }

// ---- the daily limit of special orders

static Ref<AvatarSpecialBoardOrder> Specials() {
    auto& specials = Me().AvatarSpecialBoardOrder;
    if (!specials || specials->WillResetAt <= Now())
        specials = Make<AvatarSpecialBoardOrder>(
            Constant(Blueprint::ConstantType::SpecialBoardOrderCountMax), /*extra=*/0, StartOfDay(DayNo() + 1));
    return specials;
}

static void TellSpecials() { Tell(From<BoardOrderChangeSpecialInfo>(Specials())); }

// ---- the orders on the board

static int BoardUnlockLevel() {
    return RowWith(&Blueprint::ActionPermit::Action, Blueprint::PermitActionType::BoardOrder)->Level;
}

static int LastSlot() {
    constexpr int first = 4, most = 9, levelsBetween = 3;
    return std::min(first + (MyLevel() - BoardUnlockLevel()) / levelsBetween, most);
}

static WantedGoods TermsOf(int slot) {
    auto row = TermsForLevel<Blueprint::BoardOrderLevel>();
    auto kind = &Blueprint::Stuff::BoardOrder;
    WantedGoods terms{kind, row->MaxItemQty, row->ValueMin, row->ValueMax, row->InvenCheckPml};
    if (slot == SpecialSlot) terms = {kind, row->SpMaxItemQty, row->SpValueMin, row->SpValueMax, row->SpInvenCheckPml};
    // A quarter of the orders are for one new product. This is decided once, even if NewOrder picks the goods again.
    if (Random::Range(0, 4) == 0) {
        terms.prefersNew = true;
        terms.maxKinds = 1;
    }
    return terms;
}

static bool IsOnBoard(List<Ref<MaterialItem>> goods) {
    auto content = [](auto& item) { return std::pair(item->ItemRef, item->Count); };
    return std::ranges::any_of(Me().BoardOrderItemList,
        [&](auto& order) { return std::ranges::is_permutation(order->MaterialList, goods, {}, content, content); });
}

// Avoids an order that is on the board already, because two equal ones look like a mistake.
static Ref<BoardOrderItem> NewOrder(int slot) {
    auto order = Make<BoardOrderItem>(slot, BoardOrderItemState::Normal);
    auto terms = TermsOf(slot);
    int tries = 10;
    do order->MaterialList = PickOrderGoods(MyId(), terms, Random::generator->bits);
    while (IsOnBoard(order->MaterialList) && --tries > 0);
    order->SpecialOrder = slot == SpecialSlot;
    return order;
}

static DateTime& OrderAddedAt(int slot) { return StoredMoment("OrderHung" + std::to_string(slot)); }

static void Hang(Ref<BoardOrderItem> order) {
    Remove(Me().BoardOrderItemList, OrderIn(order->SlotNo));
    Add(Me().BoardOrderItemList, order);
    OrderAddedAt(order->SlotNo) = Now();
}

// Turns the order into one that a new player can fill immediately: a few pieces of the goods that they have the most
// of.
static void AskForStoredGoods(BoardOrderItem& order) {
    constexpr int fewPieces = 4;
    Ref<Blueprint::Stuff> most;
    for (auto [id, row] : Table<Blueprint::Stuff>())
        if (row->BoardOrder && (!most || OwnedCount(Stock::Stuff, id) > OwnedCount(Stock::Stuff, most->ID))) most = row;
    int pieces = std::min(OwnedCount(Stock::Stuff, most->ID) / 2, fewPieces);
    if (pieces > 0) order.MaterialList = {Make<MaterialItem>(most->ID, pieces)};
}

// Adds an order to each open slot that has none, for example after a level-up. Returns the new orders.
static List<Ref<BoardOrderItem>> AddMissingOrders() {
    auto added = New<List<Ref<BoardOrderItem>>>();
    const bool isFirstBoard = Me().BoardOrderItemList.empty() && MyLevel() < NewcomersUntil;
    for (int slot = SpecialSlot; slot <= LastSlot(); ++slot)
        if (!OrderIn(slot)) Hang(Add(added, NewOrder(slot)));
    if (isFirstBoard && !added.empty()) AskForStoredGoods(*OrderIn(SpecialSlot + 1));
    return added;
}

static void TellOfMissingOrders() {
    auto change = Make<BoardOrderChangeItemAdd>();
    change->BoardOrderItemList = AddMissingOrders();
    if (!change->BoardOrderItemList.empty()) Tell(change);
}

static void TellOrders(std::initializer_list<Ref<BoardOrderItem>> orders) {
    auto change = Make<BoardOrderChangeItemUpdate>();
    for (auto& order : orders) Add(change->BoardOrderItemList, order);
    Tell(change);
}

// Returns how many the player has, with those that the factories have finished or are making.
static int CountWithFactories(int goods) {
    int count = OwnedCount(Stock::Stuff, goods);
    for (auto& factory : MyTown().FactoryList)
        for (auto& product : factory->ProductList)
            if (product->ItemRef == goods) count += Row<Blueprint::FactoryRecipe>(goods)->Quantity;
    return count;
}

static bool HasGoodsFor(const BoardOrderItem& order) {
    return std::ranges::all_of(
        order.MaterialList, [](auto& goods) { return CountWithFactories(goods->ItemRef) >= goods->Count; });
}

// Replaces old orders that the player can't fill, so that they don't block the board forever. A new player's orders are
// kept. A player who travels may be out to buy goods for an order, so they all stay until the player is home again.
// Orders become old only at five in the morning. Otherwise they could disappear while the player is working on them.
static void ReplaceOldOrders() {
    constexpr int daysToFill = 3;
    auto dayOf = [](DateTime at) { return DayNo(at - Hours(5)); }; // the hours after midnight belong to the evening
    if (MyLevel() < NewcomersUntil || TownId() != MyId()) return;
    for (int slot = SpecialSlot; slot <= LastSlot(); ++slot) {
        auto order = OrderIn(slot);
        if (!order || order->CoolEndAt > Now()) continue;
        if (OrderAddedAt(slot) == DateTime()) OrderAddedAt(slot) = Now(); // the town was saved before this rule existed
        const bool isOld = dayOf(Now()) - dayOf(OrderAddedAt(slot)) > daysToFill;
        if (isOld && !HasGoodsFor(*order)) Hang(NewOrder(slot));
    }
}

ON(Arrival) {
    if (MyLevel() < BoardUnlockLevel()) return;
    Specials();
    ReplaceOldOrders();
    AddMissingOrders();
}

// ---- requests

static Ref<BoardOrderItem> MyOrder(int slot) {
    MyTown();
    NeedPermit(Blueprint::PermitActionType::BoardOrder);
    return Need(OrderIn(slot), BoardOrderResult::BadSlotNo);
}

static Ref<BoardOrderItem> MyOpenOrder(int slot) {
    auto order = MyOrder(slot);
    Need(order->State == BoardOrderItemState::Normal && order->CoolEndAt <= Now(), BoardOrderResult::BadOrderItemState);
    return order;
}

RULE(BoardOrderOpen) {
    MyTown();
    NeedPermit(Blueprint::PermitActionType::BoardOrder);
    TellSpecials();
    TellOfMissingOrders();
}

static Ref<BoardOrderItem> NextOrder(const BoardOrderItem& delivered) {
    auto next = NewOrder(delivered.SlotNo);
    if (!delivered.SpecialOrder) return next;
    auto specials = Specials();
    specials->RemainOrderLimit = int16_t(std::max(specials->RemainOrderLimit - 1, 0));
    if (specials->RemainOrderLimit == 0) next->CoolEndAt = specials->WillResetAt;
    TellSpecials();
    return next;
}

RULE(BoardOrderItemSupply) {
    auto order = MyOpenOrder(req.SlotNo);
    auto last = OrderIn(DeliveredSlot);
    Need(!last || last->State != BoardOrderItemState::WaitForCollectReward, BoardOrderResult::WaitForCollectReward);
    for (auto& goods : order->MaterialList) Spend(goods);

    auto next = NextOrder(*order);
    Remove(Me().BoardOrderItemList, order);
    order->SlotNo = DeliveredSlot;
    order->State = BoardOrderItemState::WaitForCollectReward;
    Hang(order);
    Hang(next);
    TellOrders({order, next});
    TellOfMissingOrders();
    AnnounceDeed(Blueprint::MainQuestActionType::BoardOrderComplete);
    AnnounceDeed(Blueprint::AchievementAction::BoardOrderItemSupply);
}

// Returns the pay, including the bonuses of the dwellers working in the town.
static int WithDwellerBonus(int pay, Blueprint::DwellerBoostType kind) {
    int permille = 1000;
    if (auto info = MyTown().DwellerInfo)
        for (auto& dweller : info->DwellerList) {
            auto row = Row<Blueprint::Dweller>(dweller->DwellerRef);
            bool helps = row && row->BoostType == kind && dweller->ActionState == DwellerActionState::Running;
            if (helps) permille += row->BoostPml;
        }
    return pay * permille / 1000;
}

RULE(BoardOrderItemCollect) {
    auto order = MyOrder(req.SlotNo);
    Need(order->State == BoardOrderItemState::WaitForCollectReward, BoardOrderResult::NoOrderItemReward);
    int coins = 0, exp = 0;
    for (auto& goods : order->MaterialList) {
        auto row = Row<Blueprint::Stuff>(goods->ItemRef);
        coins += goods->Count * (order->SpecialOrder ? row->SpBoardOrderCoin : row->BoardOrderCoin);
        exp += goods->Count * (order->SpecialOrder ? row->SpBoardOrderExp : row->BoardOrderExp);
    }
    order->State = BoardOrderItemState::RewardCollected;
    Tell(From<BoardOrderChangeItemState>(order));
    Earn(Coin, WithDwellerBonus(coins, Blueprint::DwellerBoostType::BoardOrderCoin));
    AddExp(WithDwellerBonus(exp, Blueprint::DwellerBoostType::BoardOrderExp));
}

RULE(BoardOrderItemRefuse) {
    constexpr int minutesUntilTheNext = 5;
    auto refused = MyOpenOrder(req.SlotNo);
    auto next = NewOrder(refused->SlotNo);
    next->CoolEndAt = Now() + Minutes(minutesUntilTheNext);
    Hang(next);
    TellOrders({next});
    TellOfMissingOrders();
}

static int PriceOfNextSpecial() {
    int price = 0;
    for (auto [number, row] : Table<Blueprint::BoardOrderCost>()) {
        price = row->PriceCrystal;
        if (number == Specials()->ExtraOrderCount + 1) break;
    }
    return price;
}

RULE(BoardOrderItemSkipCoolTime) {
    auto order = MyOrder(req.SlotNo);
    Need(order->CoolEndAt > Now(), BoardOrderResult::BadOrderItemState);
    Pay(Crystal, order->SpecialOrder ? PriceOfNextSpecial()
                                     : PriceOfWait(order->CoolEndAt, &Blueprint::TimeCost::BoardOrderWaitingTime));
    const bool isBeyondAllowance = order->SpecialOrder && order->CoolEndAt == Specials()->WillResetAt;
    if (isBeyondAllowance) {
        ++Specials()->ExtraOrderCount;
        TellSpecials();
    }
    order->CoolEndAt = JustNow();
    Tell(From<BoardOrderChangeItemState>(order));
}
}
