/*
 * Presents an NPC's time order on a custom page of the dialog window and sends the player's
 * answer: accept, switch the reward or give up. The order is read from QuestManager at each step
 * instead of being stored here, so the handlers first check that it exists and has no request
 * pending. Switching goes through a popup that shows the price and the switches left.
 * UpdateTimeOrderReward then hides the popup and brings in the new reward.
 */
#include "features/orders/time/time_order_dialog.h"
#include "characters/dialogs/talk/dialog_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/orders/order_kind.h"
#include "features/quests/quest_manager.h"
#include "features/quests/quest_popups.h"
#include "protocol/lookup.h"
#include "protocol/order.h"
#include "requests/orders/time_order_requests.h"
#include "ui/framework/popups/question_widget.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(
    TimeOrderDialog, Component, (), (OnClickAcceptTimeOrder, OnClickTimeOrderSwitchReward, OnClickTimeOrderAvandon))
COMPONENT(TimeOrderSwitchRewardWidget, PopupBaseType1, (), (OnClickButton))

static Ref<TimeOrderData> CurrentTimeOrder() { return QuestManager::Instance().TimeOrderData; }

// Having no order also counts as busy, so callers that check this first can use CurrentTimeOrder()
// without a null check.
static bool IsBusy() { return !CurrentTimeOrder() || CurrentTimeOrder()->IsLocked(); }

void AskToGiveUpTimeOrder(Ptr<SceneObject> screen) {
    QuestionWidget::AskToDestroy(screen, StringUtil::GetUIString("TimeOrder_AvandonQuestDesc"), [] {
        // Checked when the player answers, because the order can change while the question is
        // open. The UI returns to its basic state either way.
        if (!IsBusy()) NetworkHelper::SendTimeOrderDrop(CurrentTimeOrder()->TimeOrder->TimeOrderRef);
        UIManager::Instance().ChangeToBasicState();
    });
}

// ---- the offer

void TimeOrderDialog::SetTimeOrder(Ref<TimeOrderData> order, int16_t /*boxNo*/) {
    if (order->GetStatus().step != OrderStep::Offered) return;
    auto window = Get<DialogWidget>();
    window->SetEmptyView();
    window->viewType = DialogWidget::DialogViewType::Custom;
    window->SetCustomView(timeOrderView);
    SetTimeOrderView();
    window->SetText(Row<Blueprint::L10N::TimeOrderString>(order->TimeOrderRef->StringID)->Open, /*isFinal=*/true);
}

void TimeOrderDialog::SetTimeOrderView() {
    ShowOrderReward(TimeOrders().Rewards(), *reward, *fame);
    UpdateTimeOrderViewButtons();
}

void TimeOrderDialog::UpdateTimeOrderViewButtons() {
    // Just one of the two buttons is visible: with 1 switch left the player can switch, and with 0
    // only give up. The row is laid out again because the visible button changes.
    bool canSwitch = CurrentTimeOrder()->TimeOrder->RemainSwitchCount > 0;
    switchButton->SetActive(canSwitch);
    giveUpButton->SetActive(!canSwitch);
    buttons->Reposition();
}

void TimeOrderDialog::UpdateTimeOrderReward() {
    constexpr float ShrinkTime = 0.2f, GrowTime = 0.3f;
    // The response can arrive after the page has been hidden, and then there is nothing to
    // animate.
    if (!timeOrderView->Active()) return;
    WidgetManager::Instance().Hide(TimeOrderSwitchRewardWidget::Id);
    // The reward is replaced between the two animations, while its scale is zero, so the player
    // doesn't see it jump. SetTimeOrderView also updates the buttons, since that may have been the
    // last switch.
    Tween::Scale(reward->object, {}, ShrinkTime, TweenType::easeInBack, [SELF] {
        SetTimeOrderView();
        Tween::Scale(reward->object, {1, 1, 1}, GrowTime, TweenType::easeOutBack);
    });
}

// On a slow connection, the player can accept the order and talk to the NPC again before the response arrives. The dialog
// then still shows the offer.
static bool IsStillOffered() { return CurrentTimeOrder()->GetStatus().step == OrderStep::Offered; }

void TimeOrderDialog::OnClickAcceptTimeOrder() {
    // IsBusy must come first, because IsStillOffered needs an order.
    if (!IsBusy() && IsStillOffered()) NetworkHelper::SendTimeOrderAccept(CurrentTimeOrder()->TimeOrder->TimeOrderRef);
    UIManager::Instance().ChangeToBasicState();
}

void TimeOrderDialog::OnClickTimeOrderSwitchReward() {
    if (IsBusy()) return;
    if (!IsStillOffered()) return UIManager::Instance().ChangeToBasicState();
    WidgetManager::Instance().Show<TimeOrderSwitchRewardWidget>();
}

void TimeOrderDialog::OnClickTimeOrderAvandon() {
    if (!IsBusy()) AskToGiveUpTimeOrder(object);
}

// ---- switching the reward

void TimeOrderSwitchRewardWidget::OnSetupView() {
    PopupBaseType1::OnSetupView();
    UseBackscreen();
}

void TimeOrderSwitchRewardWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    int32_t remaining = CurrentTimeOrder()->TimeOrder->RemainSwitchCount;
    rewardItem->SetItem(TimeOrders().Rewards().Items().back()); // the last reward is the item; the fame comes before it
    remainCount->text = StringUtil::GetUIString("TimeOrder_Left", ToNumberString(remaining));
    ShowPriceOn(price->object, PriceOfRewardSwitch());
}

void TimeOrderSwitchRewardWidget::OnClickButton() {
    if (IsBusy()) return;
    // The popup stays open after sending, until UpdateTimeOrderReward hides it.
    if (price->CanPay()) return NetworkHelper::SendTimeOrderSwitchReward(CurrentTimeOrder()->TimeOrder->TimeOrderRef);
    UIManager::Instance().ChangeToBasicState();
    OpenShopFor(price->Price());
}

void TimeOrderSwitchRewardWidget::OnClickClose() {
    // Keeps the popup open while the switch is pending.
    if (!IsBusy()) PopupBaseType1::OnClickClose();
}
