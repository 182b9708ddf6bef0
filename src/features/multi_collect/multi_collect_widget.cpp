/*
 * Lets the player choose among the ready products, within the room left in the storage, and sends
 * the choice to the server as one request. The list of producers is read once, when the screen is
 * set up, and holds the selection in its products' flags; each change ends in ShowSelection, which
 * redraws the rows and the gauge. Which button is shown depends on the booster's end time, the
 * player's tickets and the lock on the boosters. The `requests` lock keeps collecting and using a
 * ticket from overlapping.
 */
#include "features/multi_collect/multi_collect_widget.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "features/multi_collect/multi_collect_slots.h"
#include "net/net_message_context.h"
#include "protocol/craft.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "requests/production/factory_requests.h"
#include "requests/production/farm_requests.h"
#include "requests/shops/ticket_purchases.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "state/events/multi_collect_data.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/overlays/wait_overlay.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

COMPONENT(MultiCollectWidget, PopupBaseType1, (), (OnClickCollect, OnClickUseTicket, OnTicketTimeout))

void MultiCollectWidget::OnSetupView() {
    BlockTouchesWhileWaiting(this);
    bool isOfCrops = collectType == Blueprint::MultiCollectType::FarmCrop;
    emblem->spriteName = isOfCrops ? "IcWheat" : "IcFactory";
    storageIcon->spriteName = isOfCrops ? "StorageSilo" : "StorageBarn";
    gauge->value = FillRatio(*StorageFor(collectType));

    producers = ReadyProducers(collectType);
    // Each check counts what the loop has selected so far, so the storage is filled in list order.
    // A product that doesn't fit is skipped, but a smaller one after it may still fit: with room
    // for 5 and counts of 3, 3 and 2, the first and the last are selected.
    for (auto& producer : producers)
        for (auto& product : producer->ProductList) product->IsSelected = !IsStorageFull(product->Count);
    ShowSelection();
    // The lock changes when a ticket is being used and again when the response has arrived, so the
    // buttons follow without a call from OnClickUseTicket.
    DataManager::Instance().MyAvatar->MultiCollects->Lock.Subscribe(this, [this](bool) { UpdateButton(); });
}

// ---- selecting

int MultiCollectWidget::SelectedCount() const {
    int sum = 0;
    for (auto& producer : producers) sum += producer->SelectedCount();
    return sum;
}

bool MultiCollectWidget::IsStorageFull(int count) const {
    // `count` must not include products that are already selected, because SelectedCount would
    // count them a second time.
    return !StorageFor(collectType)->CanInsertToStorage(SelectedCount() + count);
}

static void SayStorageFull() { WidgetManager::Instance().Alert(AlertMessageType::Prohibition, "Alert_StorageFull"); }

void MultiCollectWidget::ToggleProduct(ProductCellData& product) {
    // Only selecting needs room. The check comes before the flag changes, while the product isn't
    // yet part of the selected sum.
    if (!product.IsSelected && IsStorageFull(product.Count)) return SayStorageFull();
    product.IsSelected = !product.IsSelected;
    ShowSelection();
}

void MultiCollectWidget::ToggleProducer(ProducerCellData& producer) {
    // A partly selected producer is cleared by the first tap and selected in full by the second.
    // Since it selects only from zero, TotalCount can be checked without counting a product twice.
    bool selects = producer.SelectedCount() == 0;
    if (selects && IsStorageFull(producer.TotalCount())) return SayStorageFull();
    for (auto& product : producer.ProductList) product->IsSelected = selects;
    ShowSelection();
}

void MultiCollectWidget::ShowSelection() {
    // A producer with 18 products gives three rows, which start at the products 0, 8 and 16.
    std::vector<std::pair<Ref<ProducerCellData>, size_t>> rows; // each with the index of its first product
    for (auto& producer : producers)
        for (size_t first = 0; first < producer->ProductList.size(); first += MultiCollectProducerSlot::ProductsPerRow)
            rows.emplace_back(producer, first);
    producerGrid->Fill(rows,
        [](Ptr<SceneObject> cell, auto& row) { cell->Get<MultiCollectProducerSlot>()->Show(row.first, row.second); });
    UpdateGauge();
}

void MultiCollectWidget::UpdateGauge() {
    auto store = StorageFor(collectType);
    // Shows how full the storage would be after collecting. With 70 of 100 stored and 25 selected,
    // the bar stands at 95 of 100 and the text reads 25/30, the selected amount against the free
    // room.
    expectGauge->value = FillRatio(store->TotalCount() + SelectedCount(), store->Capacity());
    selection->text = ToNumberString(SelectedCount()) + "/" + ToNumberString(store->Capacity() - store->TotalCount());
}

// ---- collecting

static Ref<NetMessageContext> FarmCollect(const std::vector<Ref<ProducerCellData>>& crops) {
    // For crops the server gets plot numbers only. The grouping by crop exists just for the
    // screen.
    auto plots = New<List<int32_t>>();
    for (auto& crop : crops)
        for (auto& plot : crop->ProductList)
            if (plot->IsSelected) plots.push_back(int32_t(plot->ID));
    return NetworkHelper::SendFarmCropCollectMulti(plots);
}

static Ref<NetMessageContext> FactoryCollect(const std::vector<Ref<ProducerCellData>>& factories) {
    auto orders = New<List<Ref<Orvo::FactoryProductCollect>>>();
    for (auto& factory : factories) {
        auto order = New<Orvo::FactoryProductCollect>();
        order->FactoryNo = factory->ID;
        order->ProductNoList = New<List<int64_t>>();
        for (auto& product : factory->ProductList)
            if (product->IsSelected) order->ProductNoList.push_back(product->ID);
        // A factory without a selected product is left out, so no order in the request has an
        // empty list.
        if (!order->ProductNoList.empty()) orders.push_back(order);
    }
    return NetworkHelper::SendFactoryProductCollectMulti(orders);
}

// If the response takes too long, the screen closes.
void MultiCollectWidget::HandleResponseOrClose(Ref<NetMessageContext> request, Action<> onResponse) {
    auto state = UIManager::Instance().GetUIStateBase();
    // The lock taken by the caller is released through the request, so the caller must hold
    // `requests` before it comes here.
    request->Unlock(requests)->Then(object, state->WithTimeout([SELF] { OnClickClose(); }, onResponse));
}

void MultiCollectWidget::LockSelectedDuring(Ref<NetMessageContext> request) const {
    // Several selected products can belong to one factory. TryLock succeeds only for the first of
    // them, so the request gets one Unlock for each lock taken. A plot that isn't shown has no
    // lock and is passed over.
    auto lock = [&](int64_t number) {
        if (auto producer = LockOfProducer(collectType, number); producer && producer->TryLock())
            request->Unlock(producer);
    };
    bool isOfCrops = collectType == Blueprint::MultiCollectType::FarmCrop; // then each product is a plot to lock
    // While these locks are held, ReadyProducers leaves the plots and factories out, so a screen
    // opened in the meantime doesn't offer them again.
    for (auto& producer : producers)
        for (auto& product : producer->ProductList)
            if (product->IsSelected) lock(isOfCrops ? product->ID : producer->ID);
}

void MultiCollectWidget::OnClickCollect() {
    // TryLock comes last, because a lock taken before another condition failed would have no
    // request to release it.
    if (!IsExpanded() || SelectedCount() == 0 || !requests->TryLock()) return;
    auto request =
        collectType == Blueprint::MultiCollectType::FarmCrop ? FarmCollect(producers) : FactoryCollect(producers);
    // The request must exist by now, since each lock is tied to it for release.
    LockSelectedDuring(request);
    HandleResponseOrClose(request, [SELF] { OnClickClose(); });
}

// ---- tickets

Ref<Blueprint::MultiCollect> MultiCollectWidget::FindBooster() const {
    auto tickets = DataManager::Instance().MyAvatar->Ticket;
    // Takes a row of this screen's type whose ticket the player owns at least once. Tickets for
    // the other type don't count.
    return FindRow<Blueprint::MultiCollect>(
        [&](auto& booster) { return booster.Type == collectType && tickets->HasItem(booster.Ticket, 1); });
}

void MultiCollectWidget::UpdateButton() {
    DateTime endsAt = DataManager::Instance().MyAvatar->MultiCollects->Get(collectType);
    bool isRunning = endsAt > ServerClock->Now();
    // While a booster runs, no other is looked for, so the two buttons are never shown together.
    // With neither a running booster nor a ticket, both are hidden.
    auto booster = isRunning ? nullptr : FindBooster();
    collect->SetActive(isRunning);
    useTicket->SetActive(booster && !DataManager::Instance().MyAvatar->MultiCollects->IsLocked());
    if (isRunning) remainTime->StartTimer(endsAt);
    if (booster) ticketIcon->texture = ResourceHelper::GetTicketIconTextureById(booster->Ticket);
}

void MultiCollectWidget::OnClickUseTicket() {
    auto booster = FindBooster();
    auto boosters = DataManager::Instance().MyAvatar->MultiCollects;
    // The booster is looked up anew at the tap, as the ticket may be gone since the button was
    // drawn. As in OnClickCollect, the lock is taken only after the other conditions hold.
    if (!IsExpanded() || !booster || boosters->IsLocked() || !requests->TryLock()) return;
    // UpdateButton hides the ticket button as long as this lock is held, and the request releases
    // it.
    boosters->TryLock();
    auto request = NetworkHelper::SendMultiCollectBuy(booster->ID)->Unlock(boosters)->OnSuccess([] {
        WidgetManager::Instance().Alert(AlertMessageType::Info, "Alert_MultiCollectActivated");
    });
    // Nothing is left to do on the response: the screen stays open for collecting, and the
    // released lock brings the button up to date.
    HandleResponseOrClose(request, [] {});
}

void MultiCollectWidget::OnTicketTimeout() {
    // The player can go on with another ticket. Without one, the screen has nothing more to offer.
    if (FindBooster())
        UpdateButton();
    else
        OnClickClose();
}
