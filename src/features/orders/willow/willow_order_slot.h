#pragma once
#include "features/orders/order_slot.h"

// The entry of Willow's order in the quest panel.
class WillowOrderSlot final : public OrderSlot {
public:
    void OnClickWillowOrder();
    static void DoWillowOrderAction(Ref<WillowOrderData> order); // its next step; also when the player addresses Willow

protected:
    Ref<OrderData> FindOrder() const override;
};
