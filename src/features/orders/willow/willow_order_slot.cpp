#include "features/orders/willow/willow_order_slot.h"
#include "engine/object/component_type.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "protocol/order.h"
#include "requests/orders/willow_order_requests.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(WillowOrderSlot, Component, (), (OnClickWillowOrder))

Ref<OrderData> WillowOrderSlot::FindOrder() const {
    auto order = QuestManager::Instance().WillowOrderData;
    if (order) QuestManager::CheckWillowOrderStuff(order);
    return order;
}

void WillowOrderSlot::OnClickWillowOrder() { DoWillowOrderAction(QuestManager::Instance().WillowOrderData); }

static void OfferReward(Ref<WillowOrderData> order) {
    auto close = [record = order->WillowOrder] { NetworkHelper::SendWillowOrderClose(record); };
    UIManager::Instance().ShowQuestReward(close, QuestRewards::Of(order->WillowOrderRef));
}

// TODO the screens that extend and supply an order: until then the player reads that they are not open yet
void WillowOrderSlot::DoWillowOrderAction(Ref<WillowOrderData> order) {
    auto& ui = UIManager::Instance();
    OrderWays ways;
    ways.supply = [&] { ui.ChangeToGUIView("WillowOrder Supply Widget", GUIViewOption::Quest); };
    ways.collectReward = [=] { OfferReward(order); };
    ways.extend = [&] { ui.ChangeToGUIView("WillowOrder Extend Widget", GUIViewOption::Quest); };
    ways.giveUp = [&] { ui.ShowWillowOrderExpireMessage(order->WillowOrder->WillowOrderRef); };
    TakeOrderStep(*order, ways);
}
