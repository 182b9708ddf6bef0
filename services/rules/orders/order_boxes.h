// What time orders and Willow's have in common: boxes of goods that the player fills within a time, and what prolongs it.
#pragma once
#include "protocol/factory.h"
#include "protocol/order.h"
#include "services/rules/orders/order_terms.h"

namespace Rules {
// Fills a new order with boxes, by the terms of the player's level.
template<class Box, class Terms, class Order>
void FillBoxes(Order& order, bool Blueprint::Stuff::* kind, std::mt19937& dice) {
    auto terms = TermsForLevel<Terms>();
    Wanted wanted{
        kind, terms->MaxItemQty, terms->ValueMin, terms->ValueMax, terms->InvenCheckPml, terms->FactoryCheckPml};
    int16_t number = 0;
    for (auto& goods : GoodsFor(MyId(), wanted, dice))
        Add(order.BoxList, Make<Box>(++number, decltype(Box::BoxState)::Opened, goods->ItemRef, goods->Count));
}

template<class Order> bool IsFilled(const Order& order) {
    return std::ranges::none_of(
        order.BoxList, [](auto& box) { return box->BoxState == decltype(box->BoxState)::Opened; });
}

// The reward of a filled one waits, however long.
template<class Order> bool HasRunOut(const Order& order) { return order.ExpireAt < Now() && !IsFilled(order); }

template<class Order, class Box> Ref<Box> FillBox(const Order& order, List<Ref<Box>> boxes, int16_t number) {
    if (HasRunOut(order)) throw Refusal{{"AlreadyExpired"}};
    auto box = Find(boxes, &Box::BoxNo, number);
    if (!box) throw Refusal{{"BadBoxNo"}};
    if (box->BoxState != decltype(box->BoxState)::Opened) throw Refusal{{"BadBoxState"}};
    Spend(box->ItemRef, box->ItemCount);
    box->BoxState = decltype(box->BoxState)::Closed;
    return box;
}

// Of a table with a row for each step, in the order of their ids: what the next one takes when so many are left.
template<class Step> Ref<Step> NextStep(int remaining) {
    if (remaining < 1) throw Refusal{{"BadRemainCount"}};
    return Row<Step>(int(Table<Step>().size()) - remaining + 1);
}
inline void PayCoinsOrCrystals(int coins, int crystals) { coins > 0 ? Pay(Coin, coins) : Pay(Crystal, crystals); }

// The order goes on from now.
template<class Step, class Order> void Extend(Order& order) {
    if (!HasRunOut(order)) throw Refusal{{"NotYetExpired"}};
    auto step = NextStep<Step>(order.RemainExtendCount);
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
