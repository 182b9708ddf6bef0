#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/road_shop.h"
#include "protocol/storage.h"
#include "services/rule_test.h"

namespace Rules {
class RoadShopRulesTest : public RuleTest {
protected:
    static constexpr int Wheat = 20101, Corn = 20102;
    static constexpr int64_t guest = player + 10000;

    RoadShopRulesTest() {
        AtHome([] {
            Me().AvatarLevel->Level = 10;
            Earn(Coin, 1000);
            Earn(Crystal, 100);
        });
        service->ActAs(guest, guest, [] {
            Settle();
            Me().AvatarLevel->Level = 10;
            Earn(Coin, 1000);
            GainEvenIfFull(Corn, 10);
        });
    }
    std::string AsGuest(Ref<Record> request) { return ResultName(*service->Play(guest, player, *request)); }
    static Ref<Record> Sale(int slotNo, int count, int price, bool advertised = false) {
        return Make<RoadShopItemSellReq>(slotNo, int(Wheat), count, price,
            advertised ? RoadShopItemAdvertState::Advert : RoadShopItemAdvertState::None);
    }
    static int PriceOfWheat(int count) { return Row<Blueprint::Stuff>(Wheat)->Price * count; }
    // Of both players, and of what is still to be had at the stall.
    int AllOf(int goods) {
        int all = 0;
        AtHome([&] {
            all += Held(Stock::Stuff, goods);
            if (!Town().RoadShop) return;
            for (auto& offer : Town().RoadShop->RoadShopItemList) {
                bool isSold = offer->SellingState == RoadShopItemState::SoldOut;
                if (!isSold && offer->StuffRef == goods) all += offer->Count;
                if (isSold && offer->TradeItemRef == goods) all += offer->TradeItemCount;
            }
        });
        service->ActAs(guest, guest, [&] { all += Held(Stock::Stuff, goods); });
        return all;
    }
    int Coins(int64_t who = player) {
        int coins = 0;
        service->ActAs(who, who, [&] { coins = Me().AvatarMoney->Coin; });
        return coins;
    }
};

TEST_F(RoadShopRulesTest, GoodsAreInOnePlaceOnlyAndPaidOnce) {
    const int wheat = AllOf(Wheat), price = PriceOfWheat(3), coins = Coins(), coinsOfGuest = Coins(guest);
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
    play(AsGuest(Make<RoadShopItemBuyReq>(1)), "Success");
    play(AsGuest(Make<RoadShopItemBuyReq>(1)), "AlreadySoldOut");
    play(ResultOf(Make<RoadShopItemRemoveReq>(1)), "AlreadySoldOut");
    Enter();
    play(ResultOf(Make<RoadShopItemIncomeCollectReq>(1)), "Success");
    play(ResultOf(Make<RoadShopItemIncomeCollectReq>(1)), "BadSlotNo");
    EXPECT_EQ(Coins() - coins, price);
    EXPECT_EQ(coinsOfGuest - Coins(guest), price);
}

TEST_F(RoadShopRulesTest, ATradeIsForOneVisitorWhoIsThere) {
    const int wheat = AllOf(Wheat), corn = AllOf(Corn);
    auto offer = Make<RoadShopItemTradeSellReq>(1, int(Wheat), 2, int64_t(guest), int(Corn), 4);
    EXPECT_EQ(ResultOf(offer), "BadTraderId");
    service->Put(guest, player);
    EXPECT_EQ(ResultOf(offer), "Success");
    EXPECT_EQ(AsGuest(Make<RoadShopItemBuyReq>(1)), "BadTraderId") << "it has no price";
    EXPECT_EQ(AsGuest(Make<RoadShopItemTradeBuyReq>(1)), "Success");
    EXPECT_EQ(ResultOf(Make<RoadShopItemIncomeCollectReq>(1)), "BadSlotNo");
    EXPECT_EQ(ResultOf(Make<RoadShopItemTradeCollectReq>(1)), "Success");
    EXPECT_EQ(AllOf(Wheat), wheat);
    EXPECT_EQ(AllOf(Corn), corn);
}

TEST_F(RoadShopRulesTest, WhatTheStallRefusesCostsNothing) {
    ASSERT_EQ(ResultOf(Sale(1, 1, PriceOfWheat(1), /*advertised=*/true)), "Success");
    std::string before = State();
    std::pair<Ref<Record>, std::string> cases[] = {
        {Sale(2, 3, 10 * PriceOfWheat(3)), "BadItemPrice"},
        {Sale(2, 3, 0), "BadItemPrice"},
        {Sale(2, 11, PriceOfWheat(11)), "BadItemCount"},
        {Sale(5, 1, PriceOfWheat(1)), "BadSlotNo"},
        {Sale(2, 1, PriceOfWheat(1), /*advertised=*/true), "BadAdvertCoolTime"},
        {Make<RoadShopItemAdvertReq>(1), "AlreadyAdvert"},
        {Make<RoadShopItemBuyReq>(1), "BadTownPermit"},
        {Make<RoadShopNoticeModifyReq>(std::string(41, 'a')), "BadUnicodeLength"},
    };
    for (auto& [request, result] : cases) {
        EXPECT_EQ(ResultOf(request), result);
        EXPECT_EQ(State(), before) << result;
    }
    EXPECT_EQ(ResultOf(Make<RoadShopAdvertCoolTimeSkipReq>()), "Success");
    EXPECT_EQ(ResultOf(Sale(2, 1, PriceOfWheat(1), /*advertised=*/true)), "Success");
    EXPECT_EQ(ResultOf(Make<RoadShopCapacityIncreaseReq>()), "Success");
    EXPECT_EQ(ResultOf(Sale(5, 1, PriceOfWheat(1))), "Success");
}
}
