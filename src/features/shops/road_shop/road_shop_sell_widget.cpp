/*
 * Lets the player put goods into a stall slot: they pick goods from one of two stores, set the
 * count and price, and choose whether to advertise. OnClickItemSlot starts the chain: SetCount
 * works out the price limits, and SetPrice keeps the price within them. The goods are held in
 * `chosen`, which a change of tab clears, so the steps that send the sale test it first. UIManager
 * remembers the tab between openings.
 */
#include "features/shops/road_shop/road_shop_sell_widget.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "engine/ui/ui_touches.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "protocol/road_shop.h"
#include "requests/shops/road_shop_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/tables/blueprint_storage.h"
#include "ui/framework/tooltips/text_tooltips.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(RoadShopSellWidget, PopupBaseType1, (),
    (OnClickTab, OnClickCoinPlusMax, OnClickCoinMinusMin, OnClickAD, OnPressAD, OnReleaseAD, OnClickOk))

using Blueprint::ConstantType;

// ---- the stores

void RoadShopSellWidget::OnSetupView() {
    UseBackscreen();
    tabs->Select(UIManager::Instance().GetTabIndex(UITabs::RoadShopSell));
}

void RoadShopSellWidget::OnUpdateView() {
    auto me = DataManager::Instance().MyAvatar;
    for (auto& [index, store] : {std::pair(0, me->Seed), {1, me->Stuff}})
        tabs->SetText(index, ToNumberString(store->TotalCount()) + "/" + ToNumberString(store->Capacity()));
    OnClickTab();
}

void RoadShopSellWidget::OnClickTab() {
    chosen = nullptr;
    rightChildView->SetActive(false);
    chooseHint->SetActive(true);
    ResetLayout();
}

void RoadShopSellWidget::ResetLayout() {
    const bool isSilo = tabs->Current() == 0;
    GoodsToOffer::Fill(
        uiGrid, isSilo, [SELF](Ptr<SellbyNpcSlot> slot) { OnClickItemSlot(slot->roadShopCellData->Data); });
    GoodsToOffer::ShowHintIfEmpty(emptyHint, uiGrid, isSilo);
}

void RoadShopSellWidget::OnBeginShrink() { UIManager::Instance().SetTabIndex(UITabs::RoadShopSell, tabs->Current()); }

// ---- goods, count and price

void RoadShopSellWidget::OnClickItemSlot(Ref<StorageStuffItemData> item) {
    if (!IsExpanded()) return;
    constexpr auto permit = Blueprint::PermitActionType::SellMaterials;
    if (item->StuffRef->Rare != Blueprint::StuffRare::Undefined && !BlueprintStorage::CheckActionPermitLevel(permit))
        return WidgetManager::Instance().AlertWithString(
            AlertMessageType::Info, StringUtil::GetUIString("Alert_RoadShop_MaterialLevelLimit",
                                        std::to_string(BlueprintStorage::GetActionPermitLevel(permit))));
    chosen = item;
    GoodsToOffer::MarkChosen(uiGrid, item->StuffRef->ID);
    chooseHint->SetActive(false);
    rightChildView->SetActive(true);
    goods->SetItem({TItemType::Stuff, item->StuffRef->ID});
    const int most =
        std::min(BlueprintStorage::GetConstantInt(ConstantType::RoadShopItemSellCountMax), int(item->UnlockCount()));
    for (auto& button : {countMinus, countPlus}) {
        button->SetDefaultValue(/*increase=*/button == countPlus, most, /*min=*/1, /*delta=*/1);
        button->SetCallbackNumber([SELF](int number) { SetCount(number); });
    }
    for (auto& button : {coinMinus, coinPlus}) button->SetCallbackNumber([SELF](int number) { SetPrice(number); });
    // SetCount works from the previous count and price, so with both at 0 the goods start at the
    // standard price: 6 at 10 coins each give 0 + 6 * 10 = 60.
    sellCount = sellCoinPrice = 0;
    // Starts at half of what is free, but at least 1 and at most the limit. With 12 free and a
    // limit of 10, that is 6; with 1 free, the half is 0 and becomes 1.
    SetCount(std::min(most, std::max(item->UnlockCount() / 2, 1)));
    SetAdState(AdvertWait::IsOver());
}

// Adjusts the price to the new count. The difference between the player's price and the standard price stays the same.
void RoadShopSellWidget::SetCount(int number) {
    const int priceOfAll = chosen->StuffRef->Price * number;
    // `price` is for the whole offer. If the player asks 65 for 6 at a standard 10 each, a count
    // of 7 gives 65 + 10 = 75, before SetPrice clamps it to the new limits.
    const int price = sellCoinPrice + (number - sellCount) * chosen->StuffRef->Price;
    sellCount = number;
    count->UpdateTargetValue(number);
    auto limit = [&](ConstantType ratio) { return int(BlueprintStorage::GetConstantFloat(ratio) * float(priceOfAll)); };
    // Rounding down could give a minimum of 0 for a few cheap goods, so it is raised to 1.
    coinMinPrice = std::max(1, limit(ConstantType::RoadShopMinPriceRatio));
    coinMaxPrice = limit(ConstantType::RoadShopMaxPriceRatio);
    coinMinus->SetDefaultValue(/*increase=*/false, coinMaxPrice, coinMinPrice, /*delta=*/1);
    coinPlus->SetDefaultValue(/*increase=*/true, coinMaxPrice, coinMinPrice, /*delta=*/1);
    SetPrice(price);
}

void RoadShopSellWidget::SetPrice(int price) {
    // std::clamp needs a minimum that doesn't exceed the maximum, so SetCount has to set both
    // limits before this runs.
    sellCoinPrice = std::clamp(price, coinMinPrice, coinMaxPrice);
    coin->UpdateTargetValue(sellCoinPrice);
    coinMin->enableButton = sellCoinPrice > coinMinPrice;
    coinMax->enableButton = sellCoinPrice < coinMaxPrice;
}

// ---- the advert

void RoadShopSellWidget::SetAdState(bool wantsAdvert) {
    // A wish to advertise is dropped while the wait lasts. Both handlers below call this method
    // with true, so the advert is ticked as soon as the wait ends or is paid off.
    isAdvertised = wantsAdvert && AdvertWait::IsOver();
    advert->SetActive(AdvertWait::IsOver());
    advertCheck->SetActive(isAdvertised);
    auto canAdvertise = [SELF] { SetAdState(true); };
    wait->Show(/*onOver=*/canAdvertise, /*onSkipped=*/canAdvertise);
}

void RoadShopSellWidget::OnClickAD() {
    if (!IsExpanded()) return;
    SetAdState(!isAdvertised);
    UITouches->IgnoreSecondTap(advert);
}

Routine RoadShopSellWidget::ExplainAdvert() {
    constexpr float restsFor = 0.3f, closesAfter = 2;
    YIELD(WaitForSeconds(restsFor));
    WidgetManager::Instance().Show<TooltipMessage>()->UpdateView("Tooptip_RoadShopAD", advert, closesAfter);
}

void RoadShopSellWidget::OnPressAD() { StartUnlessRunning(explaining, ExplainAdvert()); }

void RoadShopSellWidget::OnReleaseAD() {
    // A release within the first 0.3 seconds stops the routine before the tooltip opens; a later
    // one hides the tooltip.
    if (explaining) explaining->Stop();
    WidgetManager::Instance().Hide(TooltipMessage::Id);
}

// ---- the sale

void RoadShopSellWidget::OnClickOk() {
    if (!IsExpanded() || !chosen) return;
    auto sold = New<Orvo::MaterialItem>();
    sold->ItemRef = chosen->StuffRef->ID;
    sold->Count = int16_t(sellCount);
    WidgetManager::Instance().CropSeedConfirm({sold}, [SELF] { SendItemSell(); });
}

void RoadShopSellWidget::SendItemSell() {
    using enum Orvo::RoadShopItemAdvertState;
    if (!chosen) return;
    auto request = NetworkHelper::SendRoadShopItemSell(
        slotNo, chosen->StuffRef->ID, sellCoinPrice, sellCount, isAdvertised ? Advert : None);
    // The request has gone out whether or not the lock was free; it only releases the lock if it
    // was taken here.
    if (LockStorage->StallOffer->TryLock()) request->Unlock(LockStorage->StallOffer);
    Hide();
}
