/*
 * Lays out the places and the boxes from MyAvatar, and passes a dragged box on to the first empty
 * place. The drag functions reach a place only through SlotForNextBox, which gives none while a
 * request is pending. Two locks keep requests apart: `requests` is the one this screen takes
 * first, while LockStorage->MysteryBoxes outlasts the screen. After a request, ResetLayout
 * rebuilds everything from the avatar's state.
 */
#include "features/random_box/random_box_widget.h"
#include "core/game/server_clock.h"
#include "engine/object/component_type.h"
#include "features/random_box/random_box_reward_widget.h"
#include "net/net_message_context.h"
#include "protocol/gacha.h"
#include "protocol/lookup.h"
#include "protocol/money.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "state/lock_storage.h"
#include "state/session/player_local_data.h"
#include "ui/framework/hud_changes.h"
#include "ui/framework/widget_manager.h"

COMPONENT(RandomBoxWidget, PopupBaseType1, (),
    (OnDragStartSlot, OnDragReleaseSlot, ShowPossibleSlot, HidePossibleSlot, SetNewRandomBox))

void RandomBoxWidget::ResetLayout() {
    auto& data = DataManager::Instance();
    auto& me = *data.MyAvatar;
    data.Local->Set(PlayerLocalData::Key::Timestamp_RandomMenuOpen, ServerClock->Now());
    std::vector<Ref<Blueprint::RandomBoxSlot>> shown; // the player's places, and the next one, which can be bought
    // With 3 places owned, IDs 1 to 4 are shown. Once the last row is owned, there is no next one
    // and nothing is for sale.
    for (auto [id, place] : Table<Blueprint::RandomBoxSlot>())
        if (id <= me.RandomBoxSlotCount + 1) shown.push_back(place);
    // FirstEmptySlot takes cell number - 1 for a place, so `shown` must run in order of ID, from 1
    // and without gaps.
    places->Fill(shown, [&](Ptr<SceneObject> cell, auto& place) {
        cell->Get<RandomBoxOpenSlot>()->UpdateSlot(
            place, FindBy(me.RandomBoxList, &Orvo::RandomBox::SlotNo, int16_t(place->ID)));
    });
    std::vector<Ref<StorageTicketItemData>> held;
    me.Ticket->FindItemByRefType(Blueprint::TicketType::RandomBox, &held);
    boxes->Fill(held, [](Ptr<SceneObject> cell, auto& box) { cell->Get<RandomBoxSlot>()->UpdateSlot(box->TicketRef); });
}

int RandomBoxWidget::FindEmptyOpenSlot() const {
    auto& me = *DataManager::Instance().MyAvatar;
    for (int number = 1; number <= me.RandomBoxSlotCount; ++number) {
        auto box = FindBy(me.RandomBoxList, &Orvo::RandomBox::SlotNo, int16_t(number));
        // A Closed box leaves its place free, so it counts like a missing one. With Opened boxes
        // in places 1 and 2 and a count of 3, the result is 3.
        if (!box || box->State == Orvo::RandomBoxState::Closed) return number;
    }
    return 0;
}

Ptr<RandomBoxOpenSlot> RandomBoxWidget::FirstEmptySlot() const {
    const int number = FindEmptyOpenSlot();
    return number == 0 ? nullptr : places->Cell(size_t(number - 1))->Get<RandomBoxOpenSlot>();
}

bool RandomBoxWidget::IsRequestPending() const { return requests->IsLocked() || LockStorage->MysteryBoxes->IsLocked(); }

bool RandomBoxWidget::TryLock() {
    // requests->TryLock comes last because it changes the lock: if an earlier condition fails, no
    // lock is left behind.
    return IsExpanded() && !isSlotDragging && !IsRequestPending() && requests->TryLock();
}

void RandomBoxWidget::UpdateViewAfter(Ref<NetMessageContext> request) {
    // Stays locked if the player closes the screen and opens it again. TryLock doesn't lock it yet, because a screen that
    // closes before it has sent its request might never unlock it.
    auto boxes = LockStorage->MysteryBoxes;
    boxes->TryLock();
    // Looks the screen up again after the request, because it may have been closed, or closed and
    // reopened, since then.
    request->Unlock(requests)->Unlock(boxes)->Then(
        [] { WidgetManager::Instance().TryWith<RandomBoxWidget>([](auto screen) { screen->ResetLayout(); }); });
}

// Returns null while a request is pending, because a place that is still empty may already show its next box.
Ptr<RandomBoxOpenSlot> RandomBoxWidget::SlotForNextBox() const {
    return IsRequestPending() ? nullptr : FirstEmptySlot();
}

static bool HasBox(int64_t ticketRef) { return TItem{TItemType::Ticket, int32_t(ticketRef), 1}.PlayerHasEnough(); }

void RandomBoxWidget::ShowPossibleSlot(int64_t ticketRef) {
    if (auto place = SlotForNextBox(); place && HasBox(ticketRef))
        place->ShowPossible(Row<Blueprint::Ticket>(int32_t(ticketRef)));
}

void RandomBoxWidget::HidePossibleSlot() {
    // Does nothing once SetNewRandomBox has locked the screen, so the dropped box stays visible
    // until the new layout.
    if (auto place = SlotForNextBox()) place->HidePossible();
}

void RandomBoxWidget::SetNewRandomBox(int64_t ticketRef) {
    if (auto place = SlotForNextBox(); place && HasBox(ticketRef))
        place->SetNewRandomBox(Row<Blueprint::Ticket>(int32_t(ticketRef)));
}

void RandomBoxWidget::OnBeginShrink() {
    PopupBaseType1::OnBeginShrink();
    WidgetManager::Instance().Hide(RandomBoxRewardWidget::Id); // the player still gets the box's contents
    HUDChanges->badges = true;
}
