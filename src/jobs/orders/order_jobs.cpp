/*
 * Applies changes to the player's current time order and current Willow order, which QuestManager
 * holds. Both kinds follow the same path: each change is matched with the current order, the
 * record is edited in place, and QuestManager is told once at the end if something changed. An
 * order that becomes Accepted also opens its supply screen, as soon as the UI is free. Buying a
 * Willow order sends the player to the seller first, and the supply screen follows the talk with
 * her.
 */
#include "jobs/orders/order_jobs.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "characters/npcs/npc.h"
#include "characters/npcs/npc_manager.h"
#include "features/orders/time/time_order_dialog.h"
#include "features/orders/time/time_order_supply_widget.h"
#include "features/orders/willow/willow_order_dialog.h"
#include "features/orders/willow/willow_order_supply_widget.h"
#include "features/quests/quest_dialogs.h"
#include "features/quests/quest_manager.h"
#include "protocol/list_search.h"
#include "protocol/order.h"
#include "protocol/table.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/guidance/short_cut_helper.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/views/people_states.h"
#include "world/objects/identity.h"

namespace Jobs {
using namespace Orvo;

// The options are captured by value, because the lambda can run after this function has returned.
template<class Screen> static void OpenWhenFree(GUIViewOption options) {
    UIManager::Instance().OpenInOwnTownWhenFree([=] { UIManager::Instance().ChangeToGUIView<Screen>(options); });
}

// Works for both kinds of order, since the box type is taken from the list itself. The
// `BoxList[0]` inside decltype is never evaluated, so an empty list is fine. A null list or an
// unknown box number changes nothing.
template<class Order, class Change> static void SetBoxState(const Order& order, const Change& change) {
    using Box = typename std::remove_reference_t<decltype(*order.BoxList[0])>;
    if (auto box = FindBy(OrEmpty(order.BoxList), &Box::BoxNo, change.BoxNo)) box->BoxState = change.BoxState;
}

// ---- time orders

static void SetTimeOrderState(TimeOrder& order, const TimeOrderChangeState& change) {
    order.TimeOrderState = change.State;
    order.ExpireAt = change.ExpireAt;
    if (change.State == TimeOrderState::Accepted)
        OpenWhenFree<TimeOrderSupplyWidget>(GUIViewOption::NoDim | GUIViewOption::Quest);
}

// Replaces the order's table row, and with it the reward.
static void SwitchTimeOrder(Ref<TimeOrder> order, const TimeOrderChangeSwitch& change) {
    auto& quests = QuestManager::Instance();
    order->TimeOrderRef = change.TimeOrderRef;
    order->RemainSwitchCount = change.RemainSwitchCount;
    // The data is built again from the same record, so the new TimeOrderRef must be set before
    // this call.
    quests.TimeOrderData = TimeOrderData::GetTimeOrderData(order);
    if (auto window = WidgetManager::Instance().Get<DialogWidget>())
        window->Get<TimeOrderDialog>()->UpdateTimeOrderReward();
}

void ApplyTimeOrderChanges(List<Ref<TimeOrderChangeBase>> changes) {
    auto& quests = QuestManager::Instance();
    bool changed = false;
    for (auto& change : changes) {
        // Read again for each change, because an add or a switch earlier in the list puts new data
        // in QuestManager.
        auto data = quests.TimeOrderData;
        auto order = data ? data->TimeOrder : nullptr;
        // Protects the current order from late changes: if the player now has order 15, a state
        // change for order 12 fails this test, falls through to the last branch and leaves
        // `changed` false.
        auto isCurrent = [&](auto& part) { return order && order->TimeOrderRef == part->TimeOrderRef; };
        if (auto add = change->TimeOrderChangeAdd)
            quests.TimeOrderData = TimeOrderData::GetTimeOrderData(add->NewTimeOrder);
        else if (auto state = change->TimeOrderChangeState; state && isCurrent(state))
            SetTimeOrderState(*order, *state);
        else if (auto box = change->TimeOrderChangeBoxState; box && isCurrent(box))
            SetBoxState(*order, *box);
        else if (auto extend = change->TimeOrderChangeExtend; extend && order) {
            order->ExpireAt = extend->ExpireAt;
            order->RemainExtendCount = extend->RemainExtendCount;
        } else {
            // A switch updates QuestManager's data and the open dialog by itself. It doesn't set
            // `changed`, so it doesn't lead to UpdateTimeOrder on its own.
            if (auto change2 = change->TimeOrderChangeSwitch; change2 && order) SwitchTimeOrder(order, *change2);
            continue;
        }
        changed = true;
    }
    if (changed) quests.UpdateTimeOrder();
}

// ---- Willow's orders

static void TalkToSeller(Ptr<SceneObject> npc, int32_t orderRef) {
    QuestPage::TalkTo(npc->Get<Identity>())->Get<WillowOrderDialog>()->OnQuestBuyCompleted(orderRef);
    OpenWhenFree<WillowOrderSupplyWidget>(GUIViewOption::Quest);
}

// The player walks to the seller, talks to her, and sees what she wants. If she isn't here, the player is shown where
// to find her.
static void GoToSeller(int32_t orderRef) {
    constexpr float talkingDistance = 1.5f;
    const int32_t npcRef = Row<Blueprint::WillowOrder>(orderRef)->NpcID;
    // Captures the NPC's number by value, because a copy of this lambda lives on in `onArrival`
    // after the function has returned.
    auto pointOut = [npcRef] {
        UIManager::Instance().ChangeToBasicState();
        ShortCutHelper::Npc(npcRef);
    };
    auto npc = NPCManager::Instance().GetNPC(npcRef);
    if (!npc || !npc->object->Active()) return pointOut();
    // A null `reached` means that there is nobody to talk to, so it ends in the same hint as a
    // missing or inactive NPC.
    auto onArrival = [=](Ptr<SceneObject> reached) { reached ? TalkToSeller(reached, orderRef) : pointOut(); };
    UIManager::Instance().ChangeState(New<UIStateFocusTargetAndMoveTo>(npc->object, talkingDistance, onArrival));
}

static void SetWillowOrderState(WillowOrder& order, const WillowOrderChangeState& change) {
    order.WillowOrderState = change.State;
    order.ExpireAt = change.ExpireAt;
    if (change.State == WillowOrderState::Accepted) OpenWhenFree<WillowOrderSupplyWidget>(GUIViewOption::Quest);
}

void ApplyWillowOrderChanges(List<Ref<WillowOrderChangeBase>> changes) {
    auto& quests = QuestManager::Instance();
    bool changed = false;
    for (auto& change : changes) {
        auto order = quests.WillowOrderData ? quests.WillowOrderData->WillowOrder : nullptr;
        auto isCurrent = [&](auto& part) { return order && order->WillowOrderRef == part->WillowOrderRef; };
        if (auto buy = change->WillowOrderChangeBuy) {
            quests.WillowOrderData = WillowOrderData::GetWillowOrderData(buy->NewWillowOrder);
            // GetWillowOrderData can leave this null, and then there is nothing to send the player
            // for. The lambda keeps only the order's number, so it doesn't depend on the data
            // still being there when it runs.
            if (quests.WillowOrderData)
                UIManager::Instance().OpenNowOrWhenFree(
                    [ref = buy->NewWillowOrder->WillowOrderRef] { GoToSeller(ref); });
        } else if (auto state = change->WillowOrderChangeState; state && isCurrent(state))
            SetWillowOrderState(*order, *state);
        else if (auto box = change->WillowOrderChangeBoxState; box && isCurrent(box))
            SetBoxState(*order, *box);
        else if (auto extend = change->WillowOrderChangeExtend; extend && order) {
            order->ExpireAt = extend->ExpireAt;
            order->RemainExtendCount = extend->RemainExtendCount;
        } else
            continue;
        changed = true;
    }
    if (changed) quests.UpdateWillowOrder();
}
}
