/*
 * Lists the orders that fit the current tab, category and player level, and sells the selected one
 * for tickets. A change of tab or category drops the selection and ends in ResetLayout, which
 * rebuilds the list and passes one order, or null, to SelectOrderSlot. That fills the preview and
 * the price, from which OnClickOrderBuy works.
 */
#include "features/orders/willow/willow_order_buy_widget.h"
#include "core/locale/number_extensions.h"
#include "engine/object/component_type.h"
#include "features/quests/quest_manager.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "requests/orders/willow_order_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/items/item_categories.h"
#include "ui/framework/items/t_item_view.h"
#include "ui/states/screens/currency_shops.h"
#include <algorithm>

COMPONENT(WillowOrderBuyWidget, PopupBaseType1, (), (OnClickTab, SelectCategory, OnClickOrderBuy, OnClickTicketBuy))

static TItemType KindOfTab(int tab) {
    return tab == WillowOrderBuyWidget::Tab_Equipement ? TItemType::Equipment : TItemType::Furniture;
}

TItem WillowOrderBuyWidget::RewardOnTab(const Blueprint::WillowOrder& order) const {
    auto kind = KindOfTab(curTabIndex);
    auto reward = kind == TItemType::Equipment ? order.EquipmentReward : order.FurnitureReward;
    return reward ? TItem::Of(kind, *reward) : TItem();
}

// ---- the list

void WillowOrderBuyWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    tabs->Select(curTabIndex);
    SetCategoryOptions(*category, KindOfTab(curTabIndex));
    ResetLayout();
}

void WillowOrderBuyWidget::OnSetupView() {
    PopupBaseType1::OnSetupView();
    auto tickets = DataManager::Instance().MyAvatar->Ticket;
    tickets->FxChangedAt.Subscribe(this, [this, tickets](auto) {
        ticketCount->text = ToNumberString(tickets->FindItemByRefType(Blueprint::TicketType::WillowOrder));
    });
}

void WillowOrderBuyWidget::OnBeginShrink() { look->Clear(); }

void WillowOrderBuyWidget::OnClickTab() {
    curTabIndex = tabs->Current();
    // The old order may have no reward on the new tab. With null, ResetLayout falls back to the
    // first entry.
    selectedOrder = nullptr;
    list->ScrollToStart();
    OnUpdateView();
}

void WillowOrderBuyWidget::SelectCategory() {
    selectedOrder = nullptr;
    list->ScrollToStart();
    ResetLayout();
}

bool WillowOrderBuyWidget::IsListed(const Blueprint::WillowOrder& order) const {
    TItem reward = RewardOnTab(order);
    // An order with MinLevel 10 is hidden at level 9 and listed from level 10 on.
    if (reward.type == TItemType::None || DataManager::Instance().MyAvatar->Level < order.MinLevel) return false;
    // Entry 0 of the drop-down accepts every category.
    return category->Current() == 0 || category->Current() == CategoryOf(reward);
}

void WillowOrderBuyWidget::ResetLayout() {
    std::vector<Order> listed; // newest first
    for (auto [id, order] : Table<Blueprint::WillowOrder>()) {
        if (!IsListed(*order)) continue;
        listed.insert(listed.begin(), order);
        // Matches only after UpdateView has asked for a reward. If several orders give it, the
        // last one in the table wins, which is the one nearest the top of the list.
        if (RewardOnTab(*order).itemRef == selectedItemRefId) selectedOrder = order;
    }
    list->Fill(listed, [SELF](Ptr<SceneObject> cell, Order order) { ShowCell(cell, order); });
    look->SetActive(!listed.empty());
    // Leaves before an entry is needed. The selection becomes null, so a tap on the buy button
    // does nothing.
    if (listed.empty()) return SelectOrderSlot(nullptr);

    auto chosen = std::ranges::find(listed, selectedOrder);
    if (chosen == listed.end()) chosen = listed.begin();
    // Clearing the request makes it count for one filled list only, so later layouts do not jump
    // back to that reward.
    if (std::exchange(selectedItemRefId, 0) != 0) list->ScrollToCell(size_t(chosen - listed.begin()));
    SelectOrderSlot(*chosen);
}

void WillowOrderBuyWidget::ShowCell(Ptr<SceneObject> cell, Order order) {
    TItem reward = RewardOnTab(*order);
    cell->Get<PushButton>()->onClick = [SELF, order] { SelectOrderSlot(order); };
    cell->Get<TItemView>()->SetItem(reward);
    cell->Find("Count")->Get<TextLabel>()->text = ToNumberString(reward.OwnedCount());
    cell->Find("Select")->SetActive(order == selectedOrder);
}

void WillowOrderBuyWidget::SelectOrderSlot(Order order) {
    // Must be set before the refresh, because ShowCell compares each order with it to mark the
    // selected cell.
    selectedOrder = order;
    list->Refresh();
    if (!order) return;
    rewardName->text = RewardOnTab(*order).Name();
    price->Set(TItem::Of(TItemType::Ticket, *order->CostTicket));
    look->Show(RewardOnTab(*order));
}

// ---- the purchase

// On a slow connection, the player can buy an order, close the shop, and open it again before the response arrives.
bool WillowOrderBuyWidget::ShouldClose() const {
    auto order = QuestManager::Instance().WillowOrderData;
    // An order that is over no longer stands in the way of buying another.
    return order && order->GetStatus().step != OrderStep::Over;
}

void WillowOrderBuyWidget::OnClickOrderBuy() {
    if (!selectedOrder || requests->IsLocked()) return;
    // Checked before the lock is taken, so the way to the ticket shop has no lock to release.
    if (!price->CanPay()) return OnClickTicketBuy();
    // While the lock is held, a second tap returns above and cannot send another purchase.
    requests->TryLock();
    NetworkHelper::SendWillowOrderBuy(selectedOrder->ID)->Unlock(requests);
}

void WillowOrderBuyWidget::OnClickTicketBuy() { Screens::ShowTicketShopWidget(Blueprint::TicketShopType::WillowOrder); }
