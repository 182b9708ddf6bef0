/*
 * Gives Willow, as an indoor NPC of the player's own town, an action that leads to her order.
 * Decide offers a button if her row lists the service, and Run then chooses between the current
 * order and the shop.
 */
#include "actions/people/npc_services.h"
#include "features/orders/willow/willow_order_buy_widget.h"
#include "features/orders/willow/willow_order_slot.h"
#include "features/quests/quest_manager.h"
#include "ui/states/manager/ui_manager.h"

// Continues Willow's order. If the player has none, opens her shop.
class NpcActionWillowOrder final : public TargetActionBaseWithNew<NpcActionWillowOrder> {
public:
    NpcActionWillowOrder() : TargetActionBaseWithNew(ActionButtonID::WillowOrder) {}

    void Run() override {
        auto& ui = UIManager::Instance();
        ui.DeselectObject();
        // Null if there is no order. One whose step is Over counts as none, so the shop opens
        // again.
        auto order = QuestManager::Instance().WillowOrderData;
        if (order && order->GetStatus().step != OrderStep::Over)
            WillowOrderSlot::DoWillowOrderAction(order);
        else
            ui.ChangeToGUIView<WillowOrderBuyWidget>(GUIViewOption::Default);
    }

protected:
    void Decide(const InputTarget& tap) override {
        if (OffersIndoorService(tap, Blueprint::Action::WillowOrder)) SetActionActive();
    }
};
TARGET_ACTION(NpcActionWillowOrder, 8)
