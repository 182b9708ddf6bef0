/*
 * Ties the shared supply popup to Willow's orders through the base class's constructor argument.
 */
#pragma once
#include "features/orders/order_supply_widget.h"

class WillowOrderSupplyWidget final : public OrderSupplyWidget {
public:
    static constexpr char Id[] = "WillowOrder Supply Widget";
    WillowOrderSupplyWidget() : OrderSupplyWidget(WillowOrders()) {}
};
