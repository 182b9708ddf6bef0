// Money, tickets, offers and themed sets, bought with the finger.
#include "features/shops/currency/multi_shop_widget.h"
#include "platform/native/device_answers.h"
#include "play/play_test.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/money.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "ui/framework/widget_manager.h"

namespace {
class StorePlay : public PlayTest {
protected:
    static int Coins() { return Mine().Money->Coin(); }
    static int Crystals() { return Mine().Money->Crystal(); }
    static int Hearts() { return Mine().Money->Heart(); }

    void ChooseTab(const char* number) { // of the table MultiShop
        Choose(("Multi Shop Widget/" + std::string(number) + "/Off").c_str());
    }
    Spot BuyButton(const char* offer) { return Beside(Labelled(offer), "Button"); }
    void BuyForCrystals(const char* offer) { // it asks once more
        Tap(BuyButton(offer));
        Choose(BuyButton(offer));
    }
    void CloseShop() { Choose("Multi Shop Widget/Close"); }
};

TEST_F(StorePlay, CrystalsBuyCoinsHeartsAndTickets) {
    StartAtLevel(10, [] { Rules::Earn(Rules::Crystal, 500); });
    int coins = Coins(), crystals = Crystals(), hearts = Hearts();
    Choose("Main HUD Widget/Coin/Add");
    Moment("coins");
    BuyForCrystals("2,280 Coins");
    EXPECT_EQ(Coins(), coins + 2280);
    EXPECT_EQ(Crystals(), crystals - 60);
    ChooseTab("03");
    Moment("hearts");
    BuyForCrystals("30 Hearts");
    EXPECT_EQ(Hearts(), hearts + 30);
    ChooseTab("05");
    Moment("capsule tickets");
    BuyForCrystals("Lucky Tickets: 10");
    EXPECT_EQ(Mine().Ticket->GetCount(3000), 10);
    ChooseTab("04");
    Moment("roses");
    ChooseTab("02");
    Moment("crystals");
    CloseShop();
}

TEST_F(StorePlay, CrystalsAreBoughtForMoney) {
    StartAtLevel(10, [] { Rules::Me().AvatarFame->FameRef = 4; }); // which adds a tenth
    Choose("Main HUD Widget/Crystal/Add");
    Moment("crystals with a bonus");
    int crystals = Crystals();
    auto buy = [&] {
        Play(3); // two purchases are not begun at once
        Choose(BuyButton("60 Crystals"));
    };
    DeviceAnswers->Set("failures", "pay", "cancel");
    buy();
    EXPECT_EQ(Crystals(), crystals);
    DeviceAnswers->Set("failures", "pay", "no money");
    buy();
    EXPECT_EQ(Crystals(), crystals);
    DeviceAnswers->Set("failures", "pay", "");
    buy();
    WaitUntil("the crystals have come", [&] { return Crystals() == crystals + 66; });
    buy();
    WaitUntil("a second pack has come", [&] { return Crystals() == crystals + 132; });
    CloseShop();
}

// The payment has gone through when the game ends: at once, or before the answer that brings the goods.
TEST_F(StorePlay, WhatWasPaidArrivesAtTheNextStart) {
    StartAtLevel(10);
    int crystals = Crystals();
    for (auto lost : {"GetPendingPaymentReq", "SaleItemPaymentCollectReq"}) {
        service->Fail(lost, Fault::Parse("never*1"));
        Choose("Main HUD Widget/Crystal/Add");
        Play(3);
        Tap(BuyButton("60 Crystals"));
        Play(2);
        service->LoseConnections();
        Play(2);
        ComeBack();
        crystals += 60;
        WaitUntil("the crystals have come", [&] { return Crystals() == crystals; });
        LogInAgain();
        EXPECT_EQ(Crystals(), crystals) << "only once";
    }
}
}
