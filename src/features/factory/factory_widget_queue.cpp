// FactoryWidget's queue, its countdown, and speeding it up with crystals and tickets.
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/tween/tween_player.h"
#include "engine/ui/grid_layout.h"
#include "features/factory/factory_product_slot.h"
#include "features/factory/factory_widget.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "requests/production/factory_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "state/tables/blueprint_storage.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/buttons/button_subject.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/items/price_view.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

// The price of the next slot, chosen by how many slots have been added to the default ones. With 2
// default slots and a capacity of 4, the step is 2, which picks `Slot3`. Past the last price the
// result is 0, as it is for a capacity below the default, because the negative step turns into a
// huge `size_t`.
static int32_t CalcCapacityUpgrade(const FactoryData& factory) {
    auto& row = *factory.FactoryRef;
    std::array prices{row.Slot1, row.Slot2, row.Slot3, row.Slot4, row.Slot5, row.Slot6, row.Slot7};
    auto step = size_t(factory.Capacity - row.DefaultSlot);
    return step < prices.size() ? prices[step] : 0;
}

static int32_t LightningTicketsOwned() {
    return DataManager::Instance().MyAvatar->Ticket->FindItemByRefType(Blueprint::TicketType::Lightning);
}

Ptr<FactoryProductSlot> FactoryWidget::SlotInQueue(size_t index) const {
    // `at` throws for a missing child, so the grid must hold at least MaxProductCapacity slots:
    // ResetProductLayout goes through that many, whatever the capacity.
    return productGrid->object->Children().at(index)->Get<FactoryProductSlot>();
}

bool FactoryWidget::IsWorking() const {
    // True also guarantees that the queue isn't empty, so callers may use `productList.front()`
    // after this check.
    return !productList.empty() && productList.front()->State != Orvo::FactoryProductState::Hold;
}

bool FactoryWidget::IsFinishNowFree() const {
    return DataManager::Instance().MyAvatar->Level <=
           BlueprintStorage::GetConstantInt(Blueprint::ConstantType::FreePlayFactoryProductFinishNowLevel);
}

// If another product is in progress now, closes the question about spending crystals, and makes the ticket buttons
// ignore taps for a moment, because the player may still mean the previous product.
void FactoryWidget::SetQueue(Products waiting) {
    auto working = [](const Products& queue) { return queue.empty() ? 0 : queue.front()->ProductNo; };
    // Both numbers are read before `productList` is replaced. An empty queue counts as 0, so
    // starting the first product or finishing the last one is a change too.
    const int64_t last = working(productList), next = working(waiting);
    if (last != next) TDoubleClickButton::ForceDisable(crystalPrice->object);
    ButtonSubject::IgnoreTapsIfChanged(last, next, {lightningPrice->object, quickPrice->object});
    productList = std::move(waiting);
}

void FactoryWidget::ResetProductLayout() {
    // Brings the player's order in line with the queue: products that have left it are dropped,
    // and new ones go to the end. If the player has C, A, B and the queue is now B, C, D, the
    // result is C, B, D.
    std::erase_if(reOrderList, [&](auto& product) { return !std::ranges::count(productList, product); });
    if (orderChangeMode)
        std::ranges::copy_if(productList, std::back_inserter(reOrderList),
            [&](auto& product) { return !std::ranges::count(reOrderList, product); });
    // With nothing left to arrange, the mode ends by itself. This also happens when it is entered
    // with an empty queue.
    if (reOrderList.empty()) orderChangeMode = false;
    const auto& shown = orderChangeMode ? reOrderList : productList;

    for (int index = 0; index < MaxProductCapacity; ++index) {
        auto slot = SlotInQueue(size_t(index));
        auto product = index < std::ssize(shown) ? shown[size_t(index)] : nullptr;
        // The position of the dragged product stays empty until the product is released.
        if (product && product->ProductNo == draggedProduct) product = nullptr;
        // With a capacity of 3, slots 0 to 2 are for products, slot 3 is the locked one with its
        // price, and the rest are hidden. At a capacity of 6, no locked slot is left.
        slot->SetActive(index <= factoryData->Capacity);
        // Compared with the front of the real queue, because in the reordering mode the product in
        // progress may be shown in another position.
        slot->UpdateData(product, /*isWorking=*/IsWorking() && product == productList.front());
        if (index == factoryData->Capacity) slot->SetLockData(CalcCapacityUpgrade(*factoryData));
        slot->SetOrderChangeMode(orderChangeMode);
        if (product && product->ProductNo == effectProductId) slot->EffectProduct();
    }
    productGrid->Reposition();
    orderModeView->SetActive(orderChangeMode);
    ShowWorkingInfo();
}

void FactoryWidget::ShowWorkingInfo() {
    timeView->SetActive(IsWorking() && !orderChangeMode);
    hint->SetActive(!IsWorking() && !orderChangeMode);
    hint->text = StringUtil::GetUIString(productList.empty() ? "Factory_Hint_Empty" : "Factory_Hint_Hold");
    int minutes = BlueprintStorage::GetConstantInt(Blueprint::ConstantType::LightningTicketFactorySkipTimeMinute);
    lightningSpan->text = StringUtil::GetUIString("Factory_Lightning_Span", ToNumberString(minutes));
    crystalPrice->Get<TDoubleClickButton>()->shouldConfirmOnClick = [asks = !IsFinishNowFree()] { return asks; };
    // Forces a full update. Otherwise a new product with the same number of seconds left would
    // keep the previous texts and prices.
    secondsShown = -1;
    if (IsWorking()) ShowTimeAndPrices();
}

void FactoryWidget::UpdateTimeView() {
    if (!IsWorking()) return;
    auto working = productList.front();
    // The end is detected by the clock, without a message from the server.
    if (working->FinishAt <= ServerClock->Now()) {
        if (factoryData->IsLocked()) return; // the response will refill the screen
        InterruptReordering("Factory_CompletedDuringEditing");
        // Set only after the interruption, whose own refill would otherwise already pulse the
        // product's old slot in the queue.
        effectProductId = working->ProductNo;
        return Refresh();
    }
    ShowTimeAndPrices();
}

void FactoryWidget::ShowTimeAndPrices() {
    auto working = productList.front();
    // Rounded up, so that the countdown doesn't show 0 while work remains: 0.3 seconds are shown
    // as 1.
    auto seconds = int64_t(std::ceil((working->FinishAt - ServerClock->Now()).Seconds()));
    // This runs at every update, but the views only change with the whole second: 12.4 and 12.1
    // both give 13, and 11.9 gives 12.
    if (std::exchange(secondsShown, seconds) == seconds) return;

    timeLeft->text = StringUtil::GetShortTimeSpanString(Seconds(double(seconds)));
    crystalPrice->Set(
        TItem::Crystals(IsFinishNowFree() ? 0 : DataHelper::CalcCrystalOnSkipFactoryProduct(working->FinishAt)));
    curLightningCount->text = ToNumberString(LightningTicketsOwned());
    int32_t needed = DataHelper::NeedLightningTicketCount(working->FinishAt);
    lightningPrice->SetActive(needed > 1); // if a single ticket finishes the product, the other button is enough
    lightningSpan->SetActive(needed > 1);
    lightningPrice->Set({TItemType::Ticket, LightningTicketRef, 1});
    quickPrice->Set({TItemType::Ticket, LightningTicketRef, needed});
}

// ---- speeding up the work

void FactoryWidget::HandleResponseToSpeedUp(Ref<NetMessageContext> request) {
    // The number is captured when the request is sent, because another product may be at the front
    // when the response arrives.
    HandleResponseTo(request->OnSuccess(object, [SELF, no = productList.front()->ProductNo] { effectProductId = no; }));
}

void FactoryWidget::FinishNow() {
    // The lock comes last, because no request would follow if it were taken for a queue without
    // work.
    if (!IsWorking() || !factoryData->TryLock()) return;
    auto working = productList.front();
    int32_t price = DataHelper::CalcCrystalOnSkipFactoryProduct(working->FinishAt);
    HandleResponseToSpeedUp(NetworkHelper::SendFactoryProductFinishNow(factoryData, working->ProductNo, price));
}

bool FactoryWidget::HasLightningOrOpenShop(int needed) {
    if (LightningTicketsOwned() < needed) OnClickGoTicketShop();
    return LightningTicketsOwned() >= needed;
}

void FactoryWidget::OnClickLightning() {
    // Only looks at the lock here. Taking it before the tickets are counted would leave the
    // factory locked when the shop opens instead.
    if (factoryData->IsLocked() || !IsWorking() || !HasLightningOrOpenShop(1)) return;
    factoryData->TryLock();
    auto request =
        NetworkHelper::SendFactoryProductTimeSkip(factoryData, productList.front()->ProductNo, LightningTicketRef);
    HandleResponseToSpeedUp(request->OnSuccess(object, [SELF] {
        lightningEffect->text = StringUtil::GetUIString("Lightning_Message");
        lightningEffect->SetActive(true);
        for (auto& tween : lightningEffect->object->GetAllInChildren<TweenPlayer>()) {
            // The tweens may have played for an earlier ticket, so each one is rewound before it
            // starts.
            tween->ResetToBeginning();
            tween->PlayForward();
        }
    }));
}

void FactoryWidget::OnClickLightningQuick() {
    if (factoryData->IsLocked() || !IsWorking()) return;
    auto working = productList.front();
    // Calculated once, so that the number of tickets checked is also the number sent.
    int32_t needed = DataHelper::NeedLightningTicketCount(working->FinishAt);
    if (!HasLightningOrOpenShop(needed)) return;
    factoryData->TryLock();
    HandleResponseToSpeedUp(NetworkHelper::SendFactoryProductFinishNowByTicket(
        factoryData, working->ProductNo, LightningTicketRef, needed));
}

void FactoryWidget::OnClickGoTicketShop() {
    if (IsExpanded()) Screens::ShowTicketShopWidget(Blueprint::TicketShopType::Lightning);
}

void FactoryWidget::OnClickExpandSlot() {
    if (UIManager::Instance().IsTutorialMode() || !factoryData->TryLock()) return;
    // The request names the new capacity, not the increase: from 3, it asks for 4.
    HandleResponseTo(NetworkHelper::SendFactoryCapacityUpgrade(factoryData, int16_t(factoryData->Capacity + 1)));
}
