/*
 * The supply popup for time orders, with a way to give up that ignores taps while the widget is
 * busy.
 */
#include "features/orders/time/time_order_supply_widget.h"
#include "engine/object/component_type.h"
#include "features/orders/time/time_order_dialog.h"

COMPONENT(TimeOrderSupplyWidget, PopupBaseType1, (),
    (OnClickSupply, OnClickShortCut, OnClickTooltip, OnClickTimeOrderAvandon))

void TimeOrderSupplyWidget::OnClickTimeOrderAvandon() {
    if (!IsBusy()) AskToGiveUpTimeOrder(object);
}
