/*
 * Gives the quest panel the current time order and, on a tap, hands RunNextOrderStep a callback
 * for each step it may need. Both paths read the order from QuestManager, so the slot keeps no
 * copy of its own.
 */
#include "features/orders/time/time_order_slot.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "engine/object/component_type.h"
#include "features/orders/order_extend_widget.h"
#include "features/orders/time/time_order_dialog.h"
#include "features/orders/time/time_order_supply_widget.h"
#include "features/quests/quest_dialogs.h"
#include "features/quests/quest_manager.h"
#include "protocol/order.h"
#include "state/data_manager.h"
#include "state/town/town_data.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/quest_screens.h"
#include "ui/states/target_actions/action_button_id.h"

COMPONENT(TimeOrderSlot, Component, (), (OnClickTimeOrder, UpdateView))

Ref<OrderData> TimeOrderSlot::UpdateOrder() const {
    auto order = QuestManager::Instance().TimeOrderData;
    // The check needs an order, so without one it is skipped and null is returned.
    if (order) QuestManager::CheckTimeOrderStuff(order);
    return order;
}

static void MeetNpcOf(Ref<TimeOrderData> order) {
    int32_t npc = order->TimeOrderRef->NpcID;
    // In the main area the player is led to the NPC directly. Elsewhere the talk takes place by
    // phone, and the dialog gets the order in the callback, which holds its own Ref to it.
    if (DataManager::Instance().Town->IsMainArea()) return Screens::SelectQuestNpc(npc, ActionButtonID::TimeTalk);
    QuestPage::AnswerPhone(npc, [=](auto window) { window->template Get<TimeOrderDialog>()->SetTimeOrder(order, 0); });
}

void TimeOrderSlot::OnClickTimeOrder() {
    auto& ui = UIManager::Instance();
    auto order = QuestManager::Instance().TimeOrderData;
    OrderStepActions actions;
    actions.meetNpc = [=] { MeetNpcOf(order); };
    actions.supply = [&] { ui.ChangeToGUIView<TimeOrderSupplyWidget>(GUIViewOption::NoDim | GUIViewOption::Quest); };
    actions.collectReward = [] { TimeOrders().OfferReward(); };
    actions.extend = [&] { ui.ChangeToGUIView<TimeOrderExtendWidget>(GUIViewOption::Quest); };
    actions.giveUp = [] { TimeOrders().GiveUpWithMessage(); };
    RunNextOrderStep(*order, actions);
}
