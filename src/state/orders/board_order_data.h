#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

class MyAvatarData;

// One slot of the order board. It is locked while a request about it is pending.
class BoardOrderItemData final : public LockableBase {
public:
    explicit BoardOrderItemData(Ref<Orvo::BoardOrderItem> order);

    int32_t SlotNo;
    Orvo::BoardOrderItemState State;
    DateTime CoolEndAt;                         // when it offers the next order
    List<Ref<Orvo::MaterialItem>> MaterialList; // the goods that it asks for
    bool SpecialOrder;

    bool IsCooling() const; // the slot is waiting for its next order, and shows none
    bool CanDeliver(const MyAvatarData& avatar) const;

    struct Pay {
        int32_t coin = 0, exp = 0;
    };
    Pay Reward() const; // without the bonus from dwellers
};

// The player's order board.
class BoardOrderData final : public Obj {
public:
    // The slot of the last delivered order, which is no longer on the board.
    static constexpr int32_t DeliveredSlot = 99;

    static Ref<BoardOrderData> Mine(); // the local player's
    BoardOrderData(Ref<Orvo::AvatarSpecialBoardOrder> specialOrderInfo, List<Ref<Orvo::BoardOrderItem>> orders);

    Ref<Orvo::AvatarSpecialBoardOrder> SpecialOrderInfo; // today's allowance; may be null
    std::vector<Ref<BoardOrderItemData>> Orders;         // sorted by SlotNo
    Ref<BoardOrderItemData> DeliveringOrder; // from its request until the end of its animation; otherwise null
    Value<DateTime> UpdatedAt;               // renewed by the code that changes the board

    // Return the first order whose reward can be collected, and the first open one for which the avatar has all the
    // goods. Null if there is none.
    Ref<BoardOrderItemData> GetDeliveredOrder() const;
    Ref<BoardOrderItemData> GetDeliverableOrder(Ref<MyAvatarData> avatar) const;
    Ref<BoardOrderItemData> GetCollectableOrder() const; // GetDeliveredOrder, but null until the balloon is back
    Ref<BoardOrderItemData> FindOrder(int32_t slotNo) const;
    bool IsIdle() const { return !DeliveringOrder; }
};
