/*
 * Connects an event's package with its SaleItem, shows both, and hands the purchase to
 * OfferPayment. UpdateSlot must run before a tap can buy anything, because the tap uses the offer
 * and the action stored there.
 */
#include "features/shops/offers/limited_item_slot.h"
#include "core/locale/string_util.h"
#include "engine/object/component_type.h"
#include "features/shops/offers/offer_payment.h"
#include "features/shops/offers/offer_widgets.h"
#include "protocol/event.h"
#include "protocol/mail.h"
#include "protocol/money.h"

COMPONENT(LimitedItemSlot, Component, (), (OnClickGetItem))

void LimitedItemSlot::UpdateSlot(
    Ref<Orvo::SpecialItemEventSlot> package, Ref<Orvo::AvatarSpecialItemEventSlot> paid, Action<> onBuy) {
    buy = std::move(onBuy);
    int count = paid ? paid->BuyCount : 0;
    // This is null if the server doesn't list the offer. The price is then blank and the button
    // disabled.
    offer = OfferPayment::Find(Blueprint::SaleItemCategory::SpecialItemEventSlot, package->SaleItemRef);
    goods->SetItems(GoodsOf(*package)
            .Add(TItemType::Specialty, package->Specialty)
            .Add(TItemType::HeadImageFrame, package->HeadImageFrame));
    bought->text =
        StringUtil::GetUIString("Event_BuyCount", std::to_string(count), std::to_string(package->PurchaseCount));
    // Once the count reaches PurchaseCount, the button says that the package is paid for.
    OfferPayment::ShowPriceOfPackage(price, offer, /*isAvailable=*/count < package->PurchaseCount);
}

void LimitedItemSlot::OnClickGetItem() { OfferPayment::Pay(offer, price->object, buy); }
