/*
 * Exchanges goods for skill tickets. A click on a SkillExchangeSlot reports its ref to the
 * SkillExchangeView above it, which finds the matching offer and sets the spinner's limit. From
 * then on, every change of the count goes through OnUpdateItemQty, which recalculates the gain,
 * the button and the remaining goods in the grid. A request lock, obtained through WidgetBase,
 * freezes selection and count while an exchange is on its way.
 */
#include "features/skills/skill_exchange_view.h"
#include "core/locale/number_extensions.h"
#include "core/resources/resource_helper.h"
#include "engine/object/component_type.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "requests/shops/skill_purchases.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "state/data_manager.h"
#include "ui/framework/widget_base.h"

COMPONENT(SkillExchangeView, Component, (), (OnUpdateItemQty, OnClickTicketExchange))
COMPONENT(SkillExchangeSlot, Component, (), (OnClickItem))

static int32_t OwnedCountFor(const Blueprint::SkillTicketExchange& offer) {
    return DataManager::Instance().MyAvatar->Stuff->FindItemByRefID(offer.StuffID);
}

bool SkillExchangeView::IsWaiting() const { return WidgetBase::RequestLockOf(object)->IsLocked(); }

void SkillExchangeView::ResetView() {
    auto tickets = DataManager::Instance().MyAvatar->Ticket;
    ticketsOwned->text = ToNumberString(tickets->FindItemByRefType(Blueprint::TicketType::Skill));
    ResetCount();
}

void SkillExchangeView::SetSelectedItem(int32_t itemRef) {
    // The selection must not change during a request, since the result is shown for the goods that
    // were sent.
    if (IsWaiting()) return;
    // If no offer matches, this becomes null: the limit and the gain are then 0, and the exchange
    // button is off.
    selectedItemRef = FindRow<Blueprint::SkillTicketExchange>([=](auto& offer) { return offer.StuffID == itemRef; });
    selectedIcon->texture = ResourceHelper::GetStuffIconTextureById(itemRef);
    ResetCount();
}

void SkillExchangeView::ResetCount() {
    // The limit is replaced first, so that the count of 1 is set under the limit of the goods now
    // selected.
    itemQtySpinner->maxValue = selectedItemRef ? OwnedCountFor(*selectedItemRef) : 0;
    itemQtySpinner->SetValue(1);
    OnUpdateItemQty();
}

void SkillExchangeView::OnUpdateItemQty() {
    // Three goods that give 2 tickets each show a gain of 6.
    int32_t tickets = selectedItemRef ? itemQtySpinner->value() * selectedItemRef->Ticket->Count : 0;
    gain->text = ToNumberString(tickets);
    btnExchange->enableButton = tickets > 0 && !IsWaiting();
    itemQtySpinner->SetEnabled(!IsWaiting());
    UpdateLeftItemQty();
}

void SkillExchangeView::UpdateLeftItemQty() {
    std::vector<Ref<Blueprint::SkillTicketExchange>> offers;
    for (auto [id, offer] : Table<Blueprint::SkillTicketExchange>()) offers.push_back(offer);
    // The chosen count is taken off the selected goods only, as a preview: with 10 owned and 3
    // chosen, their cell shows 7. Nothing is really spent yet.
    itemGrid->Fill(offers, [&](Ptr<SceneObject> cell, auto& offer) {
        bool selected = offer == selectedItemRef;
        cell->Get<SkillExchangeSlot>()->Show(
            *offer, OwnedCountFor(*offer) - (selected ? itemQtySpinner->value() : 0), selected);
    });
}

void SkillExchangeView::OnClickTicketExchange() {
    auto requests = WidgetBase::RequestLockOf(object);
    // The selection is checked before the lock is taken; the other way round, returning here would
    // leave the lock held with no request to release it.
    if (!selectedItemRef || !requests->TryLock()) return;
    // Called again now that the lock is held, which turns off the button and the spinner.
    OnUpdateItemQty();
    // The lock has to be released before ResetView runs, because the controls are enabled again
    // only when nothing is waiting.
    NetworkHelper::SendSkillTicketBuy(selectedItemRef->StuffID, int16_t(itemQtySpinner->value()))
        ->Unlock(requests)
        ->Then(object, [SELF] { ResetView(); });
}

void SkillExchangeSlot::Show(const Blueprint::SkillTicketExchange& offer, int32_t countLeft, bool selected) {
    stuffID = offer.StuffID;
    icon->texture = ResourceHelper::GetStuffIconTextureById(stuffID);
    count->text = ToNumberString(countLeft);
    // The color changes when the chosen count uses up everything, such as 3 of 3.
    count->color = countLeft > 0 ? Color() : Color::Of(0xFF7060);
    selectFrame->SetActive(selected);
}

void SkillExchangeSlot::OnClickItem() { object->GetInParents<SkillExchangeView>()->SetSelectedItem(stuffID); }
