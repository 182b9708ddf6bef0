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

// TODO the screens that extend and supply an order: until then the player reads that they are not open yet
void WillowOrderSlot::DoWillowOrderAction(Ref<WillowOrderData> order) {
    auto& ui = UIManager::Instance();
    TakeOrderStep(
        *order, {.supply = [&] { ui.ChangeToGUIView("WillowOrder Supply Widget", GUIViewOption::Quest); },
                    .collectReward =
                        [&] {
                            auto close = [record = order->WillowOrder] { NetworkHelper::SendWillowOrderClose(record); };
                            ui.ShowQuestReward(close, QuestRewards::Of(order->WillowOrderRef));
                        },
                    .extend = [&] { ui.ChangeToGUIView("WillowOrder Extend Widget", GUIViewOption::Quest); },
                    .giveUp = [&] { ui.ShowWillowOrderExpireMessage(order->WillowOrder->WillowOrderRef); }});
}
