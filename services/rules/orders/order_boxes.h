// What time orders and Willow's orders have in common: boxes of goods that the player fills within a time limit, and
// extensions of that limit.
#pragma once
#include "protocol/factory.h"
#include "protocol/order.h"
#include "services/rules/orders/order_terms.h"

namespace Rules {
// Adds the boxes to a new order, according to the terms for the player's level.
template<class Box, class Terms, class Order>
void AddOrderBoxes(Order& order, bool Blueprint::Stuff::* kind, std::mt19937& dice) {
    auto terms = TermsForLevel<Terms>();
    WantedGoods wanted{
        kind, terms->MaxItemQty, terms->ValueMin, terms->ValueMax, terms->InvenCheckPml, terms->FactoryCheckPml};
    int16_t number = 0;
    for (auto& goods : PickOrderGoods(MyId(), wanted, dice))
        Add(order.BoxList, Make<Box>(++number, decltype(Box::BoxState)::Opened, goods->ItemRef, goods->Count));
}

template<class Order> bool IsFilled(const Order& order) {
    return std::ranges::none_of(
        order.BoxList, [](auto& box) { return box->BoxState == decltype(box->BoxState)::Opened; });
}

// An order whose boxes are all filled doesn't expire, so that the player can collect its reward at any time.
template<class Order> bool HasExpired(const Order& order) { return order.ExpireAt < Now() && !IsFilled(order); }

template<class Order, class Box> Ref<Box> FillBox(const Order& order, List<Ref<Box>> boxes, int16_t number) {
    if (HasExpired(order)) throw Refusal{{"AlreadyExpired"}};
    auto box = Find(boxes, &Box::BoxNo, number);
    if (!box) throw Refusal{{"BadBoxNo"}};
    if (box->BoxState != decltype(box->BoxState)::Opened) throw Refusal{{"BadBoxState"}};
    Spend(box->ItemRef, box->ItemCount);
    box->BoxState = decltype(box->BoxState)::Closed;
    return box;
}

// Returns the row with the cost of the next extension or switch, when `remaining` of them are left. The table has a row
// for each, in the order in which they are used.
template<class Step> Ref<Step> NextCostRow(int remaining) {
    if (remaining < 1) throw Refusal{{"BadRemainCount"}};
    return Row<Step>(int(Table<Step>().size()) - remaining + 1);
}
inline void PayCoinsOrCrystals(int coins, int crystals) { coins > 0 ? Pay(Coin, coins) : Pay(Crystal, crystals); }

// Extends an expired order. Its additional time starts now.
template<class Step, class Order> void Extend(Order& order) {
    if (!HasExpired(order)) throw Refusal{{"NotYetExpired"}};
    auto step = NextCostRow<Step>(order.RemainExtendCount);
    PayCoinsOrCrystals(step->ExtendCostCoin, step->ExtendCostCrystal);
    --order.RemainExtendCount;
    order.ExpireAt = Now() + Seconds(step->ExtendTime);
}

template<class Terms> void GainOrderReward(const Terms& row) {
    Gain(row.EquipmentReward, Stock::Equipment);
    Gain(row.FurnitureReward, Stock::Furniture);
    AddFame(row.Fame);
}
}
