#include "state/orders/board_order_data.h"
#include "engine/time/local_clock.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_helper.h"
#include <algorithm>

BoardOrderItemData::BoardOrderItemData(Ref<Orvo::BoardOrderItem> order)
    : SlotNo(order->SlotNo), State(order->State), CoolEndAt(order->CoolEndAt),
      MaterialList(OrEmpty(order->MaterialList)), SpecialOrder(order->SpecialOrder) {}

BoardOrderData::BoardOrderData(
    Ref<Orvo::AvatarSpecialBoardOrder> specialOrderInfo, List<Ref<Orvo::BoardOrderItem>> orders)
    : SpecialOrderInfo(std::move(specialOrderInfo)), UpdatedAt(LocalClock::Now()) {
    for (auto& order : OrEmpty(orders)) Orders.push_back(New<BoardOrderItemData>(order));
    std::ranges::stable_sort(Orders, {}, [](auto& order) { return order->SlotNo; });
}

Ref<BoardOrderItemData> BoardOrderData::GetDeliveredOrder() const {
    for (auto& order : Orders)
        if (order->State == Orvo::BoardOrderItemState::WaitForCollectReward) return order;
    return nullptr;
}

Ref<BoardOrderItemData> BoardOrderData::GetDeliverableOrder(Ref<MyAvatarData> avatar) const {
    for (auto& order : Orders) {
        bool isOpen = order->State == Orvo::BoardOrderItemState::Normal;
        if (isOpen && DataHelper::IsEnoughOrder(avatar->Seed, avatar->Stuff, order->MaterialList)) return order;
    }
    return nullptr;
}
