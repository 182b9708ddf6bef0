/*
 * Shows one place in the production queue and handles its touches in two modes. Normally, a long
 * press asks the screen to switch to the order-change mode; in that mode a product wobbles, has a
 * remove button and can be dragged. The slot doesn't change the queue itself but calls the
 * FactoryWidget above it. SetLockData has to come after UpdateData, which hides the lock.
 */
#include "features/factory/factory_product_slot.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "engine/tween/tween_player.h"
#include "engine/ui/ui_root.h"
#include "engine/ui/ui_touches.h"
#include "features/factory/factory_widget.h"
#include "protocol/factory.h"
#include "ui/framework/buttons/button_subject.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/items/price_view.h"

COMPONENT(FactoryProductSlot, Component, (), (OnClickExpandSlot, OnClickRemoveProduct, OnPress, OnDragOut, OnDrag))

Ptr<FactoryWidget> FactoryProductSlot::Screen() const { return object->GetInParents<FactoryWidget>(); }

void FactoryProductSlot::UpdateData(Ref<Orvo::FactoryProduct> product, bool isWorking) {
    // An empty slot counts as product 0. If another product moves into the slot, a tap meant for
    // the last one must not remove it.
    const int64_t last = productInfo ? productInfo->ProductNo : 0, next = product ? product->ProductNo : 0;
    ButtonSubject::IgnoreTapsIfChanged(last, next, {removeButton});
    productInfo = product;
    Get<DragDropFactoryProductSlot>()->SetThingID(next);
    icon->SetActive(true);
    icon->texture = product ? ResourceHelper::GetStuffIconTextureById(product->ItemRef) : nullptr;
    // Undoes the faint look that ShowPreview may have left.
    icon->color.a = 1;
    workingMark->SetActive(isWorking);
    lock->SetActive(false);
}

void FactoryProductSlot::SetLockData(int32_t needCost) {
    lock->SetActive(true);
    lockPrice->Set(TItem::Crystals(needCost));
}

void FactoryProductSlot::SetOrderChangeMode(bool active) {
    dragMode = active;
    bool isMovable = active && productInfo;
    wobble->SetEnabled(isMovable);
    // The wobble can stop at any angle, so the icon is set upright again.
    if (!isMovable) wobble->object->rotation = {};
    removeButton->SetActive(isMovable);
    // In the order-change mode a tap on the lock buys nothing and just leaves the mode, as
    // OnClickExpandSlot shows, so it needs no confirmation.
    lockPrice->Get<TDoubleClickButton>()->shouldConfirmOnClick = [active] { return !active; };
}

void FactoryProductSlot::ShowPreview(int32_t stuffRef) {
    constexpr float faint = 0.6f;
    icon->texture = ResourceHelper::GetStuffIconTextureById(stuffRef);
    icon->color.a = faint;
}

void FactoryProductSlot::HidePreview() {
    if (!productInfo) icon->texture = nullptr;
}

void FactoryProductSlot::EffectProduct() {
    constexpr float size = 1.2f, seconds = 0.2f;
    // A cancelled tween can leave the icon between 1 and 1.2 in size, so the scale is reset before
    // the next one starts.
    Tween::CancelAll(icon->object);
    icon->object->scale = {1, 1, 1};
    Tween::Scale(icon->object, {size, size, size}, seconds).PingPong(1);
}

void FactoryProductSlot::OnClickExpandSlot() {
    dragMode ? Screen()->ChangeProductOrderMode(false) : Screen()->OnClickExpandSlot();
}

void FactoryProductSlot::OnClickRemoveProduct() {
    if (productInfo) Screen()->RemoveProductSlot(productInfo->ProductNo, productInfo->ItemRef);
}

// ---- the long press, and the drag

void FactoryProductSlot::OnPress(bool down) {
    isPressed = down && Screen() && Screen()->CanReorder();
    timeDelta = 0;
}

void FactoryProductSlot::Update() {
    constexpr float longPressSeconds = 1;
    // Time adds up only while the slot is pressed. Clearing isPressed makes one long press switch
    // the mode just once.
    if (!isPressed || (timeDelta += Time::delta) <= longPressSeconds) return;
    isPressed = false;
    Screen()->ChangeProductOrderMode(true);
}

void FactoryProductSlot::OnDrag(Vec2) {
    constexpr float wayToTake = 50;
    if (!dragMode || !productInfo) return;
    // Converts pixels to UI units: at 2 pixels per unit, the finger must move 100 pixels along
    // either axis to reach 50.
    Vec2 way = UITouches->current->TotalDelta() / object->GetInParents<UIRoot>()->PixelsPerUnit();
    if (std::max(std::abs(way.x), std::abs(way.y)) < wayToTake) return;
    removeButton->SetActive(false); // hidden before the copy is made, so that the copy doesn't show it
    Get<DragDropFactoryProductSlot>()->StartDragging();
}
