/*
 * Draws the two halves of the mystery box screen and turns touches into requests. A RandomBoxSlot
 * shows a kind of box and starts a drag; a RandomBoxOpenSlot shows a place and sends the requests
 * to fill, skip, buy or collect. Each request first takes the screen's lock with TryLock and then
 * goes through UpdateViewAfter, which releases it and lays the screen out again.
 */
#include "features/random_box/random_box_slots.h"
#include "core/game/server_clock.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "engine/tween/tween.h"
#include "features/random_box/drag_drop_random_box_slot.h"
#include "features/random_box/random_box_widget.h"
#include "net/net_message_context.h"
#include "protocol/gacha.h"
#include "protocol/money.h"
#include "protocol/table.h"
#include "requests/shops/gacha_requests.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/tables/skip_prices.h"
#include "ui/framework/tooltips/t_item_tooltip.h"
#include "ui/framework/tooltips/tooltip_storage_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(RandomBoxSlot, Component, (), (SwitchToDragView, OnPress, OnDrag))
COMPONENT(RandomBoxOpenSlot, Component, (), (OnClickSkip, OnClickExpand, OnClickReward, OnClickBox))

// ---- a box

void RandomBoxSlot::UpdateSlot(Ref<Blueprint::Ticket> kind) {
    ticketRef = kind;
    Get<DragDropRandomBoxSlot>()->SetThingID(kind->ID);
    icon->texture = ResourceHelper::GetTicketIconTextureByTicketRef(kind);
    count->text = std::to_string(DataManager::Instance().MyAvatar->Ticket->GetCount(kind->ID));
    name->text = L10N(kind)->ExtName;
}

void RandomBoxSlot::SwitchToDragView() {
    background->SetActive(false);
    quantity->SetActive(false);
}

void RandomBoxSlot::OnPress(bool down) {
    if (!ticketRef || UIManager::Instance().IsCinematicMode()) return;
    if (down)
        WidgetManager::Instance().Show<TooltipStorageItem>()->UpdateView(
            ticketRef->ID, object, StorageType::Ticket, /*isShowShortCut=*/false);
    else
        WidgetManager::Instance().Hide(TooltipStorageItem::Id);
}

void RandomBoxSlot::OnDrag(Vec2) {
    // A drag needs a free place to end in, so none starts while all the player's places are taken,
    // another box is being dragged or the screen isn't expanded.
    auto screen = object->GetInParents<RandomBoxWidget>();
    if (!ticketRef || !screen || screen->isSlotDragging || !screen->IsExpanded() || screen->FindEmptyOpenSlot() == 0)
        return;
    if (!IsPulledOut(object, Pull::Up)) return;
    WidgetManager::Instance().Hide(TooltipStorageItem::Id);
    Get<DragDropRandomBoxSlot>()->StartDragging();
}

// ---- a place

Ptr<RandomBoxWidget> RandomBoxOpenSlot::Screen() const { return object->GetInParents<RandomBoxWidget>(); }

void RandomBoxOpenSlot::UpdateSlot(Ref<Blueprint::RandomBoxSlot> place, Ref<Orvo::RandomBox> boxInIt) {
    slotRef = place;
    // Only an Opened box takes up a place. A Closed one counts as no box, which agrees with
    // FindEmptyOpenSlot.
    randomBox = boxInIt && boxInIt->State == Orvo::RandomBoxState::Opened ? boxInIt : nullptr;
    // Places are numbered from 1: with a count of 3, places 1 to 3 show their items and place 4
    // shows its price.
    const bool isMine = place->ID <= DataManager::Instance().MyAvatar->RandomBoxSlotCount;
    item->SetActive(isMine);
    expand->SetActive(!isMine);
    isMine ? ShowItemView() : ShowExpandView();
}

void RandomBoxOpenSlot::ShowExpandView() {
    const bool isOpen = DataManager::Instance().MyAvatar->Level >= slotRef->Level;
    price->Set(TItem::Crystals(slotRef->PriceCrystal));
    expandButton->enableButton = isOpen;
    expandText->text = isOpen ? StringUtil::GetUIString("RandomBox_AddPlace") : StringUtil::GetLevel(slotRef->Level);
}

// The server's clock decides, so a wrong clock on the device doesn't change the result. A box is
// ready from the exact moment of ExpireAt.
bool RandomBoxOpenSlot::IsReady() const { return randomBox && randomBox->ExpireAt <= ServerClock->Now(); }

void RandomBoxOpenSlot::ShowItemView() {
    constexpr float toBeExplained = 0.4f; // seconds until a press shows the tooltip; a shorter tap opens the box
    const bool isReady = IsReady();
    hint->SetActive(!randomBox);
    icon->SetActive(bool(randomBox));
    reward->SetActive(isReady);
    skip->SetActive(randomBox && !isReady);
    time->SetActive(randomBox && !isReady);
    state->Set(isReady ? StateMarks::State::Ready : StateMarks::State::Plain);
    item->Get<TItemTooltip>()->delay = isReady ? toBeExplained : 0;
    if (!randomBox) {
        // Clears what an earlier box left in this place, or its tooltip and timeout would remain.
        item->Get<TItemTooltip>()->SetItem(TItemType::None, 0);
        return time->StopTimer();
    }
    ShowBox(Row<Blueprint::Ticket>(randomBox->RandomBoxRef));
    if (isReady) return;
    // On timeout the same function runs again. IsReady is then true, so the reward button replaces
    // the timer and the skip price without a request.
    time->onTimeOut = [SELF] { ShowItemView(); };
    time->StartTimer(randomBox->ExpireAt);
}

void RandomBoxOpenSlot::ShowBox(Ref<Blueprint::Ticket> kind) {
    icon->texture = ResourceHelper::GetTicketIconTextureByTicketRef(kind);
    item->Get<TItemTooltip>()->SetItem(TItemType::Ticket, kind->ID);
}

void RandomBoxOpenSlot::Update() { // updates the price, which drops as the time runs down
    Component::Update();
    // ShowItemView turns `skip` on only for a box that is still opening, so the next line can rely
    // on randomBox.
    if (!skip->object->Active()) return;
    const int crystals = DataHelper::CalcCrystalOnSkipRandomBoxWaiting(randomBox->ExpireAt);
    // Sets the view only when the price differs. The type check covers a view without a price,
    // whose count could equal a calculated 0.
    if (crystals != skip->Price().count || skip->Price().type == TItemType::None) skip->Set(TItem::Crystals(crystals));
}

void RandomBoxOpenSlot::ShowPossible(Ref<Blueprint::Ticket> kind) {
    hint->SetActive(false);
    icon->SetActive(true);
    ShowBox(kind);
}

void RandomBoxOpenSlot::SetNewRandomBox(Ref<Blueprint::Ticket> kind) {
    // TryLock refuses while isSlotDragging is set, so OnDragReleaseSlot must come before this
    // call. The box is then drawn at once, without waiting for the reply.
    if (!Screen()->TryLock()) return;
    ShowPossible(kind);
    Screen()->UpdateViewAfter(NetworkHelper::SendRandomBoxOpen(slotRef->ID, kind->ID));
}

void RandomBoxOpenSlot::OnClickSkip() {
    if (!randomBox) return;
    if (!skip->CanPay()) return Screens::ShowDiamondShopWidget();
    if (Screen()->TryLock())
        Screen()->UpdateViewAfter(NetworkHelper::SendRandomBoxCoolTimeSkip(slotRef->ID, skip->Price().count));
}

void RandomBoxOpenSlot::OnClickExpand() {
    if (!price->CanPay()) return Screens::ShowDiamondShopWidget();
    // Names no place, because only the one after the player's last is shown for sale.
    if (Screen()->TryLock()) Screen()->UpdateViewAfter(NetworkHelper::SendRandomBoxSlotAdd());
}

void RandomBoxOpenSlot::OnClickReward() {
    static constexpr Vec3 dipped{0.8f, 0.8f, 0.8f}, upright{1, 1, 1};
    constexpr float down = 0.25f, up = 0.2f, untilPrizes = 0.55f; // seconds
    // Locks before the animation, so a second tap can't start another collection. The icon needs
    // 0.25 + 0.2 = 0.45 s to dip and return, and Collect follows at 0.55 s. Both branches of
    // Collect must see to it that the lock is released.
    if (!IsReady() || !Screen()->TryLock()) return;
    state->Set(StateMarks::State::Plain);
    Tween::Scale(icon->object, dipped, down, {}, [SELF] { Tween::Scale(icon->object, upright, up); });
    Tween::After(object, untilPrizes, [SELF] { Collect(); });
}

void RandomBoxOpenSlot::OnClickBox() {
    // A press long enough to show the tooltip may end in a click too, which must not open the box.
    if (!item->Get<TItemTooltip>()->HasShownTooltip()) OnClickReward();
}

void RandomBoxOpenSlot::Collect() {
    if (Screen()->IsExpanded())
        Screen()->UpdateViewAfter(NetworkHelper::SendRandomBoxRewardCollect(randomBox));
    else
        Screen()->requests->Unlock(); // the player has closed the screen, and the box stays as it was
}
