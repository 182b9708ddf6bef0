// Money, tickets, offers and themed sets, bought with the finger.
#include "core/config/entry_meta_info.h"
#include "core/config/game_config.h"
#include "core/game/game_manager.h"
#include "core/locale/number_extensions.h"
#include "engine/ui/element.h"
#include "features/placement/catalogue_choice.h"
#include "features/shops/currency/multi_shop_widget.h"
#include "platform/native/device_answers.h"
#include "play/play_test.h"
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/event.h"
#include "protocol/money.h"
#include "requests/shops/chance_shop_requests.h"
#include "requests/shops/ticket_purchases.h"
#include "services/rules/player.h"
#include "services/rules/shops/sales.h"
#include "state/avatar/my_avatar_data.h"
#include "state/avatar/storage_data.h"
#include "ui/framework/buttons/t_double_click_button.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"

namespace {
// Buys things through the game's own screens and compares the player's balances before and after.
// A test starts a player at a suitable level, hands out what it needs in the start callback, opens
// a shop from the HUD or a banner, and taps. Expected values are mostly sums on top of a balance
// read after the start, so that starting goods don't matter. Several tests delay a response or
// drop the connection, to prove that goods arrive once even when the player hurries or has to
// reconnect.
class StorePlay : public PlayTest {
protected:
    // These three read MyAvatar(), the game's copy of the balance, so a purchase shows here after
    // its response has been applied, not when the service books it.
    static int Coins() { return MyAvatar().Money->Coin(); }
    static int Crystals() { return MyAvatar().Money->Crystal(); }
    static int Hearts() { return MyAvatar().Money->Heart(); }

    // Paths find active objects only, so a tab can be chosen here while it shows its Off part.
    void ChooseTab(const char* number) { // a row of the MultiShop table
        Choose(("Multi Shop Widget/" + std::string(number) + "/Off").c_str());
    }
    // The buttons share one name, so the right one is found through its offer: first the label
    // with this text, then the nearest object named Button. The text must match the label,
    // including the comma in "2,280 Coins".
    Spot BuyButton(const char* offer) { return Beside(Labelled(offer), "Button"); }
    // A single tap merely asks the question and spends nothing. The first test relies on that when
    // it taps the hearts once and then leaves the tab.
    void BuyForCrystals(const char* offer) { // the second tap confirms
        Tap(BuyButton(offer));
        Choose(BuyButton(offer));
    }
    void CloseShop() { Choose("Multi Shop Widget/Close"); }
};

TEST_F(StorePlay, CrystalsBuyCoinsHeartsAndTickets) {
    StartAtLevel(10, [] { Rules::Earn(Rules::Crystal, 500); });
    // Balances are read before the first purchase. The crystals are compared once, right after the
    // coins: 60 are gone by then, and the later purchases take more.
    int coins = Coins(), crystals = Crystals(), hearts = Hearts();
    Choose("Main HUD Widget/Coin/Add");
    EXPECT_EQ(State(), UIState::GUIView) << "a tutorial would begin on top of it";
    EXPECT_FALSE(Spot("Main HUD Widget/Coin/Add").Object()) << "it leads here, so it is hidden here";
    CheckScreen("coins");
    BuyForCrystals("2,280 Coins");
    EXPECT_EQ(Coins(), coins + 2280);
    EXPECT_EQ(Crystals(), crystals - 60);
    ChooseTab("03");
    CheckScreen("hearts");
    BuyForCrystals("30 Hearts");
    EXPECT_EQ(Hearts(), hearts + 30);
    // This request bypasses the shop's buttons, so the balance changes while the shop is open. The
    // count in the shop has to follow without being reopened.
    NetworkHelper::SendHeartBuy(1); // like an earlier purchase whose response only arrives now
    WaitUntilCalm();
    EXPECT_EQ(Spot("Multi Shop Widget/Money/Count").Object()->Get<TextLabel>()->text, ToNumberString(Crystals()));
    // One tap leaves the question open on purpose. Changing the tab has to withdraw it, otherwise
    // it would still wait for its confirmation on a tab that doesn't show the hearts.
    Tap(BuyButton("30 Hearts"));
    ChooseTab("05");
    EXPECT_FALSE(TDoubleClickButton::Current()) << "the question was about the hearts";
    CheckScreen("capsule tickets");
    BuyForCrystals("Lucky Tickets: 10");
    // This count is absolute, unlike those above, so it relies on a start without tickets of this
    // kind.
    EXPECT_EQ(MyAvatar().Ticket->GetCount(3000), 10);
    ChooseTab("08");
    WaitForText("Theme Tickets: 10\nusable from level 13");
    ChooseTab("04");
    CheckScreen("roses");
    ChooseTab("02");
    CheckScreen("crystals");
    CloseShop();
    EXPECT_TRUE(Spot("Main HUD Widget/Coin/Add").Object());
}

TEST_F(StorePlay, ArtisanTokensBuyWillowsOrderSlips) {
    constexpr int artisanToken = 5000, orderSlip = 3201;
    // The 40 tokens are exactly the price of one slip: afterwards there is one slip and no token
    // left.
    StartAtLevel(20, [] { Rules::Gain(Rules::Stock::Ticket, artisanToken, 40); });
    Choose("Main HUD Widget/Coin/Add");
    // Opening a tab is the whole check for most of them. The last one, 12, stays open, and the
    // order slip is bought there.
    for (auto* tab : {"06", "07", "08", "09", "10", "11", "12"}) ChooseTab(tab); // a missing picture would be logged
    CheckScreen("order slips");
    // The label is the price, and the tap goes to the button that carries it. One tap is enough,
    // with no second one to confirm as for the crystal offers.
    Choose(Labelled("40"));
    EXPECT_EQ(MyAvatar().Ticket->GetCount(orderSlip), 1);
    EXPECT_EQ(MyAvatar().Ticket->GetCount(artisanToken), 0);
    CloseShop();
}

TEST_F(StorePlay, CrystalsAreBoughtForMoney) {
    // With the extra tenth, a pack of 60 crystals brings 60 + 6 = 66, so the sums below grow by
    // 66: 66, 132, 198.
    StartAtLevel(10, [] { Rules::Me().AvatarFame->FameRef = 4; }); // this grade of fame adds a tenth
    int crystals = Crystals();
    Choose("Main HUD Widget/Coin/Add");
    // Five taps include the one that would confirm. No crystals may be spent, and the crystal
    // packs are on screen afterwards although no tab was chosen.
    Tap(BuyButton("2,280 Coins"), /*times=*/5); // the player can't pay for them
    WaitUntilCalm();
    EXPECT_EQ(Crystals(), crystals);
    CheckScreen("crystals with a bonus");
    auto buy = [&] {
        Play(3); // the next purchase can't begin immediately
        Choose(BuyButton("60 Crystals"));
    };
    // The two refused payments come before the successful ones, so that an order left behind by
    // either of them would spoil the exact sums that follow.
    DeviceAnswers->Set("failures", "pay", "cancel");
    buy();
    EXPECT_EQ(Crystals(), crystals);
    DeviceAnswers->Set("failures", "pay", "no money");
    buy();
    EXPECT_EQ(Crystals(), crystals);
    DeviceAnswers->Set("failures", "pay", "");
    buy();
    WaitUntil("the crystals have arrived", [&] { return Crystals() == crystals + 66; });
    WaitForText("That was free: this game takes no real money.");
    buy();
    WaitUntil("a second pack has arrived", [&] { return Crystals() == crystals + 132; });
    // The answer is held back for this one purchase, and the shorter timeout makes the game give
    // up waiting for it. The third pack has to arrive all the same.
    service->Fail("paid", Fault::Parse("late:90*1"));
    GameConfig::Network->EngineWebRequestTimeOuInSec = 5;
    buy();
    WaitUntil("a third pack has arrived", [&] { return Crystals() == crystals + 198; });
    // This gives the delayed answer time to come in as well. If it were credited again, the sum
    // would be 264 instead of 198.
    Play(90);
    EXPECT_EQ(Crystals(), crystals + 198) << "only once";
    CloseShop();
}

// The payment succeeds, but the connection is lost before the game knows about it, or before the response that brings
// the goods.
TEST_F(StorePlay, PaidGoodsArriveAtTheNextStart) {
    StartAtLevel(10);
    int crystals = Crystals();
    for (auto lost : {"GetPendingPaymentReq", "SaleItemPaymentCollectReq"}) {
        // The fault hits one request. The repetition after reconnecting gets through, which is how
        // the goods can still arrive within the same round.
        service->Fail(lost, Fault::Parse("never*1"));
        Choose("Main HUD Widget/Crystal/Add");
        Play(3);
        Tap(BuyButton("60 Crystals"));
        // The purchase needs this time to reach the request that gets lost. If the connection were
        // dropped at once, both rounds might break off at the same earlier point.
        Play(2);
        service->DropConnections();
        Play(2);
        Reconnect();
        // The expected balance grows with the rounds: 60 more after the first, 120 after the
        // second. There is no bonus here, since the fame isn't raised.
        crystals += 60;
        WaitUntil("the crystals have arrived", [&] { return Crystals() == crystals; });
        // A new login fetches the balance again, so goods credited twice on the service would show
        // now even if the game had counted them once.
        LogInAgain();
        EXPECT_EQ(Crystals(), crystals) << "only once";
    }
}

TEST_F(StorePlay, GoodsPaidForWithoutAConnectionArriveLater) {
    // Marks the stored payments as paid, as the store would do. It works on the service's own data
    // and therefore has to be called through RunOnService.
    auto tellServer = [] {
        for (int64_t no : Rules::StoredNumbers<Orvo::GetPendingPaymentAck>())
            Rules::MarkPaid(Rules::FindStored<Orvo::GetPendingPaymentAck>(no)->TransactionId);
    };
    StartAtLevel(10);
    int crystals = Crystals();
    for (bool isOnVisit : {false, true}) {
        GameManager->EntryMeta->Iap.clear(); // the store tells the game immediately, but not the server
        Choose("Main HUD Widget/Crystal/Add");
        Play(3);
        Tap(BuyButton("60 Crystals"));
        Play(1);
        if (isOnVisit) Visit(Rules::Neighbours[0]);
        service->DropConnections();
        Play(2);
        // On a visit the server learns of the payment before the game reconnects, so the crystals
        // are there at once. At home it learns of it afterwards, so the balance is still unchanged
        // right after Reconnect.
        if (isOnVisit) RunOnService(tellServer);
        Reconnect();
        EXPECT_EQ(Crystals(), crystals + (isOnVisit ? 60 : 0));
        if (!isOnVisit) RunOnService(tellServer);
        // Raised only now, because the check above compares with the balance before this round.
        crystals += 60;
        WaitUntil("the crystals have arrived", [&] { return Crystals() == crystals; });
    }
    Play(12);
    EXPECT_EQ(Crystals(), crystals) << "only once";

    Choose("Main HUD Widget/Crystal/Add");
    GameManager->EntryMeta->Iap.clear();
    Tap(BuyButton("60 Crystals"));
    Play(35); // the game stops asking whether this has been paid
    RunOnService(tellServer);
    // The new tap is turned down, but it makes the game look at the unfinished purchase again. The
    // balance grows by 60, not 120, because nothing new was bought.
    Tap(BuyButton("60 Crystals"));
    WaitForText("An earlier purchase is still going through.");
    WaitUntil("its crystals have arrived", [&] { return Crystals() == crystals + 60; });
    CloseShop();
}

TEST_F(StorePlay, PiecesOfSetsAreDrawnAndCombined) {
    constexpr int lighthouse = 51001, anchor = 51002, lighthouseParts = 51101, partsOfOne = 5, themeTicket = 3004;
    StartAtLevel(13, [] {
        Rules::Earn(Rules::Coin, 2000);
        Rules::Gain(Rules::Stock::Ticket, themeTicket, 7);
        // Four of the five parts are given, so the one that is sure to be drawn completes a
        // lighthouse. The seven tickets pay for a draw of one and a draw of five: 7 - 1 = 6, then
        // 6 - 5 = 1.
        Rules::Gain(Rules::Stock::Artifact, lighthouseParts, partsOfOne - 1); // one more is always drawn
    });
    Choose("Main HUD Widget/PropShop");
    CheckScreen("sets");
    auto draw = [&](const char* grade) {
        Tap(("Prop Store Widget/Sets/Grid/1/SelectPick/" + std::string(grade)).c_str()); // from the old harbour's set
        WaitUntil("the show begins", [] { return bool(Spot("Prop Theme Pick Widget").Object()); });
    };
    // The level is lowered in the game's copy only, to see the refusal, and has to be put back
    // before the draws.
    MyAvatar().Level = 12;
    Tap("Prop Store Widget/Sets/Grid/1/SelectPick/1");
    WaitForText("Opens at level 13");
    WaitUntilCalm();
    MyAvatar().Level = 13;
    // Taps a fixed pixel instead of a Spot, so the finger hits whatever has moved there meanwhile.
    // One tap takes 0.2 seconds, twelve take 2.4.
    auto tapOnAt = [this](Vec2 place, int times) {
        for (int taps = 0; taps < times; ++taps) {
            Input->Press(place);
            Play(0.1f);
            Input->Release();
            Play(0.1f);
        }
    };
    // Measured before the show begins, because the taps further down must land where the price
    // was, whatever is in front of it then.
    const Vec2 price = Spot("Prop Store Widget/Sets/Grid/1/SelectPick/1").AimToTouch().pixel;
    const Vec2 whereAgainComes{390, 70};
    draw("1");
    WaitUntil("the first prize is shown", [] { return IsTextShown("Lighthouse Parts"); });
    CheckScreen("a prize");
    while (!Spot("Prop Theme Pick Widget/Buttons").Object()) tapOnAt(whereAgainComes, 1); // to speed up the show
    EXPECT_EQ(Spot("Prop Theme Pick Widget/Buttons/1").AimToTouch().pixel, whereAgainComes);
    // These taps go on after the button for another draw has come up under the finger. The ticket
    // count below proves that they drew nothing.
    tapOnAt(whereAgainComes, 12);
    auto awaitAllPrizes = [&] {
        WaitUntil("all prizes are shown", [] { return bool(Spot("Prop Theme Pick Widget/Buttons").Object()); });
        Play(2);
    };
    awaitAllPrizes();
    EXPECT_TRUE(Spot("Prop Theme Pick Widget/Close").Object())
        << "otherwise players think that they have to draw again";
    CheckScreen("all prizes");
    tapOnAt(price, 12); // the first tap ends the show
    EXPECT_EQ(MyAvatar().Ticket->GetCount(themeTicket), 6) << "the other taps drew no more";
    draw("2"); // the other price can be tapped immediately
    awaitAllPrizes();
    CheckScreen("many prizes");
    ASSERT_EQ(MyAvatar().Ticket->GetCount(themeTicket), 1);
    EXPECT_TRUE(Spot("Prop Theme Pick Widget/Buttons/1").Object()) << "for the last ticket";
    Choose("Prop Theme Pick Widget/Buttons/3"); // the pieces are complete
    CheckScreen("pieces");
    int lighthouses = MyAvatar().Artifact->GetCount(lighthouse); // one may have been drawn
    const Spot combine = "Prop Store Widget/L/View/Grid/0/Exchange";
    // Five parts make one lighthouse, and a remainder stays behind: with 11 parts the loop runs
    // for 11 and 6 and leaves 1.
    for (int parts = MyAvatar().Artifact->GetCount(lighthouseParts); parts >= partsOfOne; parts -= partsOfOne) {
        Choose(combine);
        EXPECT_EQ(MyAvatar().Artifact->GetCount(lighthouse), ++lighthouses);
    }
    EXPECT_FALSE(combine.Object()) << "the parts are used up";
    EXPECT_EQ(MyAvatar().Ticket->GetCount(themeTicket), 1);
    int coins = Coins();
    int anchors = MyAvatar().Artifact->GetCount(anchor);
    Choose("Prop Store Widget/L/View/Grid/1/Item");
    EXPECT_TRUE(Spot("Prop Store Widget/R/Specialty/0").Object()) << "the honey of the hives";
    Choose("Prop Store Widget/L/View/Grid/2/Item");
    EXPECT_FALSE(Spot("Prop Store Widget/R/Specialty/0").Object());
    Choose("Prop Store Widget/R/Buy");
    EXPECT_EQ(Coins(), coins - 1200);
    EXPECT_EQ(MyAvatar().Artifact->GetCount(anchor), anchors + 1);

    const std::string tooFew = "You need more Theme Tickets.";
    Choose(WidgetManager::Instance().Find("Prop Store Widget")->Find("Child/Back"));
    // One ticket is left and this draw costs five, so the notice appears. A tap on its card leaves
    // it open, a tap beside the card closes it.
    Choose("Prop Store Widget/Sets/Grid/1/SelectPick/2");
    Choose("Prop Store Widget/Shortcut/Card");
    EXPECT_TRUE(IsTextShown(tooFew));
    Choose("Prop Store Widget/Shortcut/Beside");
    EXPECT_FALSE(IsTextShown(tooFew));

    constexpr int sweets = 3;
    CatalogueChoice{.isThemeFilter = true, .currentTheme = sweets}.Remember();
    Choose("Prop Store Widget/Storage");
    EXPECT_TRUE(CatalogueCardOf(anchor).Object()) << "although the storage was last filtered by another theme";
    CheckScreen("the storage");
    Back();
}

TEST_F(StorePlay, AHesitatingPlayerGetsAnOffer) {
    constexpr int plank = 21101, barnOffer = 500;
    StartAtLevel(8, [] { Rules::Earn(Rules::Crystal, 100); });
    int planks = MyAvatar().GetStuffCount(plank);
    // Asks for the offer directly instead of waiting until the player has hesitated long enough.
    NetworkHelper::SendChanceShopOpen(barnOffer);
    WaitForText("Room for the Harvest");
    WaitUntilCalm();
    CheckScreen("the offer");
    Choose("ChanceShop Widget/Close");
    CheckScreen("its banner");
    Choose("EventBanner Widget/0/Image");
    // The response is delayed so that the repeated taps below fall into the wait. One purchase
    // brings 4 planks, a second one would make it 8.
    service->Fail("ChanceShopBuyReq", Fault::Parse("late:2*1"));
    for (int hurries = 0; hurries < 2; ++hurries) {
        Tap("ChanceShop Widget/Button");
        Tap("ChanceShop Widget/Button");
        Play(0.7f);
    }
    WaitUntilCalm();
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "") << "it is bought only once";
    EXPECT_EQ(MyAvatar().GetStuffCount(plank), planks + 4);
    EXPECT_FALSE(Spot("EventBanner Widget/0/Image").Object());
    LogInAgain();
    EXPECT_FALSE(Spot("EventBanner Widget/0/Image").Object());
}

TEST_F(StorePlay, ABannerAppearsInItsPlaceEvenAfterAnExpiredOne) {
    // A Spot is looked up anew at each use, so this one serves for the banners of both offers.
    const Spot banner = "EventBanner Widget/0/Image";
    std::vector<Vec2> places;
    StartAtLevel(8);
    for (int offer : {500, 501}) {
        NetworkHelper::SendChanceShopOpen(offer);
        Choose("ChanceShop Widget/Close");
        places.push_back(banner.AimToTouch().pixel);
        SkipTime(Days(1)); // while its banner is there
        EXPECT_FALSE(banner.Object());
    }
    EXPECT_EQ(places[0], places[1]);
}

// Moves an offer's period around the present: at noon it would run from 11:00 until 8:00 the next
// morning. It changes the table's row and uses the service's clock, so it is called while the
// service is being prepared.
template<class Offer> static void LetRun(int ref) {
    auto offer = Row<Offer>(ref);
    offer->StartAt = Rules::Now() - Hours(1);
    offer->EndAt = Rules::Now() + Hours(20);
}

TEST_F(StorePlay, OffersWaitBehindTheirBannersUntilTheyAreBought) {
    constexpr int lightningTicket = 3002, capsuleTicket = 3000;
    StartAtLevel(12, [] {
        Rules::Earn(Rules::Crystal, 100);
        Rules::Announce(Rules::LevelRewarded{12});
        LetRun<Blueprint::FlashItemEvent>(300); // sells tickets that open at level 13, so it isn't shown
        LetRun<Blueprint::FlashItemEvent>(301);
        LetRun<Blueprint::LimitedItemEvent>(310);
    });
    auto tickets = [](int ref) { return MyAvatar().Ticket->GetCount(ref); };
    CheckScreen("three banners");
    int capsules = tickets(capsuleTicket);
    Choose("EventBanner Widget/0/Image");
    CheckScreen("for the new level");
    service->Fail("LevelChanceShopBuyReq", Fault::Parse("late:6*1"));
    // Both rounds tap twice, and the second reopens the screen from its banner. Four taps during
    // one delayed response still have to end in one purchase, which is 5 tickets.
    for (bool again : {false, true}) {
        if (again) Tap("EventBanner Widget/0/Image"); // it stays until the response arrives
        Tap("LevelChanceShop Widget/Button");
        Tap("LevelChanceShop Widget/Button");
        if (!again) Tap("LevelChanceShop Widget/Close");
    }
    WaitUntilCalm();
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "") << "it is bought only once";
    EXPECT_EQ(tickets(capsuleTicket), capsules + 5);
    int lightnings = tickets(lightningTicket);

    Choose("EventBanner Widget/0/Image");
    CheckScreen("for some hours");
    Choose("FlashItemEvent Widget/Button");
    WaitUntil("the tickets have arrived", [&] { return tickets(lightningTicket) == lightnings + 10; });

    for (int bought : {1, 2}) {
        Play(3); // the next purchase can't begin immediately
        // The screen stays open after the first purchase, so the second round buys without the
        // banner. The counts are 5 + 10 = 15 and 5 + 20 = 25 above the start.
        if (bought == 1) Choose("EventBanner Widget/0/Image");
        CheckScreen("for all players");
        Choose("LimitedItemEvent Widget/Button");
        WaitUntil("the tickets have arrived", [&] { return tickets(capsuleTicket) == capsules + 5 + 10 * bought; });
    }
    WaitUntilCalm();
    CheckScreen("all is bought");
    EXPECT_FALSE(Spot("EventBanner Widget/0/Image").Object());
    LogInAgain();
    EXPECT_FALSE(Spot("EventBanner Widget/0/Image").Object());
}

TEST_F(StorePlay, StoredPiecesAreExchangedForThemeCoinsThatUpgradeTheHives) {
    constexpr int lighthouse = 51001, themeCoin = 3301, wizardsHives = 90801;
    StartGrown([] {
        Rules::Gain(Rules::Stock::Specialty, wizardsHives, 1);
        Rules::Gain(Rules::Stock::Artifact, lighthouse, 3);
        // Takes away whatever coins the grown player has, so that the counts 0, 40 and 20 below
        // can be exact.
        Rules::Spend(Rules::Stock::Ticket, themeCoin, Rules::OwnedCount(Rules::Stock::Ticket, themeCoin));
    });
    const int lighthouses = MyAvatar().Artifact->GetCount(lighthouse);
    auto openNextGrade = [&] {
        Choose(Thing(IdentifierType::SpecialtyMaker, wizardsHives));
        Choose("Specialty Widget/GradeUp");
    };
    openNextGrade();
    CheckScreen("not enough coins");
    Choose("Specialty GradeUp Widget/Plus");
    Choose("ThemeCoin Exchange Widget/Props/Item");
    Choose("ThemeCoin Exchange Widget/Count/Up");
    CheckScreen("two are given back");
    service->Fail("ThemeCoinTicketBuyReq", Fault::Parse("late:6*1"));
    Tap("ThemeCoin Exchange Widget/Exchange");
    Tap("ThemeCoin Exchange Widget/Close"); // the player doesn't wait for the coins, and then looks for them
    // Plain taps without waiting, because the game must get back to the exchange before the
    // delayed response arrives.
    Tap(Thing(IdentifierType::SpecialtyMaker, wizardsHives));
    Tap("Specialty Widget/GradeUp");
    Tap("Specialty GradeUp Widget/Plus");
    Play(0.5f);
    EXPECT_EQ(MyAvatar().Ticket->GetCount(themeCoin), 0) << "the response hasn't arrived yet";
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Ticket->GetCount(themeCoin), 40);
    // The screen was opened while the balance was still 0, so its label has to be renewed when the
    // coins come in.
    EXPECT_EQ(Spot("ThemeCoin Exchange Widget/Coins/Count").Object()->Get<TextLabel>()->text, "40");
    EXPECT_EQ(MyAvatar().Artifact->GetCount(lighthouse), lighthouses - 2);
    Choose("ThemeCoin Exchange Widget/Close");
    openNextGrade();
    Tap("Specialty GradeUp Widget/UpgradeBtn");
    WaitUntilCalm();
    WaitFor(UIState::Normal);
    // The next grade is the next row, 90802 after 90801. The upgrade costs 20 of the 40 coins.
    EXPECT_TRUE(Thing(IdentifierType::SpecialtyMaker, wizardsHives + 1).Object());
    EXPECT_EQ(MyAvatar().Ticket->GetCount(themeCoin), 20);
    CheckScreen("raised");
}
}
