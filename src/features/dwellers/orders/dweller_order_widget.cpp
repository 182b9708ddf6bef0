/*
 * Shows one slot per dweller and sends the requests for their errands. Refresh fills the grid, and
 * each slot keeps its grade and derives its look from DwellerOrders::WhereIs. While a dweller is
 * out, Update renews the countdown and the skip price each time it runs. Taps either open the
 * supply screen or go up to the parent widget, which sends requests under a single lock: taken
 * before sending, then handed to the message's Unlock.
 */
#include "features/dwellers/orders/dweller_order_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/dwellers/orders/dweller_order_reward_widget.h"
#include "features/dwellers/orders/dweller_order_supply_widget.h"
#include "net/net_message_context.h"
#include "protocol/dweller.h"
#include "requests/town/dweller_requests.h"
#include "state/tables/skip_prices.h"
#include "state/town/dweller_orders.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(DwellerOrderWidget, DwellerScreen, (), (OnClickReward))
COMPONENT(DwellerOrderSlot, Component, (), (OnClickDwellerInfo, OnClickOrder, OnClickSkipTime))

void DwellerOrderWidget::Refresh() {
    dwellerGrid->Fill(DwellerGrades::OnePerDweller(), [](Ptr<SceneObject> cell, auto& grade) {
        cell->name = std::to_string(grade->ID);
        cell->Get<DwellerOrderSlot>()->Show(grade);
    });
}

void DwellerOrderWidget::OnClickReward() { WidgetManager::Instance().Show<DwellerOrderRewardWidget>(); }

bool DwellerOrderWidget::SendSupply(int32_t groupID, List<int32_t> stuffRefs) {
    if (!requests->TryLock()) return false;
    // The stop message has to go out before the supply message. Only the supply message is tied to
    // the lock.
    if (DwellerOrders::WhereIs(groupID) == DwellerOrders::Whereabouts::AtWork)
        NetworkHelper::SendDwellerActionStop(groupID);
    NetworkHelper::SendDwellerOrderSupply(groupID, stuffRefs)->Unlock(requests);
    return true;
}

bool DwellerOrderWidget::SendCollect(int32_t groupID) {
    if (!requests->TryLock()) return false;
    NetworkHelper::SendDwellerOrderCollect(groupID)->Unlock(requests);
    return true;
}

bool DwellerOrderWidget::SkipTime(int32_t groupID) {
    auto order = DwellerOrders::Of(groupID);
    // Only looks at the lock without taking it, because the price check below can still return
    // early and would leave it held.
    if (requests->IsLocked() || !order || DwellerOrders::IsReady(*order)) return false;
    // The price is worked out again at the tap, since the amount shown in the slot depends on the
    // time left.
    auto price = TItem::Crystals(DataHelper::CalcCrystalOnSkipDwellerOrderTime(order->RewardAt));
    if (!price.PlayerHasEnough()) {
        Screens::ShowDiamondShopWidget();
        return false;
    }
    requests->TryLock();
    NetworkHelper::SendDwellerOrderTimeSkip(groupID, price.count)->Unlock(requests);
    return true;
}

// ---- a dweller

void DwellerOrderSlot::Show(DwellerGrades::Grade shown) {
    grade = shown;
    view->Show(grade);
    ShowOrder();
}

void DwellerOrderSlot::ShowOrder() {
    using enum DwellerOrders::Whereabouts;
    const auto place = DwellerOrders::WhereIs(grade->GroupID);
    // Update and OnClickDwellerInfo rely on this flag, so it has to be set on each redraw.
    isOut = place == Out;
    state->Set(place == Back ? StateMarks::State::Ready : StateMarks::State::Plain);
    // The order button stays for dwellers at home, at work or back.
    order->SetActive(place != Elsewhere && !isOut);
    orderLabel->text = StringUtil::GetUIString(place == Back ? "Dweller_Order_Collect" : "Dweller_Order_Send");
    timer->SetActive(isOut);
    skip->object->SetActive(isOut);
    hint->text = StringUtil::GetUIString(place == Elsewhere ? "Dweller_Order_NotHere"
                                         : place == AtWork  ? "Dweller_Order_IsAtWork"
                                         : place == Out     ? "Dweller_Order_IsOut"
                                         : place == Back    ? "Dweller_Order_IsBack"
                                                            : "Dweller_Order_IsHome");
}

void DwellerOrderSlot::Update() {
    Component::Update();
    auto errand = isOut ? DwellerOrders::Of(grade->GroupID) : nullptr;
    if (!errand) return;
    // The time is up, so the place is looked up again; once it is no longer Out, isOut turns false
    // and the countdown ends.
    if (DwellerOrders::IsReady(*errand)) return ShowOrder();
    time->text = StringUtil::GetShortTimeSpanString(errand->RewardAt - ServerClock->Now());
    skip->Set(TItem::Crystals(DataHelper::CalcCrystalOnSkipDwellerOrderTime(errand->RewardAt)));
}

void DwellerOrderSlot::OnClickDwellerInfo() {
    // Away, a tap shows the possible rewards; otherwise it opens the supply screen, even for a
    // dweller who lives elsewhere and has no order button.
    if (isOut)
        object->GetInParents<DwellerOrderWidget>()->OnClickReward();
    else
        OnClickOrder();
}

void DwellerOrderSlot::OnClickOrder() { DwellerOrderSupplyWidget::Open(grade->GroupID); }
void DwellerOrderSlot::OnClickSkipTime() { object->GetInParents<DwellerOrderWidget>()->SkipTime(grade->GroupID); }
