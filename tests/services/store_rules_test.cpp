// What the shop sells, and orders for real money.
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/factory.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "services/rule_test.h"
#include "services/rules/shops/sales.h"
#include "time_zone.h"

namespace store_rules_test {
using namespace Rules;

// The defaults of Begin and Collect, and the amount the balance must rise by when this pack is
// delivered.
constexpr int crystalPack = 101, payment = 1, crystalsInPack = 60;

class StoreRules : public RuleTest {
protected:
    // Returns the transaction id of the new order, or the name of the error if it was refused, so
    // a test can compare either with one string.
    std::string Begin(int saleItem = crystalPack, int paymentRef = payment) {
        auto ack = Ask<BeginPaymentAck>(Make<BeginPaymentReq>(paymentRef, saleItem));
        return ack->Error == PaymentErrors::Success ? ack->TransactionId : Name(ack->Error);
    }
    // The payment is 1 whatever the sale item, so an order made with another payment reference
    // needs its request built by hand.
    std::string Collect(std::string order, int saleItem = crystalPack) {
        return ResultOf(
            Make<SaleItemPaymentCollectReq>(saleItem, Make<PaymentInfo>(payment, std::string("store"), order)));
    }
    // Plays the store's part, which needs no request from the player. Delivery is a separate step,
    // made by Collect.
    void Pay(std::string order) {
        AtHome([&] { MarkPaid(order); });
    }
    // PaymentPending means an order waits for its payment, Success that a paid one waits to be
    // collected, and PaymentFailed that none is left to collect.
    PaymentErrors Pending() { return Ask<GetPendingPaymentAck>(Make<GetPendingPaymentReq>())->Error; }
    // Writes to Me(), so the tests call it inside AtHome.
    static void SetLevel(int level) { Me().AvatarLevel->Level = int16_t(level); }
    int Crystals() {
        int crystals = 0;
        AtHome([&] { crystals = Me().AvatarMoney->Crystal; });
        return crystals;
    }
};

TEST_F(StoreRules, PaidItemsAreDeliveredOnce) {
    int before = Crystals();
    std::string order = Begin();
    EXPECT_EQ(Pending(), PaymentErrors::PaymentPending);
    EXPECT_EQ(Collect(order), "VerificationError") << "it isn't paid";
    Pay(order);
    EXPECT_EQ(Pending(), PaymentErrors::Success);
    // A paid order blocks the next one until it is collected, just as an unpaid one does.
    EXPECT_EQ(Begin(), "PaymentPending") << "only one order at a time";
    // The refusal must not use up the order, as the next line collects it with the right item.
    EXPECT_EQ(Collect(order, /*saleItem=*/103), "BadSaleItemRef") << "a cheaper item was paid";
    EXPECT_EQ(Collect(order), "Success");
    EXPECT_EQ(Collect(order), "DuplicatedOrderId");
    Pay(order); // the store reports it twice
    EXPECT_EQ(Collect(order), "DuplicatedOrderId");
    EXPECT_EQ(Pending(), PaymentErrors::PaymentFailed);
    // Five calls of Collect and two reports of the payment add 60 crystals once.
    EXPECT_EQ(Crystals(), before + crystalsInPack);
}

TEST_F(StoreRules, ACancelledOrderIsStillDeliveredIfItWasPaid) {
    std::string first = Begin();
    // Finishing the unpaid order makes room for another. Without this, the second Begin would
    // return "PaymentPending" instead of an id.
    Ask(Make<FinishPaymentReq>(first));
    std::string second = Begin();
    EXPECT_NE(second, first);
    Pay(first);
    // The first order is finished again after its payment came in and while the second is open.
    // Neither may make the server forget that it was paid.
    Ask(Make<FinishPaymentReq>(first));
    EXPECT_EQ(Collect(first), "Success");
}

TEST_F(StoreRules, OnlyItemsOnSaleCanBeOrdered) {
    for (auto [saleItem, paymentRef] : {std::pair(102, 1), {201, 0}, {99999, 1}})
        EXPECT_EQ(Begin(saleItem, paymentRef), "PaymentFailed") << saleItem;
}

TEST_F(StoreRules, APackOfCoinsIsCheaperThanTheSameNumberOfCoins) {
    // There are crystals enough for each request below, so a refusal means that the price is
    // wrong.
    AtHome([] { Earn(Crystal, 1000); });
    // The client sends the price it has shown, and the server accepts just its own: 1200 coins
    // cost exactly 60 crystals, so 59 is refused, and 60 is no longer right for 1201.
    EXPECT_EQ(ResultOf(Make<CoinBuyNowReq>(1200, 59)), "BadCostCrystal");
    EXPECT_EQ(ResultOf(Make<CoinBuyNowReq>(1200, 60)), "Success");
    EXPECT_EQ(ResultOf(Make<CoinBuyNowReq>(1201, 60)), "BadCostCrystal");
}

TEST_F(StoreRules, AnOfferIsSoldOnceAndNotAfterItsEnd) {
    constexpr int barnOffer = 500, siloOffer = 501, plank = 21101;
    auto buy = [&](int offer) { return ResultOf(Make<ChanceShopBuyReq>(offer)); };
    AtHome([] { SetLevel(8); });
    EXPECT_EQ(buy(barnOffer), "AlreadyExpired") << "not offered";
    EXPECT_EQ(ResultOf(Make<ChanceShopOpenReq>(barnOffer)), "Success");
    EXPECT_EQ(ResultOf(Make<ChanceShopOpenReq>(siloOffer)), "AlreadyOpenOtherChanceShop");
    // The offer stays open when the player can't pay, so it can be bought below once the crystals
    // are there.
    EXPECT_EQ(buy(barnOffer), "BadCostMoney");
    AtHome([] { Earn(Crystal, 100); });
    EXPECT_EQ(buy(barnOffer), "Success");
    // A sold offer gives the same answer as one that was never opened.
    EXPECT_EQ(buy(barnOffer), "AlreadyExpired");
    AtHome([] { EXPECT_EQ(OwnedCount(Stock::Stuff, plank), 4); });
    Ask(Make<ChanceShopOpenReq>(siloOffer));
    service->Skip(Days(2));
    EXPECT_EQ(buy(siloOffer), "AlreadyExpired");
}

TEST_F(StoreRules, ALevelsOfferAppearsOnceWithTheLevelsReward) {
    AtHome([] {
        SetLevel(9);
        // With level 9 reached and rewards taken up to 6, those of 7, 8 and 9 can be collected in
        // turn. Just the one of level 8 brings an offer.
        Me().AvatarLevel->RewardLevel = 6;
    });
    // The list is returned by value because the acknowledgement that holds it is a temporary.
    auto offers = [&](int level) {
        return Ask<LevelRewardCollectAck>(Make<LevelRewardCollectReq>(level))->LevelChanceShopChangeList;
    };
    EXPECT_TRUE(offers(7).empty());
    EXPECT_EQ(offers(8).size(), 1u);
    EXPECT_TRUE(offers(9).empty());
}

TEST_F(StoreRules, PaidItemsAreDeliveredEvenIfTheOfferHasEnded) {
    constexpr int flash = 300, paymentOfFlash = 8, crystals = 150;
    AtHome([] {
        SetLevel(8);
        // The offer lasts one hour. The order is begun within it, and the two hours skipped below
        // put the payment and the delivery after its end.
        Add(Me().AvatarFlashItemEventList, Make<AvatarFlashItemEvent>(flash, Now() + Hours(1)));
    });
    int before = Crystals();
    std::string order = Begin(flash, paymentOfFlash);
    service->Skip(Hours(2));
    EXPECT_EQ(Begin(flash, paymentOfFlash), "PaymentFailed");
    Pay(order);
    // Collect would send payment 1, but this order was made with payment 8.
    EXPECT_EQ(ResultOf(Make<SaleItemPaymentCollectReq>(
                  flash, Make<PaymentInfo>(paymentOfFlash, std::string("store"), order))),
        "Success");
    EXPECT_EQ(Crystals(), before + crystals);
    // Delivery also records which payment was the first. That entitles the player to one more
    // reward, which is collected separately and once.
    AtHome([&] { EXPECT_EQ(Me().AvatarPaymentFirstEvent->PaymentRef, paymentOfFlash); });
    Enter();
    EXPECT_EQ(ResultOf(Make<PaymentFirstEventRewardCollectReq>()), "Success");
    EXPECT_EQ(ResultOf(Make<PaymentFirstEventRewardCollectReq>()), "AlreadyRewarded");
}

TEST_F(StoreRules, APackageHasLimitedSalesThatAreResetInTheNextTurn) {
    constexpr int package = 321, gachaTicket = 3000;
    // Read from the table, so the test still holds if the limit in the game's data changes.
    const int times = Row<Blueprint::SpecialItemEventSlot>(package)->PurchaseCount;
    Enter();
    auto buy = [&] { return ResultOf(Make<SpecialItemEventBuyReq>(package)); };
    EXPECT_EQ(buy(), "BadCostMoney");
    // Must cover all purchases up to the limit and the one after the reset.
    AtHome([] { Earn(Heart, 500); });
    for (int i = 0; i < times; ++i) EXPECT_EQ(buy(), "Success");
    // Selling out is reported like an event that isn't running, though hearts are left for the
    // purchase at the end.
    EXPECT_EQ(buy(), "BadEventPeriod");
    AtHome([=] { EXPECT_EQ(OwnedCount(Stock::Ticket, gachaTicket), 2 * times); });
    service->Skip(Days(7));
    Enter();
    EXPECT_EQ(buy(), "Success");
}

TEST_F(StoreRules, ADailyCardPaysOnceADayAtAnyHour) {
    // Held until the test ends, so that midnight doesn't depend on the time zone of the machine.
    const TimeZone greenwich(0);
    constexpr int card = 340, paymentOfCard = 8;
    auto event = Row<Blueprint::PeriodItemEvent>(card);
    event->StartAt = service->Now() - Hours(1);
    // The test ends about eight and a half days after this, so the card is still on sale when it
    // is ordered again.
    event->SaleEndAt = service->Now() + Days(14);
    event->EndAt = service->Now() + Days(27);
    service->Skip(Hours(9)); // to nine in the evening
    Enter();
    // Announces the sale directly, as the test is about the days that follow and not about the
    // order.
    AtHome([&] { Announce(SaleMade{*Row<Blueprint::SaleItem>(card)}); });
    auto collect = [&] { return ResultOf(Make<PeriodItemEventRewardCollectReq>(card)); };
    EXPECT_EQ(Begin(card, paymentOfCard), "PaymentFailed") << "it still pays";
    service->Skip(Hours(23)); // the first day isn't lost if the player collects nothing before midnight
    for (int day = 1; day <= 7; ++day) {
        EXPECT_EQ(collect(), "Success") << day;
        EXPECT_EQ(collect(), "BadReward") << day;
        // Alternates between 20:00 and 22:00: day 1 is collected at 20:00, 26 hours later it is
        // 22:00 on day 2, and 22 hours after that 20:00 on day 3. Some gaps are thus shorter than
        // a day, yet each crosses one midnight, which is what counts.
        service->Skip(Hours(day % 2 ? 26 : 22));
    }
    EXPECT_EQ(collect(), "BadPeriod");
    // A successful Begin returns an id that can't be known beforehand, so the test can just rule
    // out the error.
    EXPECT_NE(Begin(card, paymentOfCard), "PaymentFailed");
    AtHome([&] { Announce(SaleMade{*Row<Blueprint::SaleItem>(card)}); });
    EXPECT_EQ(collect(), "Success");
}

TEST_F(StoreRules, ADrawTakesItsTicketsAndGivesAllItsItems) {
    constexpr int event = 1, secondPick = 202, themeTicket = 3004, lighthouse = 51001, lighthouseParts = 51101;
    AtHome([] { SetLevel(13); });
    Enter();
    auto draw = Make<ThemeShopEventBuyReq>(event, secondPick);
    EXPECT_EQ(ResultOf(draw), "UnderflowTicket");
    AtHome([] { Gain(Stock::Ticket, themeTicket, 6); });
    // One draw costs 5 of the 6 tickets and brings 12 items.
    EXPECT_EQ(Count(Ask<ThemeShopEventBuyAck>(draw)->PickedSetItemRefList), 12u);
    AtHome([] {
        EXPECT_EQ(OwnedCount(Stock::Ticket, themeTicket), 1);
        // At least 6, because the random picks may add more of the same parts.
        EXPECT_GE(OwnedCount(Stock::Artifact, lighthouseParts), 6);
    });
    // One ticket is left, too few for a draw, so this answer also shows that the pick is checked
    // before the tickets.
    EXPECT_EQ(ResultOf(Make<ThemeShopEventBuyReq>(event, /*another set's*/ 301)), "BadThemeShopPickMatch");
    int held = 0; // the draw may have brought some
    AtHome([&] {
        Gain(Stock::Artifact, lighthouse, 1);
        held = OwnedCount(Stock::Artifact, lighthouse);
    });
    // One more than the player holds, whatever the draw brought. The next request gives up a
    // single lighthouse for 20 tickets.
    EXPECT_EQ(ResultOf(Make<ThemeCoinTicketBuyReq>(lighthouse, held + 1)), "UnderflowArtifact");
    EXPECT_EQ(ResultOf(Make<ThemeCoinTicketBuyReq>(lighthouse, 1)), "Success");
    AtHome([] { EXPECT_EQ(OwnedCount(Stock::Ticket, 3301), 20); });
}
}
