/*
 * Tests trade at the road shop: selling for coins, swapping goods, advertising, and the offers of
 * simulated neighbours and of the NPC town. The fixture prepares a host and a guest, whose
 * requests go to the same service, so goods pass from the host's stock through the stall into the
 * guest's. Stocks and coins are mostly read by acting as their owner rather than taken from the
 * responses, which shows what was really stored. Waiting is done by moving the service's clock,
 * and what simulated players have bought is looked up after the host has entered the town again.
 */
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/friend.h"
#include "protocol/login.h"
#include "protocol/road_shop.h"
#include "protocol/storage.h"
#include "services/rule_test.h"
#include "services/rules/shops/stalls.h"
#include <set>

namespace Rules {
class RoadShopRulesTest : public RuleTest {
protected:
    static constexpr int Wheat = 20101, Corn = 20102;
    static constexpr int64_t guest = player + 10000;

    // The base class has already created the host, so only the guest is created here. Level 10 is
    // enough for sales but one too low for swaps, and a test below relies on that refusal. The
    // guest's corn is there to pay for a swap.
    RoadShopRulesTest() {
        AtHome([] {
            Me().AvatarLevel->Level = 10;
            Earn(Coin, 1000);
            Earn(Crystal, 100);
        });
        service->ActAs(guest, guest, [] {
            CreatePlayer();
            Me().AvatarLevel->Level = 10;
            Earn(Coin, 1000);
            GainEvenIfFull(Corn, 10);
        });
    }
    // The guest acts in the host's town, so slot numbers mean the host's stall.
    std::string AsGuest(Ref<Record> request) {
        return ResultName(*service->HandleRequestFrom(guest, player, *request));
    }
    // The price is for the whole lot, not for one piece.
    static Ref<Record> Sale(int slotNo, int count, int price, bool advertised = false) {
        return Make<RoadShopItemSellReq>(slotNo, int(Wheat), count, price,
            advertised ? RoadShopItemAdvertState::Advert : RoadShopItemAdvertState::None);
    }
    static int PriceOfWheat(int count) { return Row<Blueprint::Stuff>(Wheat)->Price * count; }
    // Counts these goods of both players, including those in the stall.
    int AllOf(int goods) {
        // An offer that isn't sold still holds its own goods. After a swap it holds the goods
        // received until they are collected, while its own are already in the guest's stock. When
        // 2 wheat are swapped for 4 corn, the stall thus counts first as 2 wheat and then as 4
        // corn.
        int all = 0;
        AtHome([&] {
            all += OwnedCount(Stock::Stuff, goods);
            // Without a stall this leaves just the lambda; the guest's stock is still added below.
            if (!Town().RoadShop) return;
            for (auto& offer : Town().RoadShop->RoadShopItemList) {
                bool isSold = offer->SellingState == RoadShopItemState::SoldOut;
                if (!isSold && offer->StuffRef == goods) all += offer->Count;
                if (isSold && offer->TradeItemRef == goods) all += offer->TradeItemCount;
            }
        });
        service->ActAs(guest, guest, [&] { all += OwnedCount(Stock::Stuff, goods); });
        return all;
    }
    // Reads the stored purse without an arrival, so that asking changes nothing.
    int Coins(int64_t who = player) {
        int coins = 0;
        service->ActAs(who, who, [&] { coins = Me().AvatarMoney->Coin; });
        return coins;
    }
};

TEST_F(RoadShopRulesTest, GoodsAreInOnePlaceOnlyAndPaidOnce) {
    // All of these are noted before the first sale, since every later check compares with them.
    const int wheat = AllOf(Wheat), price = PriceOfWheat(3), coins = Coins(), coinsOfGuest = Coins(guest);
    // Checks the total after each step, refused ones included, so wheat that is doubled or lost is
    // noticed at the step that caused it.
    auto play = [&](const std::string& result, const std::string& expected) {
        EXPECT_EQ(result, expected);
        EXPECT_EQ(AllOf(Wheat), wheat) << expected;
    };
    play(ResultOf(Sale(1, 3, price)), "Success");
    play(ResultOf(Sale(1, 3, price)), "BadSlotNo");
    play(ResultOf(Make<RoadShopItemRemoveReq>(1)), "Success");
    play(ResultOf(Make<RoadShopItemRemoveReq>(1)), "BadSlotNo");
    play(ResultOf(Sale(1, 3, price)), "Success");
    play(ResultOf(Make<RoadShopItemIncomeCollectReq>(1)), "NotYetSoldOut");
    play(AsGuest(Make<RoadShopItemBuyReq>(1)), "AlreadySoldOut"); // the guest may mean the previous goods
    // A fresh offer is protected from buyers for a moment. After two seconds the same request
    // succeeds.
    service->Skip(Seconds(2));
    play(AsGuest(Make<RoadShopItemBuyReq>(1)), "Success");
    play(AsGuest(Make<RoadShopItemBuyReq>(1)), "AlreadySoldOut");
    play(ResultOf(Make<RoadShopItemRemoveReq>(1)), "AlreadySoldOut");
    Enter();
    play(ResultOf(Make<RoadShopItemIncomeCollectReq>(1)), "Success");
    play(ResultOf(Make<RoadShopItemIncomeCollectReq>(1)), "BadSlotNo");
    // The steps above repeat the purchase and the collection. The price must still have moved
    // exactly once, out of one purse and into the other.
    EXPECT_EQ(Coins() - coins, price);
    EXPECT_EQ(coinsOfGuest - Coins(guest), price);
}

TEST_F(RoadShopRulesTest, ATradeIsForOnePlayerAndWaitsForThem) {
    constexpr int64_t nobody = 77;
    // Swaps need level 11, one more than the fixture gives.
    AtHome([] { Me().AvatarLevel->Level = 11; });
    const int wheat = AllOf(Wheat), corn = AllOf(Corn);
    // Offers 2 wheat for 4 corn to one particular player.
    auto offerTo = [&](int64_t trader) {
        return ResultOf(Make<RoadShopItemTradeSellReq>(1, int(Wheat), 2, trader, int(Corn), 4));
    };
    // An unknown player, the host and the NPC town can't be the partner. These come first, because
    // the accepted offer then occupies slot 1.
    for (int64_t trader : {nobody, player, NpcTownId}) EXPECT_EQ(offerTo(trader), "BadTraderId");
    EXPECT_EQ(offerTo(guest), "Success");
    EXPECT_EQ(AsGuest(Make<RoadShopItemBuyReq>(1)), "BadTraderId") << "it has no price";
    EXPECT_EQ(AsGuest(Make<RoadShopItemTradeBuyReq>(1)), "Success");
    // A swap brings goods instead of coins, so it has a request of its own for collecting.
    EXPECT_EQ(ResultOf(Make<RoadShopItemIncomeCollectReq>(1)), "BadSlotNo");
    EXPECT_EQ(ResultOf(Make<RoadShopItemTradeCollectReq>(1)), "Success");
    EXPECT_EQ(AllOf(Wheat), wheat);
    EXPECT_EQ(AllOf(Corn), corn);
}

TEST_F(RoadShopRulesTest, RequestsRejectedByTheStallCostNothing) {
    // This offer fills slot 1 and starts the waiting time for adverts. The cases about the waiting
    // time, the repeated advert and buying from oneself need it.
    ASSERT_EQ(ResultOf(Sale(1, 1, PriceOfWheat(1), /*advertised=*/true)), "Success");
    ExpectRefusals({
        {Sale(2, 3, 10 * PriceOfWheat(3)), "BadItemPrice"},
        {Sale(2, 3, 0), "BadItemPrice"},
        {Sale(2, 11, PriceOfWheat(11)), "BadItemCount"},
        {Sale(5, 1, PriceOfWheat(1)), "BadSlotNo"},
        {Sale(2, 1, PriceOfWheat(1), /*advertised=*/true), "BadAdvertCoolTime"},
        {Make<RoadShopItemAdvertReq>(1), "AlreadyAdvert"},
        {Make<RoadShopItemTradeSellReq>(2, int(Wheat), 1, guest, int(Corn), 1), "BadAvatarLevel"},
        {Make<RoadShopItemBuyReq>(1), "BadTownPermit"},
        {Make<RoadShopNoticeModifyReq>(std::string(41, 'a')), "BadUnicodeLength"},
    });
    // From here on, two of the refused sales are repeated after their obstacle is removed: first
    // the waiting time, then the missing fifth slot. Their success shows that nothing else was
    // wrong with them.
    EXPECT_EQ(ResultOf(Make<RoadShopAdvertCoolTimeSkipReq>()), "Success");
    EXPECT_EQ(ResultOf(Sale(2, 1, PriceOfWheat(1), /*advertised=*/true)), "Success");
    EXPECT_EQ(ResultOf(Make<RoadShopCapacityIncreaseReq>()), "Success");
    EXPECT_EQ(ResultOf(Sale(5, 1, PriceOfWheat(1))), "Success");
}

TEST_F(RoadShopRulesTest, GuestsSeeWhenExistingGoodsAreAdvertised) {
    std::map<int, Ref<RoadShopItem>> seen; // keyed by slot, as the guest's client stores them
    service->PutIntoTown(guest, player, [&](Ref<Record> message) {
        auto notice = As<RoadShopChangeNoti>(message);
        // Other messages reach the guest too; for those the loop runs over an empty list.
        for (auto& change : notice ? notice->RoadShopChangeList : New<List<Ref<RoadShopChangeBase>>>()) {
            // The removal must be applied before the addition, and try_emplace keeps what a slot
            // already has. If the service sent an advertised offer without first removing the old
            // one, the guest would go on seeing it without its advert.
            if (auto remove = change->RoadShopChangeItemRemove) seen.erase(remove->SlotNo);
            if (auto add = change->RoadShopChangeItemAdd) seen.try_emplace(add->NewItem->SlotNo, add->NewItem);
        }
    });
    ASSERT_EQ(ResultOf(Sale(1, 3, PriceOfWheat(3))), "Success");
    ASSERT_EQ(ResultOf(Make<RoadShopItemAdvertReq>(1)), "Success");
    // Indexing inserts an empty reference when the slot is missing, so this must be checked before
    // the next line reads from it.
    ASSERT_TRUE(seen[1]);
    EXPECT_EQ(seen[1]->AdvertState, RoadShopItemAdvertState::Advert);
}

TEST_F(RoadShopRulesTest, SimulatedPlayersBuyCheapOffersFirstAndCropsOneByOne) {
    constexpr int milk = 20111;
    // Enters the town first and then joins the numbers of the sold slots in the order of the
    // stall, so "23" means slots 2 and 3.
    auto sold = [&] {
        Enter();
        std::string places;
        AtHome([&] {
            for (auto& offer : Town().RoadShop->RoadShopItemList)
                if (offer->SellingState == RoadShopItemState::SoldOut) places += std::to_string(offer->SlotNo);
        });
        return places;
    };
    AtHome([] { Gain(milk, 4); });
    const int price = Row<Blueprint::Stuff>(milk)->Price;
    // A fifth above the usual price. It multiplies before dividing to keep the fraction: at a
    // price of 10, two pieces cost 2 * 10 * 12 / 10 = 24 instead of 20.
    ASSERT_EQ(ResultOf(Make<RoadShopItemSellReq>(1, milk, 2, 2 * price * 12 / 10)), "Success");
    ASSERT_EQ(ResultOf(Make<RoadShopItemSellReq>(2, milk, 2, 2 * price)), "Success");
    ASSERT_EQ(ResultOf(Sale(3, 1, PriceOfWheat(1))), "Success");
    ASSERT_EQ(ResultOf(Sale(4, 1, PriceOfWheat(1))), "Success");
    // The checks are made 9, 11, 61 and 301 minutes after the offers. The second wheat offer is
    // still there after an hour, although it costs the same as the first, because crops go one at
    // a time.
    service->Skip(Minutes(9));
    EXPECT_EQ(sold(), "");
    service->Skip(Minutes(2));
    EXPECT_EQ(sold(), "23") << "the milk at its own price, and the first of the wheat";
    service->Skip(Minutes(50));
    EXPECT_EQ(sold(), "123") << "the offer at a higher price is sold after an hour";
    service->Skip(Hours(4));
    EXPECT_EQ(sold(), "1234");
    const std::string before = State();
    // Entering again at the same moment must not sell or change anything further.
    Enter();
    EXPECT_EQ(State(), before) << "nothing is due";
}

TEST_F(RoadShopRulesTest, AdvertisedGoodsAreOnlyBoughtByPeopleWhoMayComeToTheStall) {
    constexpr int64_t lina = 40001; // her level is too low
    // Everybody else is blocked, so none of the simulated players can be the buyer.
    for (auto& person : SimulatedPlayers())
        if (person.id != lina) Ask(Make<BlockAvatarAddReq>(person.id));
    ASSERT_EQ(ResultOf(Sale(1, 1, PriceOfWheat(1), /*advertised=*/true)), "Success");
    service->Skip(Hours(1));
    auto offer = Enter()->TownBag->RoadShop->RoadShopItemList[0];
    EXPECT_EQ(offer->SellingState, RoadShopItemState::SoldOut);
    // The advertised goods are sold all the same, but to a buyer without an id, so the host isn't
    // led to somebody who couldn't have come.
    EXPECT_EQ(offer->BuyerId(), 0) << offer->Nickname;
}

TEST_F(RoadShopRulesTest, EachAdvertLeadsToItsOfferEvenInTheNextHour) {
    service->Skip(Minutes(55));
    auto paper = Ask<RoadShopAdvertPaperAck>(Make<RoadShopAdvertPaperReq>())->AdvertPaper;
    ASSERT_EQ(int(paper->ItemList.size()), 12);
    // The paper ends with the clock hour, not an hour after it was asked for: one from 10:55 would
    // end at 11:00.
    AtHome([&] { EXPECT_EQ(paper->ExpireAt, StartOfHour(Now()) + Hours(1)) << "then everything in it is sold"; });
    // The first pass runs while the paper is valid, the second an hour later. The offers must
    // still be in their stalls then, but sold.
    for (auto state : {RoadShopItemState::Selling, RoadShopItemState::SoldOut}) {
        for (auto& advert : paper->ItemList) {
            // The seller's town has to exist before the player can enter it.
            service->ActAs(advert->SellerId, advert->SellerId, CreatePlayer);
            auto stall = Enter(advert->SellerId)->TownBag->RoadShop;
            EXPECT_TRUE(std::ranges::any_of(stall->RoadShopItemList,
                [&](auto& offer) {
                    return offer->StuffRef == advert->StuffRef && offer->Price == advert->Price &&
                           offer->Count == advert->Count && offer->SellingState == state;
                }))
                << advert->Nickname << ", " << Name(state);
        }
        service->Skip(Hours(1));
    }
}

TEST_F(RoadShopRulesTest, ANewPaperHasOtherAdvertsAndCostsCrystalsBeforeItsTime) {
    // Describes an advert by its seller, goods and price. Sets make the comparison independent of
    // the order in the paper.
    auto adverts = [](const RoadShopAdvertPaper& paper) {
        std::set<std::tuple<int64_t, int, int>> all;
        for (auto& advert : paper.ItemList) all.insert({advert->SellerId, advert->StuffRef, advert->Price});
        return all;
    };
    auto crystals = [&] {
        int held = 0;
        AtHome([&] { held = Me().AvatarMoney->Crystal; });
        return held;
    };
    // There is no paper yet that could be replaced early, so even the right price is refused.
    EXPECT_EQ(ResultOf(Make<RoadShopAdvertPaperNowReq>(9)), "BadAdvertPaperExpireAt");
    auto first = Ask<RoadShopAdvertPaperAck>(Make<RoadShopAdvertPaperReq>())->AdvertPaper;
    // Asking again within the same hour returns the same paper.
    EXPECT_EQ(adverts(*Ask<RoadShopAdvertPaperAck>(Make<RoadShopAdvertPaperReq>())->AdvertPaper), adverts(*first));
    const int before = crystals();
    // The request names the price that the player has seen. A wrong one is refused, while 9 is
    // accepted below.
    EXPECT_EQ(ResultOf(Make<RoadShopAdvertPaperNowReq>(0)), "BadCrystalCost");
    auto second = Ask<RoadShopAdvertPaperNowAck>(Make<RoadShopAdvertPaperNowReq>(9))->AdvertPaper;
    EXPECT_LT(crystals(), before);
    // A single advert that appears in both papers is enough to fail.
    for (auto& advert : adverts(*first)) EXPECT_FALSE(adverts(*second).contains(advert));
    // With all simulated players blocked there are no sellers left, and the next paper must be
    // empty.
    for (auto& person : SimulatedPlayers()) Ask(Make<BlockAvatarAddReq>(person.id));
    EXPECT_TRUE(
        OrEmpty(Ask<RoadShopAdvertPaperNowAck>(Make<RoadShopAdvertPaperNowReq>(9))->AdvertPaper->ItemList).empty())
        << "they are blocked";
}

TEST_F(RoadShopRulesTest, TheNpcsHaveDifferentOffersForEachPlayerAndAlwaysMaterials) {
    // Lets the given player arrive in the NPC town and takes the list from the bags, as the offers
    // depend on who is visiting.
    auto offers = [&](int64_t who) {
        List<Ref<NpcTownRoadShopItem>> list;
        service->ActAs(who, NpcTownId, [&] {
            AvatarTownLoginVisitAck bags;
            Arrive(bags, /*isAnybodyThere=*/false);
            list = bags.TownBag->NpcTownRoadShopItemList;
        });
        return list;
    };
    // The NPC town is created once, before anybody visits it.
    service->ActAs(NpcTownId, NpcTownId, CreatePlayer);
    auto buy = [&](int slotNo) {
        return ResultName(*service->HandleRequestFrom(player, NpcTownId, *Make<NpcTownRoadShopItemBuyReq>(slotNo)));
    };
    // Moves on an hour after each pass, so the rules are checked for twelve hours in a row and not
    // just for one lucky selection.
    for (int hours = 0; hours < 12; ++hours, service->Skip(Hours(1))) {
        auto list = offers(player);
        ASSERT_EQ(int(list.size()), 8);
        int forLand = 0, materials = 0, forCrystals = 0;
        for (auto& offer : list) {
            // Offers that aren't goods have no row here. They count for the crystals but are left
            // out of the other sums.
            auto goods =
                offer->ItemType == NpcTownRoadShopItemType::Stuff ? Row<Blueprint::Stuff>(offer->ItemRef) : nullptr;
            forCrystals += offer->MoneyType == NpcTownRoadShopItemMoneyType::Crystal;
            if (!goods) continue;
            EXPECT_GE(offer->Price, 2 * goods->Price * offer->ItemCount) << goods->Name;
            forLand += goods->Rare != Blueprint::StuffRare::Undefined;
            materials += goods->Exp == 0;
        }
        // One good can count both for the land and as a material. More materials than goods for
        // land therefore means that at least one is a material without rarity.
        EXPECT_TRUE(forLand > 0 && materials > forLand && forCrystals == 2) << hours;
    }
    // The loop ended by moving the clock, so the player visits once more to get this hour's offers
    // before buying.
    offers(player);
    EXPECT_EQ(buy(1), "Success");
    EXPECT_EQ(buy(1), "AlreadySoldOut");
    EXPECT_EQ(offers(player)[0]->SellingState, NpcTownRoadShopItemState::SoldOut);
    // The same slot is still for sale to the guest, as a purchase concerns the buyer's own list
    // alone.
    EXPECT_EQ(offers(guest)[0]->SellingState, NpcTownRoadShopItemState::Selling);
}

TEST_F(RoadShopRulesTest, NeighboursSometimesReserveAMaterialForAGuest) {
    const int64_t mei = Neighbours[2];
    AtHome([] {
        constexpr int potatoes = 20106;
        Me().AvatarLevel->Level = 11;
        GainEvenIfFull(potatoes, 10);
    });
    service->ActAs(mei, mei, CreatePlayer);
    Ref<RoadShopItem> trade;
    // Looks at the town now and then once per hour, 99 times at most, until an offer is reserved
    // for the player. The first pass doesn't move the clock.
    for (int hour = 0; hour < 100 && !trade; ++hour) {
        if (hour > 0) service->Skip(Hours(1));
        auto town = Enter(mei);
        for (auto& offer : town->TownBag->RoadShop->RoadShopItemList)
            if (offer->TraderId() == player) trade = offer;
    }
    ASSERT_TRUE(trade);
    auto worth = [](int goods, int count) { return Row<Blueprint::Stuff>(goods)->Price * count; };
    // What the neighbour asks for is worth at least twice what they give, measured by the usual
    // prices.
    EXPECT_GE(worth(trade->TradeItemRef, trade->TradeItemCount), 2 * worth(trade->StuffRef, trade->Count));
    // Hands the player the goods asked for, so the swap can't fail for lack of them.
    AtHome([&] { GainEvenIfFull(trade->TradeItemRef, trade->TradeItemCount); });
    auto accept = [&] {
        return ResultName(*service->HandleRequestFrom(player, mei, *Make<RoadShopItemTradeBuyReq>(trade->SlotNo)));
    };
    EXPECT_EQ(accept(), "Success");
    EXPECT_EQ(accept(), "AlreadySoldOut");
}
}
