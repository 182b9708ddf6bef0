// The currency shop, and buying missing things with crystals.
#include "protocol/achievement.h"
#include "protocol/farm.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "services/rules/shops/sales.h"

namespace Rules {
// Sells coins, tickets and hearts for crystals, credits crystals once a sale is made, and
// refreshes the player's list of sale items on arrival. The buying rules check the request and its
// table row before they take the payment, and hand over the goods last. The size of a coin pack
// depends on the player's level, so it is read from the level's row, from the field whose name
// ends in the pack's number.
static int CoinsInPack(int packNo) {
    auto& packs = *Row<Blueprint::CoinPack>(MyLevel());
    return int(std::get<int64_t>(GetField(packs, "CoinPack" + std::to_string(packNo))));
}

// Returns the price of a pack if the shop sells one with exactly this many coins, because large packs are cheaper.
static int BestPriceOfCoins(int coins) {
    // If a pack holds 5000 coins at this level, a request for 5000 gets the pack's price, but 4999
    // or 5001 goes to PriceOfCoins.
    for (auto [id, pack] : Table<Blueprint::Coin>())
        if (CoinsInPack(pack->CoinPack) == coins) return Row<Blueprint::SaleItem>(id)->CostCrystal;
    return PriceOfCoins(coins);
}

RULE(CoinBuyNow) {
    Need(req.Coin > 0, MoneyResult::BadCoin);
    PayCrystals(BestPriceOfCoins(req.Coin), req.CostCrystal);
    Earn(Coin, req.Coin);
}

RULE(TicketItemBuyNow) {
    auto ticket = Need(Row<Blueprint::Ticket>(req.TicketRef), TicketResult::BadTicketRef);
    // Without this check, a ticket with a price of 0 would be free.
    Need(ticket->Crystal > 0, TicketResult::BadTicketCrystal);
    Need(req.Count > 0, TicketResult::BadTicketCount);
    Pay(Crystal, ticket->Crystal * req.Count);
    Gain(Stock::Ticket, ticket->ID, req.Count);
}

RULE(HeartBuy) {
    auto offer = Need(Row<Blueprint::HeartShop>(req.HeartShopRef), MoneyResult::BadHeartShopRef);
    Pay(Crystal, offer->CostCrystal);
    Earn(Heart, offer->Heart);
}

RULE(RoseTicketBuy) {
    auto offer = Need(Row<Blueprint::RoseShop>(req.RoseTicketShopRef), PosyResult::BadRoseTicketShopRef);
    Need(offer->Exchange == Blueprint::RoseShopExchangeType::CrystalToTicket, PosyResult::BadRoseTicketShopRef);
    Pay(Crystal, offer->Crystal);
    Gain(Stock::Ticket, offer->TicketID, offer->TicketAmount);
}

RULE(TicketShopItemBuy) {
    auto offer = Need(Row<Blueprint::TicketShopItem>(req.ItemRef), TicketShopItemResult::BadShopItemRef);
    Pay(Crystal, offer->CostCrystal);
    if (offer->CostTicket) Spend(Stock::Ticket, offer->CostTicket, offer->CostTicketQty);
    Gain(offer->Ticket, Stock::Ticket);
}

static int FameBonus(int payment) {
    int crystals = 0;
    // A matching row sets the bonus and doesn't add to it. Without a match it stays 0.
    for (auto [no, bonus] : Table<Blueprint::FamePaymentBonus>())
        if (bonus->Fame == Me().AvatarFame->FameRef && bonus->Payment == payment) crystals = bonus->GoogleCrystal;
    return crystals;
}

ON(SaleMade) {
    if (event.item.Category != Blueprint::SaleItemCategory::Crystal) return;
    Earn(Crystal, Row<Blueprint::Crystal>(event.item.ID)->CrystalQty + FameBonus(event.item.Payment));
    Me().FirstPurchase = true;
}

ON(GrownPlayer) {
    // At level 10 this gives 100000 coins, 2000 crystals and 1000 hearts.
    Earn(Coin, 1000 * MyLevel() * MyLevel());
    Earn(Crystal, 200 * MyLevel());
    Earn(Heart, 100 * MyLevel());
}

ON(Arrival) {
    // Without clearing, every arrival would list the items once more.
    Me().SaleItemList.clear();
    for (auto [id, row] : Table<Blueprint::SaleItem>()) Add(Me().SaleItemList, From<SaleItem>(row));
}
}
