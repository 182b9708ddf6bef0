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
    DateTime CoolEndAt;                         // when the slot offers the next order
    List<Ref<Orvo::MaterialItem>> MaterialList; // the goods that the order asks for
    bool SpecialOrder;

    bool IsCoolingDown() const; // the slot is waiting for its next order and shows none
    bool CanDeliver(const MyAvatarData& avatar) const;

    struct Pay {
        int32_t coin = 0, exp = 0;
    };
    Pay Reward() const; // without the bonus from dwellers
};

// The player's order board.
class BoardOrderData final : public Obj {
public:
    // The slot number of the last delivered order, which is no longer on the board.
    static constexpr int32_t DeliveredSlot = 99;

    static Ref<BoardOrderData> Mine(); // the local player's
    BoardOrderData(Ref<Orvo::AvatarSpecialBoardOrder> specialOrderInfo, List<Ref<Orvo::BoardOrderItem>> orders);

    Ref<Orvo::AvatarSpecialBoardOrder> SpecialOrderInfo; // today's allowance of special orders; may be null
    std::vector<Ref<BoardOrderItemData>> Orders;         // sorted by SlotNo
    Ref<BoardOrderItemData> DeliveringOrder; // the order being delivered; null once the balloon is nearly back
    Value<DateTime> UpdatedAt;               // must be updated by the code that changes the board

    // Returns the first order whose reward can be collected, or null if there is none.
    Ref<BoardOrderItemData> GetDeliveredOrder() const;
    // Returns the first open order for which the avatar has all the goods, or null if there is none.
    Ref<BoardOrderItemData> GetDeliverableOrder(Ref<MyAvatarData> avatar) const;
    Ref<BoardOrderItemData> GetCollectableOrder() const; // like GetDeliveredOrder, but null until the balloon is back
    Ref<BoardOrderItemData> FindOrder(int32_t slotNo) const;
    bool IsIdle() const { return !DeliveringOrder; }
};
