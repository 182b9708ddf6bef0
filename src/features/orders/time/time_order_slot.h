#pragma once
#include "features/orders/order_slot.h"

// The time order's entry in the quest panel. Tapping it starts the order's next step.
class TimeOrderSlot final : public OrderSlot {
public:
    void OnClickTimeOrder();

protected:
    Ref<OrderData> UpdateOrder() const override;
};
