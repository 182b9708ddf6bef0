/*
 * Lists an order's closed boxes as protocol items; open boxes are skipped, so an order with none
 * closed gives an empty list.
 */
#include "requests/orders/order_request_steps.h"
#include "protocol/factory.h"
#include "state/orders/order_data.h"

namespace NetworkHelper {
List<Ref<Orvo::MaterialItem>> SuppliedGoodsFor(const OrderData& order) {
    auto supplied = New<List<Ref<Orvo::MaterialItem>>>();
    for (auto& box : order.Boxes()) {
        if (box.isOpen) continue;
        auto item = New<Orvo::MaterialItem>();
        item->ItemRef = box.itemRef;
        item->Count = int16_t(box.count);
        supplied.push_back(item);
    }
    return supplied;
}
}
