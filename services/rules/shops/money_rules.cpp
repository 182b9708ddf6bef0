// Buying with crystals what is lacking, and buying crystals and coins with real money.
#include "protocol/money.h"
#include "services/rules/player.h"

namespace Rules {
RULE(CoinBuyNow) {
    Need(req.Coin > 0, MoneyResult::BadCoin);
    PayCrystals(PriceOfCoins(req.Coin), req.CostCrystal);
    Earn(Coin, req.Coin);
}

RULE(TicketItemBuyNow) {
    auto ticket = Need(Row<Blueprint::Ticket>(req.TicketRef), TicketResult::BadTicketRef);
    Need(ticket->Crystal > 0, TicketResult::BadTicketCrystal);
    Need(req.Count > 0, TicketResult::BadTicketCount);
    Pay(Crystal, ticket->Crystal * req.Count);
    Gain(Stock::Ticket, ticket->ID, req.Count);
}

// A client sends a payment until it has had an answer, so an order may come twice.
static void BookOnce(Ref<PaymentInfo> payment) {
    auto booked = AllKept<PaymentInfo>();
    for (int64_t no : booked)
        Need(Kept<PaymentInfo>(no)->OrderId != payment->OrderId, SaleItemPaymentResult::DuplicatedOrderId);
    Keep<PaymentInfo>(int64_t(booked.size()) + 1).OrderId = payment->OrderId;
}

static int CoinsInPack(int packNo) {
    auto& packs = *Row<Blueprint::CoinPack>(MyLevel());
    return int(std::get<int64_t>(GetField(packs, "CoinPack" + std::to_string(packNo))));
}

// There is no store on this machine that could vouch for a receipt.
// TODO the offers of events and chance shops, which come with their subjects
RULE(SaleItemPaymentCollect) {
    using enum SaleItemPaymentResult;
    auto item = Need(Row<Blueprint::SaleItem>(req.SaleItemRef), BadSaleItemRef);
    auto payment = Need(req.PaymentInfo, BadPaymentInfo);
    Need(payment->PaymentRef == item->Payment, BadPaymentRef);
    Need(!payment->OrderId.empty(), BadOrderId);
    BookOnce(payment);
    if (item->Category == Blueprint::SaleItemCategory::Crystal) {
        Earn(Crystal, Need(Row<Blueprint::Crystal>(item->ID), BadCrystalRef)->CrystalQty);
    } else {
        Need(item->Category == Blueprint::SaleItemCategory::Coin, BadSaleItemCategory);
        Earn(Coin, CoinsInPack(Need(Row<Blueprint::Coin>(item->ID), BadCoinRef)->CoinPack));
    }
    Me().FirstPurchase = true;
}

ON(Grown) {
    Earn(Coin, 1000 * MyLevel() * MyLevel());
    Earn(Crystal, 200 * MyLevel());
    Earn(Heart, 100 * MyLevel());
}

ON(Arrival) {
    Me().SaleItemList.clear();
    for (auto [id, row] : Table<Blueprint::SaleItem>()) Add(Me().SaleItemList, From<SaleItem>(row));
}
}
