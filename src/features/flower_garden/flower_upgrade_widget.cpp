/*
 * Shows the current and next value of two garden upgrades and buys one when its button is tapped.
 * OnUpdateView() reads the garden's data into the two bars. A tap takes the screen's request lock,
 * sends the request and hands the answer to HandleResponseTo(), which releases the lock and then
 * refreshes the screens or opens the diamond shop. The bars watch the same lock, so a purchase on
 * one of them disables the buttons of both.
 */
#include "features/flower_garden/flower_upgrade_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/flower_garden/flower_widget.h"
#include "net/net_message_context.h"
#include "requests/production/pickup_requests.h"
#include "state/data_manager.h"
#include "state/town/town_flower_data.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(FlowerUpgradeBar, Component)
COMPONENT(FlowerUpgradeWidget, PopupBaseType1, (), (OnClickSlotUpgrade, OnClickTimeUpgrade))

void FlowerUpgradeBar::Start() {
    auto requests = WidgetBase::RequestLockOf(object);
    requests->Lock.Subscribe(this, [this](bool isUnderWay) { enabler->enableButton = !isUnderWay; });
}

void FlowerUpgradeBar::Show(std::string present, std::string next, int price) {
    // The formatted texts are compared, not the numbers. With "12" and "12" the bar shows its
    // maximum and hides the price; with "12" and "14" it shows both values and the price. This has
    // to come before the texts are moved away below.
    bool isAtTop = present == next;
    values->SetActive(!isAtTop);
    crystal->SetActive(!isAtTop);
    maximum->SetActive(isAtTop);
    done->SetActive(isAtTop);
    leftText->text = topText->text = std::move(present);
    rightText->text = std::move(next);
    crystal->Set(TItem::Crystals(price));
}

static void ShowUpgradedGarden() {
    WidgetManager::Instance().TryWith<FlowerUpgradeWidget>([](auto screen) { screen->ForceUpdateView(); });
    WidgetManager::Instance().TryWith<FlowerWidget>([](auto screen) { screen->ForceUpdateView(); });
}

// The caller must already hold the lock, because this releases it. The callbacks don't capture
// this screen but look screens up when they run, so the answer may arrive after it has closed.
void FlowerUpgradeWidget::HandleResponseTo(Ref<NetMessageContext> purchase) {
    purchase->Unlock(requests)->OnSuccess(ShowUpgradedGarden)->OnUnderflowCrystal([] {
        Screens::ShowDiamondShopWidget();
    });
}

void FlowerUpgradeWidget::OnSetupView() {
    PopupBaseType1::OnSetupView();
    UseBackscreen();
}

void FlowerUpgradeWidget::OnUpdateView() {
    PopupBaseType1::OnUpdateView();
    auto& garden = *DataManager::Instance().TownFlower;
    auto span = [](int minutes) { return StringUtil::GetFullTimeSpanString(Minutes(minutes)); };
    slotBar->Show(ToNumberString(garden.GetSlotCount()), ToNumberString(garden.GetNextLevelSlotCount()),
        garden.GetNextCostSlotCrystal());
    timeBar->Show(
        span(garden.GetFlowerCoolTime()), span(garden.GetNextLevelFlowerCoolTime()), garden.GetNextCostTimeCrystal());
}

void FlowerUpgradeWidget::OnClickSlotUpgrade() {
    // While an earlier purchase is under way this fails and the tap is dropped, so a quick double
    // tap can't send two purchases.
    if (requests->TryLock())
        HandleResponseTo(
            NetworkHelper::SendFlowerSlotUpgrade(DataManager::Instance().TownFlower->GetNextLevelSlotCountRef()));
}

void FlowerUpgradeWidget::OnClickTimeUpgrade() {
    if (requests->TryLock())
        HandleResponseTo(
            NetworkHelper::SendFlowerTimeUpgrade(DataManager::Instance().TownFlower->GetNextLevelFlowerCoolTimeRef()));
}
