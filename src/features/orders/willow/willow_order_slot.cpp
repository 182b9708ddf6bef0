/*
 * Gives the quest panel Willow's current order and sets up the callbacks from which
 * RunNextOrderStep takes the next step. A tap only fetches the order from QuestManager. The rest
 * is static, so it also works without a slot.
 */
#include "features/orders/willow/willow_order_slot.h"
#include "engine/object/component_type.h"
#include "features/orders/order_extend_widget.h"
#include "features/orders/willow/willow_order_supply_widget.h"
#include "features/quests/quest_manager.h"
#include "protocol/order.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(WillowOrderSlot, Component, (), (OnClickWillowOrder, UpdateView))

Ref<OrderData> WillowOrderSlot::UpdateOrder() const {
    auto order = QuestManager::Instance().WillowOrderData;
    if (order) QuestManager::CheckWillowOrderStuff(order);
    return order;
}

void WillowOrderSlot::OnClickWillowOrder() { DoWillowOrderAction(QuestManager::Instance().WillowOrderData); }

// The order must not be null, because it is dereferenced below. Unlike a time order, it sets no
// meetNpc action.
void WillowOrderSlot::DoWillowOrderAction(Ref<WillowOrderData> order) {
    auto& ui = UIManager::Instance();
    OrderStepActions actions;
    actions.supply = [&] { ui.ChangeToGUIView<WillowOrderSupplyWidget>(GUIViewOption::Quest); };
    actions.collectReward = [] { WillowOrders().OfferReward(); };
    actions.extend = [&] { ui.ChangeToGUIView<WillowOrderExtendWidget>(GUIViewOption::Quest); };
    actions.giveUp = [] { WillowOrders().GiveUpWithMessage(); };
    RunNextOrderStep(*order, actions);
}
