/*
 * Logs shop and payment events whose values need work first. The shop functions turn a building
 * number into the shop's table ID through DataManager, then pass the money change on. The payment
 * function gathers the purchase details and searches the first-payment changes before it records
 * them.
 */
#include "platform/eventlog/shop_events.h"
#include "protocol/change_list.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "state/data_manager.h"
#include "state/town/shop_data.h"
#include <algorithm>

namespace Analytics {
// The key joins the type Shop with the number, so a building of another type with the same number
// is not found.
static int32_t ShopRefOf(int32_t buildingNo) { // 0: there is no such shop
    auto shop = As<ShopData>(At(DataManager::Instance().Buildings, InstanceID{IdentifierType::Shop, buildingNo}));
    return shop ? shop->ShopRef->ID : 0;
}

// The lookup happens at logging time, so the shop must still be in Buildings, or 0 is tagged.
void OnShopItemRewardCollect(int32_t buildingNo, MoneyChanges money) {
    ActionLog(Source::ShopItemRewardCollect).Tag(Key::ShopRef, ShopRefOf(buildingNo)).OnMoneyChanged(money);
}

void OnShopItemUpdateNow(int32_t buildingNo, MoneyChanges money) {
    ActionLog(Source::ShopItemUpdateNow).Tag(Key::ShopRef, ShopRefOf(buildingNo)).OnMoneyChanged(money);
}

void OnSaleItemPaymentCollect(int32_t saleItemRef, std::string productID, Orvo::SaleItemPaymentResult result,
    Ref<Orvo::PaymentInfo> payment, List<Ref<Orvo::PaymentFirstEventChangeBase>> paymentFirstChanges,
    Ref<EventLogArgs> args) {
    // The fields of payment are read at once, so callers must pass one.
    EventPairs purchase = {{Key::Result, result}, {Key::SaleItemRef, saleItemRef}, {Key::ProductID, productID},
        {Key::MarketCode, payment->MarketCode}, {Key::OrderID, payment->OrderId},
        {Key::ReceiptData, payment->ReceiptData}, {Key::Signature, payment->Signature}};
    auto states = ChangesOfKind(paymentFirstChanges, &Orvo::PaymentFirstEventChangeBase::PaymentFirstEventChangeState);
    // One state with a PaymentRef above 0 is enough: 0 and 12 add FirstPaid. With no states, or
    // with 0 in all of them, the key is absent rather than "False".
    if (std::ranges::any_of(states, [](auto& state) { return state->PaymentRef > 0; }))
        purchase.push_back({Key::FirstPaid, "True"});
    ActionLog(Source::SaleItemPaymentCollect).Record(purchase).OnEventLogArgs(args);
}
}
