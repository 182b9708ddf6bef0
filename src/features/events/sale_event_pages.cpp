/*
 * Fills the event pages for the first payment, the daily reward, the package list and the single
 * package, and answers the taps on their buttons. UpdateView casts the event to its concrete data
 * type and sets the views from it. Pages whose handlers need the event or the offer later keep it
 * in a member, so UpdateView must run before a tap. The two collect handlers take the widget's
 * request lock and hand it to the request to release, while purchases go through OfferPayment or a
 * package's buy request.
 */
#include "features/events/sale_event_pages.h"
#include "core/locale/number_extensions.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/offers/limited_item_slot.h"
#include "features/shops/offers/offer_payment.h"
#include "features/shops/offers/offer_widgets.h"
#include "net/net_message_context.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/list_search.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "requests/shops/sale_item_requests.h"
#include "state/events/item_event_data.h"
#include "ui/framework/gui_util.h"
#include "ui/framework/widget_base.h"
#include "ui/states/screens/currency_shops.h"

COMPONENT(PaymentFirstView, Component, (), (OnClickFirstEventCollect, OnClickGoCrystalShop))
COMPONENT(PeriodItemEventView, Component, (), (OnClickPeriodItemBuy, OnClickPeriodItemCollect))
COMPONENT(SpecialItemEventView, Component)
COMPONENT(LuxuryItemEventView, Component, (), (OnClickGetItem))

// ---- the first payment

void PaymentFirstView::UpdateView(Ref<EventData> event) {
    eventData = event;
    auto first = As<PaymentFirstEventData>(event);
    // Null AvatarData counts as not paid, as does a PaymentRef of 0. The flag then shows exactly
    // one of showMe and collect.
    bool isPaid = first->AvatarData && first->AvatarData->PaymentRef > 0;
    message->text = first->Data->Message;
    gift->SetItems(GoodsOf(*first->Data));
    showMe->SetActive(!isPaid);
    collect->SetActive(isPaid);
}

void PaymentFirstView::OnClickFirstEventCollect() {
    auto requests = WidgetBase::RequestLockOf(object);
    // A second tap while a request holds the lock ends here, so the gift isn't requested twice.
    if (!requests->TryLock()) return;
    Vec2 from = GUIUtil::UIWorldToUIScreenPoint(collect->WorldPosition());
    NetworkHelper::SendFirstEventCollect(from, eventData->EventID)->Unlock(requests);
}

void PaymentFirstView::OnClickGoCrystalShop() { Screens::BrowseMoneyShop(Blueprint::MultiShopType::CrystalShop); }

// ---- a reward every day

void PeriodItemEventView::UpdateView(Ref<EventData> event) {
    eventData = As<PeriodItemEventData>(event);
    auto& data = *eventData->Data;
    bool isForSale = eventData->CanBuyPeriodItem();
    message->text = data.Message;
    // The order of the Add calls matters, because only the front entry is shown. An empty list
    // falls back to a default TItem.
    auto rewards =
        TItems().Add(TItem::Crystals(data.Crystal)).Add(TItem::Hearts(data.Heart)).Add(TItemType::Ticket, data.Ticket);
    daily->SetItem(rewards.empty() ? TItem() : rewards.front());
    price->SetActive(isForSale);
    if (isForSale)
        OfferPayment::ShowPrice(
            price, OfferPayment::Find(Blueprint::SaleItemCategory::PeriodItemEvent, data.PeriodItemEventRef));
    CountDown(saleTimer, isForSale ? data.SaleEndAt : DateTime());
    // Zero days left still shows this part, so that a reward due on the last day can be collected.
    reward->SetActive(!isForSale && eventData->GetPeriodItemRemainDays() >= 0);
    if (reward->ActiveSelf()) ShowReward();
}

void PeriodItemEventView::ShowReward() {
    bool isDue = eventData->CanCollect();
    int32_t daysLeft = eventData->GetPeriodItemRemainDays();
    // With 3 days left and nothing due, the timer runs to the next reward. With 0 days left there
    // is no next one, so it gets a default DateTime.
    bool isAwaited = !isDue && daysLeft > 0;
    collect->SetActive(isDue);
    CountDown(canRewardTimer, isAwaited ? eventData->GetNextItemGetAt() : DateTime(), "Event_Refresh_In");
    CountDown(paidRemainTimer, eventData->GetPeriodItemExpireAt());
    remaining->text = StringUtil::GetUIString("Period_Remain", ToNumberString(daysLeft));
}

void PeriodItemEventView::OnClickPeriodItemBuy() {
    // Looked up afresh at the tap. Without an offer, or with one the platform doesn't sell, the
    // tap does nothing.
    auto offer = OfferPayment::Find(Blueprint::SaleItemCategory::PeriodItemEvent, eventData->Data->PeriodItemEventRef);
    if (offer && OfferPayment::IsSoldByPlatform(*offer)) OfferPayment::Pay(offer, price->object, nullptr);
}

void PeriodItemEventView::OnClickPeriodItemCollect() {
    auto requests = WidgetBase::RequestLockOf(object);
    if (!requests->TryLock()) return;
    Vec2 from = GUIUtil::UIWorldToUIScreenPoint(collect->WorldPosition());
    NetworkHelper::SendPeriodItemEventRewardCollect(eventData->Data->PeriodItemEventRef, from)->Unlock(requests);
}

// ---- packages

void SpecialItemEventView::UpdateView(Ref<EventData> event) {
    auto special = As<SpecialItemEventData>(event);
    message->text = special->Data->Message;
    imageTitle->text = special->Data->ImageTitle;
    CountDown(expireTimer, event->ExpireAt);
    // The buy callback copies SaleItemRef because it runs at a later tap, when package is out of
    // scope.
    slots->Fill(special->Data->SlotList, [&](Ptr<SceneObject> cell, auto& package) {
        cell->Get<LimitedItemSlot>()->UpdateSlot(package, special->GetPaidSlot(package->Slot),
            [id = package->SaleItemRef] { NetworkHelper::SendSpecialItemEventBuy(id); });
    });
    // exchange stores the new ID and returns the old one. Going from event 7 to 8 scrolls back to
    // the start, while refreshing 8 keeps the player's position.
    if (std::exchange(eventID, event->EventID) != event->EventID) slots->ScrollToStart();
}

void LuxuryItemEventView::UpdateView(Ref<EventData> event) {
    auto luxury = As<SpecialItemEventData>(event);
    auto package = OfferPayment::ShowSinglePackage(*luxury, goods, bought, price);
    offer = package.offer;
    message->text = luxury->Data->Message;
    CountDown(expireTimer, package.isAvailable ? event->ExpireAt : DateTime());
}

void LuxuryItemEventView::OnClickGetItem() {
    // The ID is copied now, so the callback doesn't depend on the offer member, which a later
    // UpdateView may replace. A null offer gives 0 instead of being dereferenced.
    OfferPayment::Pay(
        offer, price->object, [id = offer ? offer->ID : 0] { NetworkHelper::SendSpecialItemEventBuy(id); });
}
