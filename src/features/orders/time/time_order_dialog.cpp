#include "features/orders/time/time_order_dialog.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "engine/object/component_type.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "state/orders/order_data.h"
#include "ui/framework/not_open_yet.h"

COMPONENT(TimeOrderDialog, Component)

void TimeOrderDialog::SetTimeOrder(Ref<TimeOrderData> order, int16_t /*boxNo*/) {
    if (order->GetStatus().step != OrderStep::Offered) return;
    Get<DialogWidget>()->SetEmptyView();
    auto words = Row<Blueprint::L10N::TimeOrderString>(order->TimeOrderRef->StringID);
    Get<DialogWidget>()->SetText(words->Open, /*isFinal=*/true);
    NotOpenYet::Alert();
}
