// Limited-time offers: for players who hesitate, after a level-up, for a few hours, and from a shared stock.
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "services/rules/events/event_records.h"
#include "services/rules/shops/sales.h"

namespace Rules {
using Blueprint::SaleItemCategory;

// ---- sales for the game's own money

void BuyForGameMoney(int saleItemRef, SaleItemCategory category) {
    // Rows with a Payment are refused, as they aren't sold for the game's own money. The category
    // must match too, so that one shop's request can't buy another shop's item.
    auto item = Row<Blueprint::SaleItem>(saleItemRef);
    if (!item || item->Category != category || item->Payment != 0) throw Refusal{{"BadSaleItemRef"}};
    // Handlers of SaleWanted can throw a Refusal, so it must be announced before anything is paid.
    // SaleMade hands over the goods and therefore comes after the payment.
    Announce(SaleWanted{*item});
    Pay(Coin, item->CostCoin);
    Pay(Heart, item->CostHeart);
    Pay(Crystal, item->CostCrystal);
    if (item->CostTicket) Spend(Stock::Ticket, item->CostTicket->ItemRef, item->CostTicket->Count);
    Announce(SaleMade{*item});
}

RULE(ChanceShopBuy) { BuyForGameMoney(req.SaleItemRef, SaleItemCategory::ChanceShop); }
RULE(LevelChanceShopBuy) { BuyForGameMoney(req.SaleItemRef, SaleItemCategory::LevelChanceShop); }

// ---- what each player is offered

template<class Offer> static bool Runs(Ref<Offer> offer) { return offer && Now() < offer->ExpireAt; }

static Ref<AvatarChanceShop> ChanceOffer(int ref) {
    return Find(Me().AvatarChanceShopList, &AvatarChanceShop::SaleItemRef, ref);
}
static Ref<AvatarFlashItemEvent> FlashOffer(int ref) {
    return Find(Me().AvatarFlashItemEventList, &AvatarFlashItemEvent::SaleItemRef, ref);
}
static Ref<LimitedItemEvent> SharedStock(int ref) {
    return Find(Me().LimitedItemEventList, &LimitedItemEvent::LimitedItemEventRef, ref);
}
// Adds a record on first use, so callers can read or change BuyCount without checking for null.
static Ref<AvatarLimitedItemEvent> PurchasesOf(int ref) {
    auto bought = Find(Me().AvatarLimitedItemEventList, &AvatarLimitedItemEvent::SaleItemRef, ref);
    return bought ? bought : Add(Me().AvatarLimitedItemEventList, Make<AvatarLimitedItemEvent>(ref));
}

RULE(ChanceShopOpen) {
    using enum ChanceShopResult;
    auto row = Need(Row<Blueprint::ChanceShop>(req.SaleItemRef), BadChanceShopRef);
    Need(MyLevel() >= row->LevLimit, BadAvatarLevel);
    Need(Me().ChanceShopBuyCount < Constant(Blueprint::ConstantType::ChanceShopBuyCountMax), OverflowBuyCount);
    for (auto& offer : Me().AvatarChanceShopList) Need(!Runs(offer), AlreadyOpenOtherChanceShop);
    // An offer that has expired or was bought keeps its record, which blocks a second opening
    // until the Arrival rule below removes it.
    Need(!ChanceOffer(row->ChanceShopID), AlreadyExpired);
    Tell(From<ChanceShopChangeAdd>(
        Add(Me().AvatarChanceShopList, Make<AvatarChanceShop>(row->ChanceShopID, Now() + Minutes(row->Duration)))));
}

ON(LevelRewarded) {
    auto row = Row<Blueprint::LevelChanceShop>(event.level);
    if (!row) return;
    // There is room for one such offer, so a new level's offer replaces an earlier one that is
    // still unused.
    auto offer = Me().AvatarLevelChanceShop =
        Make<AvatarLevelChanceShop>(row->LevelChanceShopLv, Now() + Minutes(row->Duration));
    Tell(From<LevelChanceShopChangeAdd>(offer));
}

static void StartFlashOffers() {
    constexpr int cycleInDays = 6;
    for (auto [id, row] : Table<Blueprint::FlashItemEvent>()) {
        auto round = CurrentOrNextRound(*row, cycleInDays);
        auto last = FlashOffer(id);
        // An offer that ended after the round began belongs to this round or reached into it, so
        // no new one starts. This also holds for a bought offer, whose ExpireAt is set to the time
        // of purchase.
        bool hadIt = last && last->ExpireAt > round.startAt;
        // The round can also be one that hasn't started yet, which is why it must be checked as
        // well.
        if (!IsRunning(round) || hadIt || MyLevel() < row->LevLimit) continue;
        if (!last) last = Add(Me().AvatarFlashItemEventList, RecordFromRow<AvatarFlashItemEvent>(*row));
        last->SaleItemRef = id;
        // The time counts from the player's arrival, not from the start of the round, so
        // latecomers get the full duration.
        last->ExpireAt = Now() + Hours(row->Duration);
    }
}

// Other players seem to buy at a steady rate, so that the offer is sold out after five sixths of its time.
static int SoldToOthers(const LimitedItemEvent& sale) {
    // With 1000 items and a quarter of the time gone, 1.2 * 0.25 * 1000 gives 300. Before the
    // start the result is negative, and clamp makes it 0.
    double gone = double((Now() - sale.StartAt).ticks) / double((sale.EndAt - sale.StartAt).ticks);
    return std::clamp(int(1.2 * gone * sale.TotalSaleQty), 0, sale.TotalSaleQty);
}

static void OfferSharedStock() {
    constexpr int cycleInDays = 7;
    for (auto [id, row] : Table<Blueprint::LimitedItemEvent>()) {
        auto round = CurrentOrNextRound(*row, cycleInDays);
        auto last = SharedStock(id);
        // A different end means a new round, in which the player's own purchases count from 0
        // again. This has to be checked before the old record is removed.
        if (!last || last->EndAt != round.endAt) PurchasesOf(id)->BuyCount = 0;
        if (last) Remove(Me().LimitedItemEventList, last);
        // The record is built anew from the row on each arrival. The player's own purchases
        // survive this, because they are kept in a separate list.
        auto sale = Add(Me().LimitedItemEventList, RecordFromRow<LimitedItemEvent>(*row));
        sale->LimitedItemEventRef = id;
        sale->StartAt = round.startAt;
        sale->EndAt = round.endAt;
        // SoldToOthers reads the start, the end and the total quantity, so the record must be
        // filled in first.
        sale->TotalBuyCount = SoldToOthers(*sale) + PurchasesOf(id)->BuyCount;
    }
}

ON(Arrival) {
    DateTime aWeekAgo = Now() - Days(7); // a week after it expired, an offer can be made again
    erase_if(Me().AvatarChanceShopList, [&](auto& offer) { return offer->ExpireAt < aWeekAgo; });
    // The count isn't tied to single offers: it goes back to 0 once no record is left, which takes
    // a week without a new offer.
    if (Me().AvatarChanceShopList.empty()) Me().ChanceShopBuyCount = 0;
    StartFlashOffers();
    OfferSharedStock();
}

// Reports what other players seem to buy while this player is watching.
ON(Meanwhile) {
    for (auto& sale : Me().LimitedItemEventList) {
        int sold = SoldToOthers(*sale) + PurchasesOf(sale->LimitedItemEventRef)->BuyCount;
        // Nothing is sent outside the sale's time or while the number is unchanged, so players get
        // a message just when the display has to change.
        if (Now() < sale->StartAt || sale->EndAt <= Now() || sold == sale->TotalBuyCount) continue;
        sale->TotalBuyCount = sold;
        Tell(Make<LimitedItemEventChangeTotal>(sale->LimitedItemEventRef, sold));
    }
}

// ---- buying

ON(SaleWanted) {
    int ref = event.item.ID;
    auto isOffered = [&] {
        switch (event.item.Category) {
        case SaleItemCategory::ChanceShop: return Runs(ChanceOffer(ref));
        case SaleItemCategory::LevelChanceShop:
            // The running offer can be for another level than the item the player wants, so the
            // item is compared too.
            return Runs(Me().AvatarLevelChanceShop) && Me().AvatarLevelChanceShop->SaleItemRef == ref;
        case SaleItemCategory::FlashItemEvent: return Runs(FlashOffer(ref));
        case SaleItemCategory::LimitedItemEvent: {
            auto sale = SharedStock(ref);
            // Two limits apply: SaleQty to the player's own purchases, and TotalSaleQty to
            // everybody's. With a total of 1000 and 998 sold to others, a player who has bought 2
            // is refused even if SaleQty is 5.
            return sale && sale->StartAt <= Now() && Now() < sale->EndAt && MyLevel() >= sale->LevLimit &&
                   PurchasesOf(ref)->BuyCount < sale->SaleQty &&
                   SoldToOthers(*sale) + PurchasesOf(ref)->BuyCount < sale->TotalSaleQty;
        }
        default: return true; // sold by other rules
        }
    };
    if (!isOffered()) throw Refusal{{"AlreadyExpired", "BadEventPeriod"}};
}

// Hands over the rewards first, then closes the offer or counts the purchase, and tells the
// player. Since the payment is already made, nothing is refused here, and an offer that is no
// longer in the player's list is simply not updated.
ON(SaleMade) {
    int ref = event.item.ID;
    switch (event.item.Category) {
    case SaleItemCategory::ChanceShop:
        GainRewards(*Row<Blueprint::ChanceShop>(ref));
        // The record stays in the list with a past end, so that ChanceShopOpen still finds it and
        // doesn't open the offer again.
        if (auto offer = ChanceOffer(ref)) offer->ExpireAt = JustNow();
        Tell(Make<ChanceShopChangeCollect>(ref, JustNow(), ++Me().ChanceShopBuyCount));
        break;
    case SaleItemCategory::LevelChanceShop:
        GainRewards(*Row<Blueprint::LevelChanceShop>(ref));
        // An offer for another level stays open.
        if (auto offer = Me().AvatarLevelChanceShop; offer && offer->SaleItemRef == ref)
            Me().AvatarLevelChanceShop = nullptr;
        Tell(Make<LevelChanceShopChangeCollect>(ref, JustNow()));
        break;
    case SaleItemCategory::FlashItemEvent:
        GainRewards(*Row<Blueprint::FlashItemEvent>(ref));
        if (auto offer = FlashOffer(ref)) offer->ExpireAt = JustNow();
        Tell(Make<FlashItemEventChangeCollect>(ref, JustNow()));
        break;
    case SaleItemCategory::LimitedItemEvent:
        GainRewards(*Row<Blueprint::LimitedItemEvent>(ref));
        // The purchase is counted here, so the total sent below already includes it.
        Tell(Make<LimitedItemEventChangeCollect>(ref, ++PurchasesOf(ref)->BuyCount));
        if (auto sale = SharedStock(ref))
            Tell(Make<LimitedItemEventChangeTotal>(ref, SoldToOthers(*sale) + PurchasesOf(ref)->BuyCount));
        break;
    default: break;
    }
}
}
