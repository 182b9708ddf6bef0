#include "features/orders/time/time_order_slot.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "engine/object/component_type.h"
#include "features/orders/time/time_order_dialog.h"
#include "features/quests/quest_dialogs.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "protocol/order.h"
#include "requests/orders/time_order_requests.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/target_actions/action_button_id.h"

COMPONENT(TimeOrderSlot, Component, (), (OnClickTimeOrder))

Ref<OrderData> TimeOrderSlot::FindOrder() const {
    auto order = QuestManager::Instance().TimeOrderData;
    if (order) QuestManager::CheckTimeOrderStuff(order);
    return order;
}

static void MeetNpcOf(Ref<TimeOrderData> order) {
    int32_t npc = order->TimeOrderRef->NpcID;
    if (ShortCutHelper::IsInMainTown()) return UIManager::Instance().SelectQuestNpc(npc, ActionButtonID::TimeTalk);
    QuestPage::AnswerPhone(npc, [=](auto window) { window->template Get<TimeOrderDialog>()->SetTimeOrder(order, 0); });
}

static void OfferReward(Ref<TimeOrderData> order) {
    auto close = [record = order->TimeOrder] { NetworkHelper::SendTimeOrderClose(record); };
    UIManager::Instance().ShowQuestReward(close, QuestRewards::Of(order->TimeOrderRef));
}

// TODO the screens that extend and supply an order: until then the player reads that they are not open yet
void TimeOrderSlot::OnClickTimeOrder() {
    auto& ui = UIManager::Instance();
    auto order = QuestManager::Instance().TimeOrderData;
    OrderWays ways;
    ways.meetNpc = [=] { MeetNpcOf(order); };
    ways.supply = [&] { ui.ChangeToGUIView("TimeOrder Supply Widget", GUIViewOption::NoDim | GUIViewOption::Quest); };
    ways.collectReward = [=] { OfferReward(order); };
    ways.extend = [&] { ui.ChangeToGUIView("TimeOrder Extend Widget", GUIViewOption::Quest); };
    ways.giveUp = [&] { ui.ShowTimeOrderExpireMessage(order->TimeOrder->TimeOrderRef); };
    TakeOrderStep(*order, ways);
}
