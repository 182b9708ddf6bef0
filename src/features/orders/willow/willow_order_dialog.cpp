/*
 * Finds the order's row, follows its StringID to the texts, then empties the dialog window and
 * shows the opening words as the final text.
 */
#include "features/orders/willow/willow_order_dialog.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "engine/object/component_type.h"
#include "protocol/lookup.h"
#include "protocol/order.h"

COMPONENT(WillowOrderDialog, Component)

void WillowOrderDialog::OnQuestBuyCompleted(int32_t willowOrderRefID) {
    auto words = Row<Blueprint::L10N::WillowOrderString>(Row<Blueprint::WillowOrder>(willowOrderRefID)->StringID);
    Get<DialogWidget>()->SetEmptyView();
    Get<DialogWidget>()->SetText(words->Open, /*isFinal=*/true);
}
