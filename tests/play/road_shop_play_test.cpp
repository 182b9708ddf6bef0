// The stall at the road: selling, buying, and the adverts.
#include "features/shops/road_shop/sellby_npc_slot.h"
#include "play/audit.h"
#include "play/play_test.h"
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/lookup.h"
#include "protocol/road_shop.h"
#include "requests/social/friend_requests.h"
#include "services/rules/player.h"
#include "state/avatar/my_avatar_data.h"
#include "state/lock_storage.h"
#include "state/shops/road_shop_advert_data.h"
#include "state/town/town_data.h"
#include "ui/framework/items/t_item.h"
#include "ui/framework/widget_manager.h"
#include "ui/states/manager/ui_manager.h"
#include "world/effects/cue_bird_nest.h"

// Plays the roadside stall through its screens (selling, cancelling, buying, trading, following
// adverts) and checks after the steps that goods, money and offers still add up. The audit
// compares the client's copy of the current town with the service's, slot by slot. The fixture
// turns place numbers and goods into spots on the screen and finds offers in the client's data. A
// typical test gives goods or money at the start, notes the balances, sets a fault before the
// request that should meet it, presses buttons, and then compares. Pressing again while a response
// is late shows that nothing is paid or handed over twice.
AUDIT(RoadShop) {
    // Client and service offers are reduced to the same seven numbers in this order. Both
    // callbacks below pass them on by index, so a new value has to be added here and in both
    // calls. The states are cast because the vector holds one type.
    auto offered = [](auto& offer) {
        return std::vector<int64_t>{offer->StuffRef, offer->Count, offer->Price, int64_t(offer->SellingState),
            int64_t(offer->AdvertState), offer->BuyerId(), offer->TraderId()};
    };
    // A town without a stall contributes no offers. The others are reported under their slot
    // number, not under their position in the list.
    auto list = [&](auto& town, auto tell) {
        if (!town.RoadShop) return;
        for (auto& offer : town.RoadShop->RoadShopItemList) {
            auto facts = offered(offer);
            tell(offer->SlotNo, facts);
        }
    };
    auto& client = *DataManager::Instance().Town;
    list(client,
        [&](int slot, auto& f) { audit.AddClientValues("offer", slot, f[0], f[1], f[2], f[3], f[4], f[5], f[6]); });
    list(Rules::Town(),
        [&](int slot, auto& f) { audit.AddServiceValues("offer", slot, f[0], f[1], f[2], f[3], f[4], f[5], f[6]); });
    // The locks come before the early return, so they are checked even in a town without a stall.
    audit.CheckUnlocked("the stall", LockStorage->Stall);
    audit.CheckUnlocked("the stall's offers", LockStorage->StallOffer);
    // The comparisons below dereference both stalls.
    if (!client.RoadShop || !Rules::Town().RoadShop) return;
    audit.Compare("slots of the stall", client.RoadShop->Capacity, Rules::Town().RoadShop->Capacity);
    // In anybody else's town the time of the next advert isn't compared, so a difference there
    // goes unreported.
    if (DataManager::Instance().IsInMyTown())
        audit.Compare("next advert", client.RoadShop->CanAdvertAt.ticks, Rules::Town().RoadShop->CanAdvertAt.ticks);
}

namespace {
class RoadShopPlay : public PlayTest {
protected:
    // SellLevel is where the tests of ordinary offers start, TradeLevel where those of trades
    // start. Tests with other needs pass a level of their own.
    static constexpr int Wheat = 20101, Milk = 20111, SellLevel = 6, TradeLevel = 11;
    static constexpr int64_t rosa = Rules::Neighbours[0];

    static Spot TheStall() { return Thing(IdentifierType::RoadShop); }
    // Places count from 1 as slot numbers do, but the children of the list count from 0: Place(7,
    // "Buy") leads to "RoadShop Widget/List/6/Buy".
    static Spot Place(int number, const std::string& name = "Frame") {
        return ("RoadShop Widget/List/" + std::to_string(number - 1) + "/" + name).c_str();
    }
    // Searches the town the client is in at the moment of the call, so after a visit the same
    // number means a place at another stall. The result is empty if the place has no offer, which
    // the tests use to see that it is free.
    static Ref<Orvo::RoadShopItem> OfferAt(int slotNo) {
        return FindBy(Data().Town->RoadShop->RoadShopItemList, &Orvo::RoadShopItem::SlotNo, int16_t(slotNo));
    }
    // The stall has to be in the scene with a CueBirdNest below it, since both are dereferenced.
    static bool HasBird() { return TheStall().Object()->GetInChildren<CueBirdNest>()->HasBird(); }
    // For buttons that ask first: one press brings up the question, and a second press on the same
    // button agrees.
    void Confirmed(Spot button) {
        Tap(button);
        Choose(button);
    }
    // The search sits in the lambda, so it runs when the spot is looked up and not when it is
    // made. That is why stuffRef is captured by value. The first cell with these goods wins, and
    // cells without data are skipped.
    static Spot Goods(int stuffRef) { // in the list of goods to choose from
        return Spot("goods " + std::to_string(stuffRef), [=]() -> Ptr<SceneObject> {
            for (auto& widget : WidgetManager::Instance().ToEnumerable())
                for (auto& cell : widget->GetAllInChildren<SellbyNpcSlot>())
                    if (cell->roadShopCellData && cell->roadShopCellData->Data->StuffRef->ID == stuffRef)
                        return cell->Find("Child");
            // Not an error: the trade test relies on it to show that some goods aren't on the
            // list.
            return nullptr;
        });
    }
    // Milk isn't on the tab that is open at first, so the tab has to be changed before the goods
    // can be found. Wheat can be chosen without this.
    void ChooseFromBarn(const std::string& screen, int stuffRef) {
        Choose((screen + "/Tab/1/Off").c_str());
        Choose(Goods(stuffRef));
    }
    void ShowAfterFlights(const std::string& name) {
        Play(3);
        CheckScreen(name);
    }
};
}

TEST_F(RoadShopPlay, GoodsAreSoldWithAnAdvertAndPaidOnce) {
    StartAtLevel(SellLevel, [] { Rules::Gain(Milk, 12); });
    // Read after the gift of milk, so later differences come from the stall alone.
    const int milk = MyAvatar().GetStuffCount(Milk), coins = MyAvatar().Money->Coin();
    TeleportTo({-34, -20});
    CheckScreen("the stall");
    Choose(TheStall());
    CheckScreen("nothing is offered");
    Choose(Place(1));
    CheckScreen("of the silo");
    Back();
    Choose(Place(1));
    ChooseFromBarn("RoadShopSell Widget", Milk);
    CheckScreen("milk");
    Choose("RoadShopSell Widget/Choice/Count/Plus");
    Choose("RoadShopSell Widget/PlusMax");
    // Set before the button is pressed, so that this very request gets the late response and there
    // is time to come back to the stall meanwhile.
    service->Fail("RoadShopItemSellReq", Fault::Parse("late:4*1"));
    // A tap and a short wait, so that the screens can be left while the response is still on its
    // way.
    Tap("RoadShopSell Widget/Ok");
    Play(0.5f);
    Back();
    Tap(TheStall());
    // Pressing the place again must not open a second sell screen, or two offers could be made for
    // one place.
    Tap(Place(1));
    Play(0.5f);
    EXPECT_FALSE(Spot("RoadShopSell Widget/Tab").Object()) << "the place is only free until the response arrives";
    WaitUntilCalm();
    // Kept to the end of the test: its price is still needed once the offer has gone from the
    // list.
    auto offer = OfferAt(1);
    ASSERT_TRUE(offer);
    EXPECT_EQ(MyAvatar().GetStuffCount(Milk), milk - offer->Count);
    // Nothing here has pressed the advert button, so the sell screen must have had the advert
    // switched on already.
    EXPECT_EQ(offer->AdvertState, Orvo::RoadShopItemAdvertState::Advert);
    // A milk is worth 10, so with 20 % on top it is 12, and an offer of 5 would have to cost 60.
    EXPECT_EQ(offer->Price, offer->Count * 12) << "20 % above its value";
    CheckScreen("offered");
    LeaveScreens();
    // An open offer brings no bird. It comes with the sale and leaves once the money has been
    // collected.
    EXPECT_FALSE(HasBird());
    SkipTime(Minutes(31));
    WaitUntil("the milk is sold", [&] { return OfferAt(1)->SellingState == Orvo::RoadShopItemState::SoldOut; });
    WaitUntil("a bird sits on the stall", HasBird);
    EXPECT_NE(OfferAt(1)->BuyerId(), 0) << "somebody who has read the advert";
    CheckScreen("sold");
    Choose(TheStall());
    CheckScreen("who has bought it");
    service->Fail("RoadShopItemIncomeCollectReq", Fault::Parse("late:1"));
    Tap(Place(1, "Buyer"));
    // The second press falls into the wait for the first response. The coins may still rise by the
    // price just once.
    Tap(Place(1, "Buyer"));
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Coin(), coins + offer->Price);
    EXPECT_FALSE(OfferAt(1));
    LeaveScreens();
    EXPECT_FALSE(HasBird());
    // Logging in again loads the balance from the service, so the same sum shows that the client
    // hadn't merely counted it up for itself.
    LogInAgain();
    EXPECT_EQ(MyAvatar().Money->Coin(), coins + offer->Price);
}

TEST_F(RoadShopPlay, TheOwnerCancelsAnOfferBuysAPlaceAndChangesTheNotice) {
    StartAtLevel(SellLevel, [] { Rules::Gain(Milk, 12); });
    const int milk = MyAvatar().GetStuffCount(Milk);
    Choose(TheStall());
    Choose(Place(2));
    // Wheat is chosen first and then replaced by milk, so the price checked below also shows that
    // nothing of the first choice remains.
    Choose(Goods(Wheat));
    ChooseFromBarn("RoadShopSell Widget", Milk);
    Tap("RoadShopSell Widget/AD", /*times=*/2);
    // The price is raised before the count, to show that the extra coin is carried over: 5 milk at
    // 51 become 6 at 61.
    Choose("RoadShopSell Widget/Choice/Coin/Plus");
    Choose("RoadShopSell Widget/Choice/Count/Plus");
    Choose("RoadShopSell Widget/Ok");
    EXPECT_EQ(OfferAt(2)->Price, OfferAt(2)->Count * 10 + 1) << "one more than their value, as chosen for fewer";
    EXPECT_EQ(OfferAt(2)->AdvertState, Orvo::RoadShopItemAdvertState::None);
    Choose(Place(2));
    CheckScreen("an offer");
    Choose("RoadShopItem Widget/AD");
    EXPECT_EQ(OfferAt(2)->AdvertState, Orvo::RoadShopItemAdvertState::Advert);
    CheckScreen("advertised");

    // The crystals are taken away on the service and then set to 0 on the client by hand, so that
    // both sides agree that the player can't pay.
    RunOnService([] { Rules::Pay(Rules::Crystal, Rules::Me().AvatarMoney->Crystal); });
    MyAvatar().Money->SetCrystal(0);
    Tap("RoadShopItem Widget/Trash"); // there is nothing to confirm
    WaitForText("You need more crystals.");
    WaitUntilCalm();
    CheckScreen("without crystals");
    EXPECT_TRUE(OfferAt(2));
    Choose("Multi Shop Widget/Close");
    LeaveScreens();
    // Given on the service alone. Logging in again brings them to the client.
    RunOnService([] { Rules::Earn(Rules::Crystal, 20); });
    LogInAgain();
    Choose(TheStall());
    Choose(Place(2));
    service->Fail("RoadShopItemRemoveReq", Fault::Parse("late:2*1"));
    // In the second round the offer still looks open, so its place is pressed again and a second
    // removal is sent. That one finds nothing, hence the message, and the milk must come back just
    // once.
    for (int i = 0; i < 2; ++i) { // the offer stays until the response arrives
        if (i > 0) Tap(Place(2));
        // The first tap asks and the second confirms. Neither waits for calm, as the late response
        // is still to come.
        Tap("RoadShopItem Widget/Trash");
        Tap("RoadShopItem Widget/Trash");
        Play(0.4f);
    }
    WaitForText("It is not there any more.");
    WaitUntilCalm();
    EXPECT_FALSE(OfferAt(2));
    EXPECT_EQ(MyAvatar().GetStuffCount(Milk), milk);

    // Read after the paid removal, so the 5 crystals below are the price of the new place alone,
    // paid once although it was ordered twice.
    const int places = Data().Town->RoadShop->Capacity, crystals = MyAvatar().Money->Crystal();
    service->Fail("RoadShopCapacityIncreaseReq", Fault::Parse("late:4*1"));
    for (int again = 0; again < 2; ++again) { // the stall still sells that place until the response arrives
        if (again) Tap(TheStall());
        Tap(Place(places + 1, "AddSlot"));
        Tap(Place(places + 1, "AddSlot"));
        // Not after the second order: the stall has to stay open for the notice.
        if (!again) Back();
    }
    WaitUntilCalm();
    EXPECT_EQ(Data().Town->RoadShop->Capacity, places + 1);
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals - 5);
    Choose("RoadShop Widget/Notice");
    for (const char* words : {" Moron!", " Milk!"}) { // a refused text can be corrected
        Choose("String Input Widget/Field");
        Type(words);
        Choose(Labelled("OK"));
    }
    // Left over from the first text. The second one is accepted, as its words appear on the stall.
    EXPECT_EQ(WidgetManager::Instance().lastWarningMessage, "Alert_Filter_Words");
    WaitForText("Milk!");
    CheckScreen("a notice and a fifth place");
    LeaveScreens();
}

TEST_F(RoadShopPlay, AnOpenOfferClosesWhenAGuestIsFaster) {
    StartAtLevel(SellLevel, [] { Rules::Gain(Milk, 12); });
    Choose(TheStall());
    Choose(Place(1));
    ChooseFromBarn("RoadShopSell Widget", Milk);
    Choose("RoadShopSell Widget/AD");
    Choose("RoadShopSell Widget/Ok");
    Choose(Place(1));
    // The refusals are staged: on the service the offer is still open, which lets Rosa really buy
    // it further down.
    for (const char* request : {"RoadShopItemRemoveReq", "RoadShopItemAdvertReq"})
        service->Fail(request, Fault::Parse("AlreadySoldOut*1")); // the player hasn't been notified yet
    Confirmed("RoadShopItem Widget/Trash");
    WaitForText("Somebody has just bought it.");
    Choose(Place(1)); // the stall is still open
    Choose("RoadShopItem Widget/AD");
    // Rosa needs coins of her own before she can pay.
    service->ActAs(rosa, rosa, [] { Rules::Earn(Rules::Coin, 1000); });
    // The first number is the one who asks, the second the owner of the town: Rosa buys from place
    // 1 of the player's stall.
    auto response = service->HandleRequestFrom(rosa, player, *Rules::Make<Orvo::RoadShopItemBuyReq>(1));
    EXPECT_EQ(ResultName(*response), "Success");
    WaitForText("Somebody has just bought it.");
    Choose(Place(1, "Buyer"));
    EXPECT_FALSE(OfferAt(1));
    LeaveScreens();
}

TEST_F(RoadShopPlay, ALostConnectionNeitherLosesNorDoublesGoods) {
    StartAtLevel(SellLevel, [] { Rules::Gain(Milk, 12); });
    const int milk = MyAvatar().GetStuffCount(Milk);
    // Milk in store plus milk on offer, which must stay the same whichever side of the lost
    // connection the request ended on: 12 in store, or 7 in store and 5 on offer. It counts place
    // 1 as milk, so nothing else may be offered there.
    auto all = [] { return MyAvatar().GetStuffCount(Milk) + (OfferAt(1) ? OfferAt(1)->Count : 0); };
    for (const char* request : {"RoadShopItemSellReq", "RoadShopItemRemoveReq"}) {
        Choose(TheStall());
        if (!OfferAt(1)) {
            Choose(Place(1));
            ChooseFromBarn("RoadShopSell Widget", Milk);
        } else
            Choose(Place(1));
        service->Fail(request, Fault::Parse("never*1"));
        // The place decides which button is pressed: a free one gets an offer, a taken one loses
        // it. This has to match the request that was set to fail.
        if (!OfferAt(1))
            Tap("RoadShopSell Widget/Ok");
        else {
            Tap("RoadShopItem Widget/Trash");
            Tap("RoadShopItem Widget/Trash");
        }
        // Gives the request time to leave before the connection drops.
        Play(0.5f);
        service->DropConnections();
        Play(2); // until a message appears
        Reconnect();
        EXPECT_EQ(all(), milk) << request;
        // Whether the offer survived or is made again below, the first round ends with one in
        // place 1, which the removal in the second round needs.
        if (OfferAt(1)) continue;
        Choose(TheStall()); // the request hadn't arrived: tries again
        Choose(Place(1));
        ChooseFromBarn("RoadShopSell Widget", Milk);
        Choose("RoadShopSell Widget/Ok");
        EXPECT_EQ(all(), milk);
        LeaveScreens();
    }
}

TEST_F(RoadShopPlay, GuestsBuyWhatNeighboursOffer) {
    StartAtLevel(10, [] { Rules::Earn(Rules::Coin, 5000); });
    Visit(rosa);
    EXPECT_TRUE(HasBird());
    auto offer = OfferAt(1);
    // Equal to the level the test starts at, so it checks the very edge: reaching the limit is
    // enough to buy. It is set before the stall opens.
    Row<Blueprint::Stuff>(offer->StuffRef)->LevLimit = 10; // the player has just reached it
    Choose(TheStall());
    CheckScreen("Rosa's stall");
    const int coins = MyAvatar().Money->Coin(), held = MyAvatar().GetStuffCount(offer->StuffRef);
    service->Fail("RoadShopItemBuyReq", Fault::Parse("late:1"));
    Tap(Place(1, "Buy"));
    // Pressed twice during one late response: an offer of 3 for 30 must cost 30 and bring 3, not
    // 60 and 6.
    Tap(Place(1, "Buy"));
    WaitUntilCalm();
    EXPECT_EQ(MyAvatar().Money->Coin(), coins - offer->Price);
    EXPECT_EQ(MyAvatar().GetStuffCount(offer->StuffRef), held + offer->Count);
    ShowAfterFlights("bought");
    // A staged refusal. The offer is still there on the service, so the next press on the same
    // place succeeds.
    service->Fail("RoadShopItemBuyReq", Fault::Parse("AlreadySoldOut*1"));
    Tap(Place(2, "Buy"));
    WaitForText("Somebody beat you to it");
    Choose(Place(2, "Buy"));
    EXPECT_EQ(OfferAt(2)->BuyerId(), player) << "the stall is still open";
    service->Fail("BlockAvatarListReq", Fault::Parse("late:4*1"));
    NetworkHelper::SendBlockAvatarList(); // the next purchase waits for its response
    Tap(Place(3, "Buy"));
    Back();
    // Going home and back loads Rosa's stall afresh, so the buyers checked below are those the
    // service has recorded.
    Visit(player);
    Visit(rosa);
    EXPECT_EQ(OfferAt(1)->BuyerId(), player);
    EXPECT_EQ(OfferAt(3)->BuyerId(), player) << "bought just before going home";
    FullGameTest::Skip(Hours(1));
    service->Pump(); // the stall now has other goods, but the client still shows the old ones
    // Sent directly, as a client with the old view would send it. It must be refused and not sell
    // the new goods in place 1 unseen.
    auto response = service->HandleRequestFrom(player, rosa, *Rules::Make<Orvo::RoadShopItemBuyReq>(1));
    EXPECT_EQ(ResultName(*response), "AlreadySoldOut");
    Visit(player);
}

TEST_F(RoadShopPlay, TheNpcsSellThingsForCoinsAndCrystals) {
    StartAtLevel(12, [] {
        Rules::Earn(Rules::Coin, 5000);
        Rules::Earn(Rules::Crystal, 100);
    });
    Visit(Rules::NpcTownId);
    Choose(TheStall());
    CheckScreen("the NPCs' stall");
    const int coins = MyAvatar().Money->Coin(), crystals = MyAvatar().Money->Crystal();
    // Place 1 costs coins and is sold at once. Place 7 costs crystals and takes a second press, so
    // its first press must leave the crystals alone.
    Choose(Place(1, "Buy"));
    EXPECT_LT(MyAvatar().Money->Coin(), coins);
    Tap(Place(7, "Buy"));
    EXPECT_EQ(MyAvatar().Money->Crystal(), crystals) << "it asks first";
    Choose(Place(7, "Buy"));
    EXPECT_LT(MyAvatar().Money->Crystal(), crystals);
    ShowAfterFlights("two bought");
    LeaveScreens();
    Visit(player);
    Visit(Rules::NpcTownId);
    // The NPCs' stall keeps its offers in a list of its own, so OfferAt doesn't help here. Index 0
    // is place 1.
    EXPECT_EQ(Data().Town->NpcRoadShopItems[0]->SellingState, Orvo::NpcTownRoadShopItemState::SoldOut);
    Visit(player);
}

TEST_F(RoadShopPlay, AVisitorAcceptsAGoodTrade) {
    constexpr int Potato = 20106; // from level 9 on: too early for Rosa
    StartAtLevel(TradeLevel, [] {
        for (int goods : {Milk, Wheat, Potato}) Rules::Gain(goods, 12);
    });
    service->Invite(rosa, player);
    WaitForText("Rosa has come to visit.");
    WaitUntilCalm();
    const int wheat = MyAvatar().GetStuffCount(Wheat);
    Tap(InstanceID{IdentifierType::Avatar, rosa});
    Choose(ActionButtonID::AvatarTrade);
    EXPECT_TRUE(Goods(Wheat).Object());
    // The player holds potatoes too, but goods that the visitor can't have at her level aren't on
    // the list.
    EXPECT_FALSE(Goods(Potato).Object());
    CheckScreen("a trade");
    ChooseFromBarn("Trade Widget", Milk);
    // Changes to what the player wants in return. The goods chosen next go to that side until the
    // other side is pressed again.
    Choose("Trade Widget/Child/Buy/Back");
    Choose("Trade Widget/Tab/0/Off");
    Choose(Goods(Wheat));
    CheckScreen("milk for wheat");
    Choose("Trade Widget/Child/Sell/Item"); // the player's side again
    Choose("Trade Widget/Child/Sell/Count/Plus");
    Tap("Trade Widget/Ok");
    WaitForText("Rosa can now accept your trade.");
    WaitUntilCalm();
    SkipTime(Minutes(2));
    WaitUntil("Rosa has accepted", [] { return OfferAt(1)->SellingState == Orvo::RoadShopItemState::SoldOut; });
    Choose(TheStall());
    CheckScreen("accepted");
    // A collection that is refused for lack of room must leave the trade in its place, so that it
    // can be collected later.
    service->Fail("RoadShopItemTradeCollectReq", Fault::Parse("OverflowStorage*1"));
    Choose(Place(1, "Buyer"));
    WaitForText("No Room in the Silo");
    LeaveScreens();
    Choose(TheStall());
    Choose(Place(1, "Buyer"));
    // Just one wheat: the count was raised on the player's side only.
    EXPECT_EQ(MyAvatar().GetStuffCount(Wheat), wheat + 1);
    LeaveScreens();

    service->Fail("RoadShopItemTradeSellReq", Fault::Parse("late:2*1"));
    for (int offers = 0; offers < 2; ++offers) { // the second screen opens before the first response
        Tap(InstanceID{IdentifierType::Avatar, rosa});
        Tap(ActionButtonID::AvatarTrade);
        Choose(Goods(Wheat));
        // The client may still take place 1 for free when the second trade is sent. That trade
        // must go to the next place and not replace the first.
        Tap("Trade Widget/Ok");
    }
    WaitUntilCalm();
    EXPECT_TRUE(OfferAt(2)) << "the first offer has taken the first slot";
}

TEST_F(RoadShopPlay, ATradeCanBeOfferedToAVisitorWhoHasLeft) {
    StartAtLevel(TradeLevel, [] { Rules::Gain(Milk, 12); });
    service->Invite(rosa, player);
    WaitForText("Rosa has come to visit.");
    SkipTime(Minutes(6));
    // With Rosa gone there is nobody to tap, so the trade has to start from the list of visitors
    // in the chat.
    WaitUntil("Rosa goes home", [this] { return !service->HasVisitor(); });
    WaitUntilCalm();
    Choose("Main HUD Widget/Chat");
    Choose("Chat Widget/Visitors");
    Choose("Chat Widget/Visitors/List/1");
    CheckScreen("she has left");
    Choose("Chat Widget/Trade/Go");
    ChooseFromBarn("Trade Widget", Milk);
    Choose("Trade Widget/Ok");
    SkipTime(Minutes(2));
    WaitUntil("Rosa has accepted", [] { return OfferAt(1)->SellingState == Orvo::RoadShopItemState::SoldOut; });
    LeaveScreens();
}

TEST_F(RoadShopPlay, AGuestAcceptsATradeThatIsReservedForThem) {
    constexpr int Potato = 20106, Plank = 21101, place = 6;
    // Tops the potatoes up to exactly 4: with 1 at the start, 3 are added. The trade then takes
    // the last ones, which brings up the question about seeds and leaves 0.
    StartAtLevel(TradeLevel, [] { Rules::Gain(Potato, 4 - Rules::OwnedCount(Rules::Stock::Stuff, Potato)); });
    const int planks = MyAvatar().GetStuffCount(Plank);
    // Acts as the player in Rosa's town: Me is the player, while Town is hers.
    service->ActAs(player, rosa, [] {
        Orvo::AvatarTownLoginVisitAck bags;
        Rules::Arrive(bags, /*isAnybodyThere=*/false); // stocks her stall for this hour
        // Looked up after the stall has been stocked, because place 6 has to hold an offer that
        // can be turned into a trade.
        auto trade = FindBy(Rules::Town().RoadShop->RoadShopItemList, &Orvo::RoadShopItem::SlotNo, int16_t(place));
        trade->StuffRef = Plank;
        trade->Count = 1;
        // Naming the player as the trader is what reserves the offer.
        trade->TraderInfo = Rules::InfoOf(player);
        trade->Nickname = Rules::Me().Nickname;
        trade->TradeItemRef = Potato;
        trade->TradeItemCount = 4;
    });
    Visit(rosa);
    Choose(TheStall());
    CheckScreen("a plank for me");
    Choose(Place(place, "Buy"));
    CheckScreen("for four potatoes");
    Choose("RoadShopItem Widget/Accept");
    WaitForText("last seeds");
    Choose("Crop Seed Confirm Widget/Yes");
    EXPECT_EQ(MyAvatar().GetStuffCount(Plank), planks + 1);
    EXPECT_EQ(MyAvatar().GetStuffCount(Potato), 0);
    ShowAfterFlights("accepted");
    LeaveScreens();

    // From here on Rosa acts for herself, so she needs the level for trades and a plank to offer.
    service->ActAs(rosa, rosa, [] {
        SetLevel(TradeLevel);
        Rules::Gain(Plank, 1);
    });
    auto asRosa = [&](const Record& request) { return ResultName(*service->HandleRequestFrom(rosa, rosa, request)); };
    // The accepted trade still takes up place 6. She has to collect it before she can offer
    // something there again.
    EXPECT_EQ(asRosa(*Rules::Make<Orvo::RoadShopItemTradeCollectReq>(place)), "Success");
    EXPECT_EQ(asRosa(*Rules::Make<Orvo::RoadShopItemTradeSellReq>(place, Plank, 1, player)), "Success");
    WaitForText("Rosa is offering you a trade");
    Choose(TheStall());
    Choose(Place(place, "Buy"));
    service->Fail("RoadShopItemTradeBuyReq", Fault::Parse("AlreadySoldOut*1")); // as if she had just taken it back
    Choose("RoadShopItem Widget/Accept");
    WaitForText("It is not there any more.");
    // The refusal was staged, so the trade can be opened once more. This time she really takes it
    // back, and the message must come without the player pressing anything.
    Choose(Place(place, "Buy"));
    EXPECT_EQ(asRosa(*Rules::Make<Orvo::RoadShopItemTradeRemoveReq>(place)), "Success");
    WaitForText("It is not there any more.");
    LeaveScreens();
    Visit(player);
}

TEST_F(RoadShopPlay, AnAdvertInThePaperLeadsToItsStall) {
    constexpr int PaperLevel = 9;
    StartAtLevel(PaperLevel, [] { Rules::Earn(Rules::Crystal, 100); });
    // Fetches the current paper at each call. A refresh puts another object in its place, so
    // comparing it with the one kept before shows whether there is a new paper.
    auto paper = [] { return Data().RoadShopAdvert->PaperItems; };
    Choose(Thing(IdentifierType::PostBox));
    Play(3);
    CheckScreen("the first pages");
    Choose("AdPaper Widget/Right");
    Play(1);
    CheckScreen("the last page");
    service->Fail("SpecialItemEventBuyReq", Fault::Parse("late:8*1"));
    for (bool again : {false, true}) {
        if (again) { // the purchase has closed the paper, but the response hasn't arrived yet
            Tap(Thing(IdentifierType::PostBox));
            Play(3);
            Tap("AdPaper Widget/Right");
            Play(1);
        }
        Tap(Labelled("50"));
        Tap(Labelled("50"));
    }
    // The price label disappears with the response, so this also waits for the late purchase.
    WaitUntil("the offer is sold out", [] { return !Labelled("50").Object(); });
    Choose("AdPaper Widget/Left");
    Play(1);
    auto before = paper();
    Tap("AdPaper Widget/Refresh/Button");
    Play(0.3f);
    CheckScreen("it asks for confirmation");
    Choose("AdPaper Widget/Refresh/Button");
    EXPECT_NE(paper(), before);
    Play(3);
    before = paper();
    // The connection breaks over a refresh that has been paid for, so the new paper must be there
    // after reconnecting.
    service->Fail("RoadShopAdvertPaperNowReq", Fault::Parse("cut*1"));
    Confirmed("AdPaper Widget/Refresh/Button");
    Play(2); // until a message appears
    Reconnect();
    Choose(Thing(IdentifierType::PostBox));
    Play(3);
    // Compares times and not objects, since reconnecting may load the same paper as a new object.
    EXPECT_GT(paper()->ExpireAt, before->ExpireAt) << "the player has paid for a new one";
    auto advert = paper()->ItemList[0];
    Press("AdPaper Widget/00/Back/0/Thing");
    Play(1);
    Release();
    WaitUntilCalm();
    EXPECT_EQ(Data().Town->ID, player) << "a long press only shows what it is";
    Tap("AdPaper Widget/00/Back/0/Thing");
    // The town can be missing on the way, so it is checked before its ID is read.
    WaitUntil("the player is in the seller's town", [=] { return Data().Town && Data().Town->ID == advert->SellerId; });
    ASSERT_TRUE(ReachesTown());
    // Started before the stall has opened by itself, to show that the opening waits for the basic
    // state and isn't lost.
    UIManager::Instance().ChangeState(New<UIStateBase>(UIState::Dialog));
    Play(1);
    EXPECT_EQ(State(), UIState::Dialog) << "the stall waits for the end of the talk";
    UIManager::Instance().ChangeToBasicState();
    WaitUntil("the stall opens", [] { return Spot("RoadShop Widget/List").Object(); });
    WaitUntilCalm();
    CheckScreen("the stall of the advert");
    // Found by its price, which the advert and the offer share.
    EXPECT_TRUE(FindBy(Data().Town->RoadShop->RoadShopItemList, &Orvo::RoadShopItem::Price, advert->Price));
    EXPECT_LT(DistanceTo(TheStall()), 5);
    LeaveScreens();
    Visit(player);
    EXPECT_GT(DistanceTo(TheStall()), 5) << "later journeys end where they should";
}

TEST_F(RoadShopPlay, AnAdvertWorksAgainAfterAFailedJourney) {
    constexpr int PaperLevel = 9;
    StartAtLevel(PaperLevel);
    auto follow = [&] {
        Choose(Thing(IdentifierType::PostBox));
        Play(3);
        Tap("AdPaper Widget/00/Back/0/Thing");
    };
    // One journey fails before it begins and the other on arrival, so both ways of giving up are
    // covered.
    for (auto [request, refusal] : {std::pair{"DSTownBookingReq", "OverflowBooking*1"}, // the player stays
             {"AvatarTownLoginVisitReq", "BadTownPermit*1"}}) {                         // the player is brought home
        service->Fail(request, Fault::Parse(refusal));
        follow();
        EXPECT_NE(WaitForResultCode(), 0);
        Confirm();
        ASSERT_TRUE(ReachesTown());
        Play(2);
        // The wish to open the stall must end with the failed journey. Otherwise it would open the
        // stall of the town the player ends up in, which is their own.
        EXPECT_EQ(State(), UIState::Normal) << "the player's own stall stays closed after " << refusal;
    }
    // Blocks the seller of the first advert, the one that follow presses.
    Data().BlockedAvatars.push_back(Data().RoadShopAdvert->PaperItems->ItemList[0]->SellerId);
    follow();
    EXPECT_FALSE(MyAvatar().WarpCtx) << "the player hasn't set out";
    Data().BlockedAvatars.clear();
    WaitUntilCalm();
    // The same advert once more: neither the failures nor the block may have left anything behind
    // that stops it.
    follow();
    WaitUntil("the stall opens", [] { return Spot("RoadShop Widget/List").Object(); });
    EXPECT_NE(Data().Town->ID, player);
    LeaveScreens();
    Visit(player);
}
