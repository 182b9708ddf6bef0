// What the shop sells, and orders for real money.
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/money.h"
#include "services/rule_test.h"
#include "services/rules/shops/sales.h"

namespace store_rules_test {
using namespace Rules;

constexpr int crystalPack = 101, payment = 1, crystalsInPack = 60;

class StoreRules : public RuleTest {
protected:
    std::string Begin(int saleItem = crystalPack, int paymentRef = payment) {
        auto ack = Ask<BeginPaymentAck>(Make<BeginPaymentReq>(paymentRef, saleItem));
        return ack->Error == PaymentErrors::Success ? ack->TransactionId : Name(ack->Error);
    }
    std::string Collect(std::string order, int saleItem = crystalPack) {
        return ResultOf(
            Make<SaleItemPaymentCollectReq>(saleItem, Make<PaymentInfo>(payment, std::string("store"), order)));
    }
    void Pay(std::string order) {
        AtHome([&] { NotePayment(order); });
    }
    PaymentErrors Pending() { return Ask<GetPendingPaymentAck>(Make<GetPendingPaymentReq>())->Error; }
    int Crystals() {
        int crystals = 0;
        AtHome([&] { crystals = Me().AvatarMoney->Crystal; });
        return crystals;
    }
};

TEST_F(StoreRules, WhatIsPaidIsDeliveredOnce) {
    int before = Crystals();
    std::string order = Begin();
    EXPECT_EQ(Pending(), PaymentErrors::PaymentFailed);
    EXPECT_EQ(Collect(order), "VerificationError") << "it isn't paid";
    Pay(order);
    EXPECT_EQ(Pending(), PaymentErrors::Success);
    EXPECT_EQ(Begin(), "PaymentPending") << "one after the other";
    EXPECT_EQ(Collect(order, /*saleItem=*/103), "BadSaleItemRef") << "paid for less";
    EXPECT_EQ(Collect(order), "Success");
    EXPECT_EQ(Collect(order), "DuplicatedOrderId");
    Pay(order); // the store tells it twice
    EXPECT_EQ(Collect(order), "DuplicatedOrderId");
    EXPECT_EQ(Crystals(), before + crystalsInPack);
}

TEST_F(StoreRules, AnOrderThatWasGivenUpIsStillDeliveredWhenItHasBeenPaid) {
    std::string first = Begin();
    Ask(Make<FinishPaymentReq>(first));
    std::string second = Begin();
    EXPECT_NE(second, first);
    Pay(first);
    Ask(Make<FinishPaymentReq>(first));
    EXPECT_EQ(Collect(first), "Success");
}

TEST_F(StoreRules, NothingIsOrderedThatIsNotSold) {
    for (auto [saleItem, paymentRef] : {std::pair(102, 1), {201, 0}, {99999, 1}})
        EXPECT_EQ(Begin(saleItem, paymentRef), "PaymentFailed") << saleItem;
}

TEST_F(StoreRules, APackOfCoinsCostsLessThanSoManyCoins) {
    AtHome([] { Earn(Crystal, 1000); });
    EXPECT_EQ(ResultOf(Make<CoinBuyNowReq>(1200, 59)), "BadCostCrystal");
    EXPECT_EQ(ResultOf(Make<CoinBuyNowReq>(1200, 60)), "Success");
    EXPECT_EQ(ResultOf(Make<CoinBuyNowReq>(1201, 60)), "BadCostCrystal");
}
}
