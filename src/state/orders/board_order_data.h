#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

class MyAvatarData;

// One slot of the order board. It is locked while a request about it is under way.
class BoardOrderItemData final : public LockableBase {
public:
    explicit BoardOrderItemData(Ref<Orvo::BoardOrderItem> order);

    int32_t SlotNo;
    Orvo::BoardOrderItemState State;
    DateTime CoolEndAt;                         // when it offers the next order
    List<Ref<Orvo::MaterialItem>> MaterialList; // what it asks for
    bool SpecialOrder;

    bool IsCooling() const; // its slot rests, and shows no order
    bool CanDeliver(const MyAvatarData& avatar) const;

    struct Pay {
        int32_t coin = 0, exp = 0;
    };
    Pay Reward() const; // without what dwellers add
};

// The player's order board.
class BoardOrderData final : public Obj {
public:
    static constexpr int32_t DeliveredSlot = 99; // of the last delivered order, which hangs on the board no more

    static Ref<BoardOrderData> Mine(); // the player's
    BoardOrderData(Ref<Orvo::AvatarSpecialBoardOrder> specialOrderInfo, List<Ref<Orvo::BoardOrderItem>> orders);

    Ref<Orvo::AvatarSpecialBoardOrder> SpecialOrderInfo; // today's allowance; may be null
    std::vector<Ref<BoardOrderItemData>> Orders;         // by SlotNo
    Ref<BoardOrderItemData> DeliveringOrder;             // from its request to the end of its animation; else null
    Value<DateTime> UpdatedAt;                           // renewed by whoever changes the board

    // The first whose reward waits; the first open one for which the avatar has all the goods. Null: there is none.
    Ref<BoardOrderItemData> GetDeliveredOrder() const;
    Ref<BoardOrderItemData> GetDeliverableOrder(Ref<MyAvatarData> avatar) const;
    Ref<BoardOrderItemData> GetCollectableOrder() const; // the delivered one, once the balloon is back
    Ref<BoardOrderItemData> FindOrder(int32_t slotNo) const;
    bool IsIdle() const { return !DeliveringOrder; }
};
