#pragma once
#include "features/orders/order_supply_widget.h"

class TimeOrderSupplyWidget final : public OrderSupplyWidget {
public:
    static constexpr char Id[] = "TimeOrder Supply Widget";
    TimeOrderSupplyWidget() : OrderSupplyWidget(TimeOrders()) {}
    void OnClickTimeOrderAvandon(); // gives up the order, after asking the player
};
