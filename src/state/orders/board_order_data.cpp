/*
 * Models the order board: which slots have an open order, what each pays, and which one the player
 * can deliver or collect next. BoardOrderData wraps the server's records in BoardOrderItemData and
 * sorts them, and its getters search that list from the front. Whether an order is open depends on
 * the server clock, so the answers can change without a new record.
 */
#include "state/orders/board_order_data.h"
#include "core/game/server_clock.h"
#include "engine/time/local_clock.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include "state/data_manager.h"
#include <algorithm>

BoardOrderItemData::BoardOrderItemData(Ref<Orvo::BoardOrderItem> order)
    : SlotNo(order->SlotNo), State(order->State), CoolEndAt(order->CoolEndAt),
      MaterialList(OrEmpty(order->MaterialList)), SpecialOrder(order->SpecialOrder) {}

// A slot whose CoolEndAt is exactly now is still cooling down.
bool BoardOrderItemData::IsCoolingDown() const { return ServerClock->Now() <= CoolEndAt; }

bool BoardOrderItemData::CanDeliver(const MyAvatarData& avatar) const {
    bool isOpen = State == Orvo::BoardOrderItemState::Normal && !IsCoolingDown();
    return isOpen && DataHelper::IsEnoughOrder(avatar.Seed, avatar.Stuff, MaterialList);
}

BoardOrderItemData::Pay BoardOrderItemData::Reward() const {
    Pay pay;
    for (auto& goods : MaterialList)
        if (auto row = Row<Blueprint::Stuff>(goods->ItemRef)) {
            // Three goods with a row value of 10 coins add 30. Goods without a table row add
            // nothing.
            pay.coin += goods->Count * (SpecialOrder ? row->SpBoardOrderCoin : row->BoardOrderCoin);
            pay.exp += goods->Count * (SpecialOrder ? row->SpBoardOrderExp : row->BoardOrderExp);
        }
    return pay;
}

Ref<BoardOrderData> BoardOrderData::Mine() { return DataManager::Instance().MyAvatar->BoardOrder; }

BoardOrderData::BoardOrderData(
    Ref<Orvo::AvatarSpecialBoardOrder> specialOrderInfo, List<Ref<Orvo::BoardOrderItem>> orders)
    : SpecialOrderInfo(std::move(specialOrderInfo)), UpdatedAt(LocalClock::Now()) {
    for (auto& order : OrEmpty(orders)) Orders.push_back(New<BoardOrderItemData>(order));
    // The getters return the first match, so this order makes the lowest slot number win.
    std::ranges::stable_sort(Orders, {}, [](auto& order) { return order->SlotNo; });
}

Ref<BoardOrderItemData> BoardOrderData::GetDeliveredOrder() const {
    for (auto& order : Orders)
        if (order->State == Orvo::BoardOrderItemState::WaitForCollectReward) return order;
    return nullptr;
}

Ref<BoardOrderItemData> BoardOrderData::GetDeliverableOrder(Ref<MyAvatarData> avatar) const {
    for (auto& order : Orders)
        if (order->CanDeliver(*avatar)) return order;
    return nullptr;
}

Ref<BoardOrderItemData> BoardOrderData::GetCollectableOrder() const {
    auto order = GetDeliveredOrder();
    // A delivered order isn't returned while DeliveringOrder is set or a request about the order
    // holds its lock.
    return order && IsIdle() && !order->IsLocked() ? order : nullptr;
}

Ref<BoardOrderItemData> BoardOrderData::FindOrder(int32_t slotNo) const {
    auto order = std::ranges::find(Orders, slotNo, [](auto& each) { return each->SlotNo; });
    return order == Orders.end() ? nullptr : *order;
}
