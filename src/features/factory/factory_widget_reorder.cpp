// The FactoryWidget mode in which products are dragged to other positions in the queue, or removed from it.
#include "core/game/server_clock.h"
#include "engine/ui/controls.h"
#include "features/factory/factory_product_slot.h"
#include "features/factory/factory_widget.h"
#include "net/net_message_context.h"
#include "protocol/factory.h"
#include "protocol/table.h"
#include "requests/production/factory_requests.h"
#include "state/avatar/shortfall.h"
#include "state/data_manager.h"
#include "state/production/factory_data.h"
#include "state/session/player_local_data.h"
#include "ui/framework/items/storage_fill.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"

// Stores the time from which the question is asked again, not the time at which the player
// disabled it.
static constexpr auto RemovalAskedAgainAt = PlayerLocalData::Key::Timestamp_FactorySkillAlert;

bool FactoryWidget::CanReorder() const {
    return bool(factoryData->GetActiveSkillByType(Blueprint::FactorySkillType::ProductReorder));
}

void FactoryWidget::ChangeProductOrderMode(bool active) {
    if (!IsExpanded() || draggedProduct || active == orderChangeMode) return;
    orderChangeMode = active;
    // The player works on a copy, so leaving the mode only has to clear it to return to the real
    // queue. Both fields must be set before ResetProductLayout, which reads them.
    reOrderList = active ? productList : Products();
    ResetProductLayout();
}

void FactoryWidget::InterruptReordering(const std::string& alert) {
    if (!orderChangeMode) return;
    WidgetManager::Instance().Alert(AlertMessageType::Info, alert);
    draggedProduct = 0; // a product still being dragged can no longer be dropped
    // Has an effect only because `draggedProduct` has been cleared: the mode can't change during a
    // drag.
    ChangeProductOrderMode(false);
    HideRemoveProductMsg();
}

// If the player has changed the order while a request locks the factory, the mode only ends after the response.
// Otherwise the new order would be lost.
void FactoryWidget::OnClickProductOrderModeExit() {
    if (draggedProduct) return;
    isOrderFinal = orderChangeMode && reOrderList != productList && factoryData->IsLocked();
    if (isOrderFinal) return;
    // Must come before the mode ends, which clears `reOrderList`. If nothing has changed, no
    // request is sent.
    CheckProductOrder();
    ChangeProductOrderMode(false);
}

void FactoryWidget::CheckProductOrder() {
    if (!orderChangeMode || reOrderList == productList || !factoryData->TryLock()) return;
    auto order = New<List<int64_t>>();
    for (auto& product : reOrderList) order.push_back(product->ProductNo);
    productList = reOrderList; // shown until the server responds
    HandleResponseTo(NetworkHelper::SendFactoryProductReorder(factoryData, order));
}

// ---- dragging

void FactoryWidget::OnDragFactoryProductSlot(int64_t no) { draggedProduct = no; }

// Moves the product behind all others whose slots are to its left.
void FactoryWidget::OnMoveFactoryProductSlot(DragDropFactoryProductSlot::Move move) {
    auto dragged = std::ranges::find(reOrderList, move.productID, [](auto& product) { return product->ProductNo; });
    // The product may have left the queue during the drag.
    if (dragged == reOrderList.end()) return;
    auto product = *dragged;
    // Counts only the other products, so the place is right once the dragged one has been erased.
    // Example: A, B, C are at x = 0, 100, 200, and A is moved to 150. Only B is to its left, so
    // the place is 1 and the order becomes B, A, C.
    int place = 0;
    for (size_t index = 0; index < reOrderList.size(); ++index)
        if (reOrderList[index] != product && SlotInQueue(index)->object->WorldPosition().x <= move.worldX) ++place;
    reOrderList.erase(dragged);
    reOrderList.insert(reOrderList.begin() + place, product);
    ResetProductLayout();
}

void FactoryWidget::OnReleaseFactoryProductSlot(int64_t /*no*/) {
    // Cleared before the refill, which would otherwise leave the product's position empty.
    draggedProduct = 0;
    ResetProductLayout();
}

// ---- removing

void FactoryWidget::RemoveProductSlot(int64_t no, int32_t itemRef) {
    // While a final order waits to be sent, the queue must not change any more.
    if (draggedProduct || isOrderFinal) return;
    if (DataManager::Instance().Local->GetTime(RemovalAskedAgainAt) > ServerClock->Now())
        return RemoveProduct(no, itemRef);
    removeAskedProduct = [self = Ptr(this), no, itemRef] { self->RemoveProduct(no, itemRef); };
    // The box may still be ticked from an earlier question.
    neverAsk->value = false;
    removeQuestion->SetActive(true);
}

void FactoryWidget::OnClickRemoveOkay() {
    constexpr int quietMinutes = 7 * 24 * 60;
    Call(removeAskedProduct);
    // The tick only counts together with "Okay"; hiding the question ignores it. The pause is 7 *
    // 24 * 60 = 10080 minutes, or seven days.
    if (neverAsk->value)
        DataManager::Instance().Local->Set(RemovalAskedAgainAt, ServerClock->Now() + Minutes(quietMinutes));
    HideRemoveProductMsg();
}

void FactoryWidget::HideRemoveProductMsg() { removeQuestion->SetActive(false); }

void FactoryWidget::RemoveProduct(int64_t no, int32_t itemRef) {
    if (!factoryData->TryLock()) return;
    // The recipe's materials decide which store is named as full if the server refuses the removal
    // for lack of room.
    auto broughtBack = TItems().Add(TItemType::Stuff, MaterialsOf(*Row<Blueprint::FactoryRecipe>(itemRef)));
    HandleResponseTo(
        NetworkHelper::SendFactoryProductRemove(factoryData, no, itemRef), StoreWithoutRoomFor(broughtBack));
}
