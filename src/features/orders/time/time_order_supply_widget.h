#pragma once
#include "features/orders/order_supply_widget.h"

class TimeOrderSupplyWidget final : public OrderSupplyWidget {
public:
    static constexpr char Id[] = "TimeOrder Supply Widget";
    TimeOrderSupplyWidget() : OrderSupplyWidget(TimeOrders()) {}
    void OnClickTimeOrderAvandon(); // gives the order up, after asking the player
};
