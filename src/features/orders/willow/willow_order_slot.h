#pragma once
#include "features/orders/order_slot.h"

// The entry for Willow's order in the quest panel.
class WillowOrderSlot final : public OrderSlot {
public:
    void OnClickWillowOrder();
    // Starts the order's next step. Also called when the player talks to Willow.
    static void DoWillowOrderAction(Ref<WillowOrderData> order);

protected:
    Ref<OrderData> UpdateOrder() const override;
};
