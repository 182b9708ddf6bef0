/*
 * Plays through orders for goods, on the board, in boxes and for Willow, by sending requests and
 * comparing their results with the stored records. A test first sets the level, since requests
 * below it are refused, and then enters the town or opens the board so that there are orders.
 * Goods are put into storage directly, an order is supplied, and its reward is collected in a
 * second request, before which the board accepts no other delivery. Records are read and changed
 * inside AtHome, in the player's turn, while requests are sent outside it.
 */
#include "protocol/achievement.h"
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/farm.h"
#include "protocol/money.h"
#include "protocol/order.h"
#include "protocol/town.h"
#include "records.h"
#include "services/rule_test.h"
#include "services/rules/calendar.h"
#include "services/rules/orders/goods.h"
#include "state/orders/board_order_data.h"
#include <cmath>
#include <map>
#include <set>

namespace Rules {
class OrderRulesTest : public RuleTest {
protected:
    // A delivered order leaves its slot, and its reward waits in slot 99 until it is collected,
    // whichever slot it came from.
    static constexpr int Wheat = 20101, SpecialSlot = 1, DeliveredSlot = 99;

    // Works only within a turn, because it reads Me(). Callers use the result at once, so the slot
    // has to exist.
    static Ref<BoardOrderItem> OrderIn(int slot) {
        return Find(Me().BoardOrderItemList, &BoardOrderItem::SlotNo, slot);
    }
    void HoldWhatIsAskedFor(int slot) {
        AtHome([=] {
            // The storage of a test player may be too small for an order, and its limit isn't what
            // is tested.
            for (auto& goods : OrderIn(slot)->MaterialList) GainEvenIfFull(goods->ItemRef, goods->Count);
        });
    }
    // Supplies the order and leaves the reward waiting. The goods are given first, so a refusal
    // has another reason than missing goods.
    std::string Deliver(int slot) {
        HoldWhatIsAskedFor(slot);
        return ResultOf(Make<BoardOrderItemSupplyReq>(slot));
    }
    // Completes an order, so that the next can be delivered. If the supply is refused, that result
    // is returned and nothing is collected.
    std::string DeliverAndCollect(int slot) {
        auto result = Deliver(slot);
        return result == "Success" ? ResultOf(Make<BoardOrderItemCollectReq>(int(DeliveredSlot))) : result;
    }
    int Crystals() {
        int crystals = 0;
        AtHome([&] { crystals = Me().AvatarMoney->Crystal; });
        return crystals;
    }
};

TEST_F(OrderRulesTest, RequestsRejectedByTheBoardCostNothing) {
    ExpectRefusals({{Make<BoardOrderOpenReq>(), "BadAvatarLevel"}});
    BeOfLevel(4);
    auto opened = Ask<BoardOrderOpenAck>(Make<BoardOrderOpenReq>());
    EXPECT_EQ(opened->BoardOrderChangeList.size(), 2u) << "the allowance, and the orders";
    ExpectRefusals({
        {Make<BoardOrderItemSupplyReq>(9), "BadSlotNo"},
        {Make<BoardOrderItemSupplyReq>(4), "UnderflowMaterial"},
        {Make<BoardOrderItemCollectReq>(4), "NoOrderItemReward"},
        {Make<BoardOrderItemSkipCoolTimeReq>(4), "BadOrderItemState"},
    });
    EXPECT_EQ(ResultOf(Make<BoardOrderItemSupplyReq>(2)), "Success") << "a new player has the first order's goods";
    // The goods are there, so what is refused is a second delivery while the first reward waits.
    HoldWhatIsAskedFor(3);
    ExpectRefusals({{Make<BoardOrderItemSupplyReq>(3), "WaitForCollectReward"}});
    EXPECT_EQ(ResultOf(Make<BoardOrderItemCollectReq>(int(DeliveredSlot))), "Success");
    ExpectRefusals({{Make<BoardOrderItemCollectReq>(int(DeliveredSlot)), "NoOrderItemReward"}});
    // A rejected order starts a waiting time. Its slot can't be supplied meanwhile, even with the
    // goods in storage.
    ASSERT_EQ(ResultOf(Make<BoardOrderItemRefuseReq>(3)), "Success");
    HoldWhatIsAskedFor(3);
    ExpectRefusals({{Make<BoardOrderItemSupplyReq>(3), "BadOrderItemState"}});
}

TEST_F(OrderRulesTest, OnlyNewPlayersStartWithSmallOrders) {
    BeOfLevel(20);
    Enter();
    int value = 0;
    AtHome([&] {
        // Slot 2 is the first ordinary one, whose goods a new player already has. At level 20 it
        // must be worth the usual minimum.
        for (auto& goods : OrderIn(SpecialSlot + 1)->MaterialList)
            value += goods->Count * Row<Blueprint::Stuff>(goods->ItemRef)->OrderValue;
    });
    EXPECT_GE(value, Row<Blueprint::BoardOrderLevel>(20)->ValueMin);
}

TEST_F(OrderRulesTest, OrdersNeedOnlyGoodsThatThePlayerCanMake) {
    enum Factories { FeedMixer = 1011, Bakery, Dairy, SugarMill, Kitchen };
    BeOfLevel(30);
    // Replaces the factories of the town by the given ones and collects which products are asked
    // for in 1000 orders. That many picks are needed for rare products to turn up; the fixed seed
    // makes the result repeatable.
    auto isAskedFor = [&](std::set<int> factories) {
        std::set<std::string> products;
        AtHome([&] {
            MyTown().FactoryList.clear();
            for (int kind : factories) Add(MyTown().FactoryList, Make<Factory>(0, kind))->State = FactoryState::Normal;
            std::mt19937 dice(1);
            for (int i = 0; i < 1000; ++i)
                for (auto& item : PickOrderGoods(MyId(), {&Blueprint::Stuff::BoardOrder, 4, 300, 720}, dice)) {
                    // Goods without a recipe, such as crops, don't depend on a factory and are
                    // left out of the comparison.
                    if (Row<Blueprint::FactoryRecipe>(item->ItemRef))
                        products.insert(Row<Blueprint::Stuff>(item->ItemRef)->Name);
                    EXPECT_LE(item->Count, 24) << Row<Blueprint::Stuff>(item->ItemRef)->Name;
                }
        });
        return products;
    };
    using Names = std::set<std::string>;
    EXPECT_EQ(isAskedFor({FeedMixer, Bakery}), (Names{"Bread", "Flour"})) << "there are no animals either";
    // A product needs its own factory and the sources of its ingredients. Popcorn, sugar and syrup
    // come with the sugar mill; nothing from the bakery may appear.
    EXPECT_EQ(isAskedFor({FeedMixer, SugarMill, Kitchen}),
        (Names{"Flour", "Fries", "Popcorn", "Salad", "Sugar", "Sushi", "Syrup"}));
    EXPECT_EQ(isAskedFor({SugarMill, Bakery}), (Names{"Bread", "Popcorn", "Sugar", "Syrup"}))
        << "a pie needs flour, which needs the feed mixer";
}

TEST_F(OrderRulesTest, UnfilledOrdersAreReplacedOnTheFourthDay) {
    BeOfLevel(20);
    auto orders = [this](int64_t town = player) {
        std::string all;
        auto me = Enter(town)->AvatarBag;
        for (auto& order : me->BoardOrderItemList) all += Text(*order);
        return all;
    };
    auto third = [this] {
        std::string text;
        AtHome([&] { text = Text(*OrderIn(3)); });
        return text;
    };
    TimeSpan untilEvening;
    // Starts at 23:00, because the rule is about days and not hours, and shortly before midnight
    // the two differ most.
    AtHome([&] { untilEvening = StartOfDay(DayNo() + 1) + Hours(23) - Now(); });
    service->Skip(untilEvening);
    // orders() enters the town, which creates the orders. third() looks one of them up, so it has
    // to come second.
    const std::string first = orders(), ready = third();
    HoldWhatIsAskedFor(3);
    // From 23:00 this leads to 01:00, four dates later but only 74 hours on. The orders must still
    // be the same.
    service->Skip(Days(3) + Hours(2));
    EXPECT_EQ(orders(), first) << "the player comes every evening, and may be working on them past midnight";
    service->Skip(Days(1));
    // Has to come before the visit at home below, which replaces the orders.
    EXPECT_EQ(orders(Neighbours[0]), first) << "the player may be out to buy goods";
    const std::string next = orders();
    EXPECT_NE(next, first);
    EXPECT_EQ(third(), ready) << "the player has its goods";
    // The replacement happens once; entering again the same day changes nothing.
    EXPECT_EQ(orders(), next);
}

TEST_F(OrderRulesTest, HardlyAnyBoardHasTwoEqualOrders) {
    constexpr int64_t veteran = player + 1;
    constexpr int boards = 100;
    int withTwins = 0;
    service->ActAs(veteran, veteran, CreateGrownPlayer);
    for (int i = 0; i < boards; ++i) {
        // Fills the board, which is emptied at the end of each round so that the next request
        // makes new orders.
        service->HandleRequestFrom(veteran, veteran, *New<BoardOrderOpenReq>());
        service->ActAs(veteran, veteran, [&] {
            std::set<std::string> orders;
            bool hasTwins = false;
            for (auto& order : Me().BoardOrderItemList) {
                std::string goods;
                for (auto& item : order->MaterialList) goods += Text(*item);
                // insert() reports false in `second` if the same goods are already there. Goods
                // are compared in their order, so the same kinds in another sequence count as
                // different.
                hasTwins |= !orders.insert(goods).second;
            }
            withTwins += hasTwins;
            Me().BoardOrderItemList.clear();
        });
    }
    // Orders are random, so a few twins are tolerated: 100 / 8 is 12 in whole numbers, so at most
    // 11 boards may have them.
    EXPECT_LT(withTwins, boards / 8);
}

TEST_F(OrderRulesTest, SpecialOrdersAreCountedAndFurtherOnesCostMoreEachTime) {
    BeOfLevel(10);
    Enter();
    AtHome([] { Earn(Crystal, 100); });
    EXPECT_EQ(ResultOf(Make<BoardOrderItemRefuseReq>(int(SpecialSlot))), "Success");
    // Rejecting a special order uses up none of the three for the day, which is why three
    // deliveries still succeed afterwards.
    EXPECT_EQ(ResultOf(Make<BoardOrderItemSkipCoolTimeReq>(int(SpecialSlot))), "Success") << "it isn't a further one";
    for (int number = 1; number <= 3; ++number) EXPECT_EQ(DeliverAndCollect(SpecialSlot), "Success") << number;
    EXPECT_EQ(Deliver(SpecialSlot), "BadOrderItemState");
    // After the third delivery, each further order has to be paid for with crystals. It is
    // delivered within the loop, because the next price is asked only when this one is used up.
    for (int price : {2, 4}) {
        int before = Crystals();
        EXPECT_EQ(ResultOf(Make<BoardOrderItemSkipCoolTimeReq>(int(SpecialSlot))), "Success");
        EXPECT_EQ(before - Crystals(), price);
        EXPECT_EQ(DeliverAndCollect(SpecialSlot), "Success");
    }
    // The next day brings three again without a payment in between.
    service->Skip(Days(1));
    for (int number = 1; number <= 3; ++number) EXPECT_EQ(DeliverAndCollect(SpecialSlot), "Success") << number;
}

TEST_F(OrderRulesTest, ASpecialOrderPaysMoreAsShownOnTheBoard) {
    BeOfLevel(10);
    Enter();
    // Replaces the goods by ten units of wheat, notes what the board shows for them, and checks
    // that the delivery pays just that. The display and the payment are calculated in different
    // places, and this keeps them equal.
    auto payOf = [this](int slot) {
        BoardOrderItemData::Pay shown;
        int coins = 0, exp = 0;
        AtHome([&] {
            OrderIn(slot)->MaterialList = {Make<MaterialItem>(int(Wheat), 10)};
            shown = BoardOrderItemData(OrderIn(slot)).Reward();
            coins = Me().AvatarMoney->Coin, exp = Me().AvatarLevel->Exp;
        });
        EXPECT_EQ(DeliverAndCollect(slot), "Success");
        AtHome([&] {
            EXPECT_EQ(Me().AvatarMoney->Coin - coins, shown.coin);
            EXPECT_EQ(Me().AvatarLevel->Exp - exp, shown.exp);
        });
        return std::pair(shown.coin, shown.exp);
    };
    auto wheat = Row<Blueprint::Stuff>(Wheat);
    EXPECT_EQ(payOf(SpecialSlot), std::pair(10 * wheat->SpBoardOrderCoin, 10 * wheat->SpBoardOrderExp));
    EXPECT_EQ(payOf(SpecialSlot + 1), std::pair(10 * wheat->BoardOrderCoin, 10 * wheat->BoardOrderExp));
}

TEST_F(OrderRulesTest, DwellersAtWorkIncreaseThePayment) {
    BeOfLevel(20);
    Enter();
    // Makes a new DwellerInfo each time, so exactly one dweller is there, in the given state.
    auto payWith = [&](DwellerActionState state) {
        int coins = 0, exp = 0;
        AtHome([&] {
            OrderIn(2)->MaterialList = {Make<MaterialItem>(int(Wheat), 100)};
            MyTown().DwellerInfo = Make<DwellerInfo>(int16_t(1));
            Add(MyTown().DwellerInfo->DwellerList, Make<Dweller>(1, 1, state));
            coins = Me().AvatarMoney->Coin, exp = Me().AvatarLevel->Exp;
        });
        EXPECT_EQ(DeliverAndCollect(2), "Success");
        AtHome([&] { coins = Me().AvatarMoney->Coin - coins, exp = Me().AvatarLevel->Exp - exp; });
        return std::pair(coins, exp);
    };
    AddRow<Blueprint::Dweller>(1, "'BoostType':'BoardOrderCoin','BoostPml':50");
    EXPECT_EQ(payWith(DwellerActionState::Stopped), std::pair(300, 100));
    // 100 units of wheat pay 300 coins. The boost of 50 adds 300 * 50 / 1000 = 15, but only while
    // the dweller is at work, and the experience stays at 100.
    EXPECT_EQ(payWith(DwellerActionState::Running), std::pair(315, 100));
}

// ---- orders in boxes

// Otherwise players would pay to get back what they have just rejected.
TEST_F(OrderRulesTest, ARejectedRewardReturnsOnlyAfterAllOthersOfItsCharacter) {
    BeOfLevel(19);
    ASSERT_EQ(ResultOf(Make<TimeOrderAddReq>()), "Success");
    std::map<int, size_t> rewardsOf; // by character
    for (auto [ref, row] : Table<Blueprint::TimeOrder>()) ++rewardsOf[row->NpcID];
    for (auto [first, row] : Table<Blueprint::TimeOrder>()) {
        // Sets the offer directly, so that each order is once the first to be rejected. The
        // switches and coins are refilled, as switching uses them up.
        AtHome([first = first] {
            Me().TimeOrder->TimeOrderRef = first;
            Me().TimeOrder->RemainSwitchCount = 3;
            Me().AvatarMoney->Coin = 2000;
        });
        std::set<int> offered{first};
        // Goes on until all rewards of the character have been offered. One that returns earlier
        // is already in the set, and insert() fails.
        for (int ref = first; offered.size() < rewardsOf[row->NpcID];) {
            ASSERT_EQ(ResultOf(Make<TimeOrderSwitchReq>(ref)), "Success");
            AtHome([&] { ref = Me().TimeOrder->TimeOrderRef; });
            ASSERT_TRUE(offered.insert(ref).second) << "first " << first << ", then " << ref << " again";
        }
    }
}

TEST_F(OrderRulesTest, ATimeOrderKeepsItsBoxesAndIsPaidOnce) {
    BeOfLevel(18);
    ExpectRefusals({{Make<TimeOrderAddReq>(), "BadAvatarLevel"}});
    BeOfLevel(19);
    ASSERT_EQ(ResultOf(Make<TimeOrderAddReq>()), "Success");
    auto order = [this] {
        Ref<TimeOrder> mine;
        AtHome([&] { mine = Me().TimeOrder; });
        return mine;
    };
    for (int price : {200, 600}) {
        AtHome([] { Me().AvatarMoney->Coin = 2000; });
        EXPECT_EQ(ResultOf(Make<TimeOrderSwitchReq>(order()->TimeOrderRef)), "Success");
        // The first switch costs 200, the second 600. The coins are reset before each, so the
        // prices aren't added up.
        AtHome([=] { EXPECT_EQ(Me().AvatarMoney->Coin, 2000 - price); });
    }
    const int ref = order()->TimeOrderRef;
    EXPECT_TRUE(Ask<TimeOrderAddAck>(Make<TimeOrderAddReq>())->TimeOrderChangeList.empty()) << "it is still on offer";
    // Before it is accepted, an order can be neither supplied nor closed.
    ExpectRefusals({{Make<TimeOrderSupplyReq>(ref, 1), "BadTimeOrderState"},
        {Make<TimeOrderCloseReq>(ref), "BadTimeOrderState"}, {Make<TimeOrderAcceptReq>(ref + 1), "BadTimeOrderRef"}});
    ASSERT_EQ(ResultOf(Make<TimeOrderAcceptReq>(ref)), "Success");
    service->Skip(Hours(7)); // longer than the offer lasted; the order may take eight hours
    ExpectRefusals(
        {{Make<TimeOrderSupplyReq>(ref, 1), "UnderflowMaterial"}, {Make<TimeOrderSupplyReq>(ref, 9), "BadBoxNo"},
            {Make<TimeOrderExtendReq>(ref), "NotYetExpired"}, {Make<TimeOrderCloseReq>(ref), "AllBoxNotClosed"}});

    AtHome([] {
        // The goods are there before the time is up, so that the refusal below is due to the time
        // alone.
        for (auto& box : Me().TimeOrder->BoxList) GainEvenIfFull(box->ItemRef, box->ItemCount);
    });
    // Seven and two hours exceed the eight allowed. Extending makes the same boxes acceptable
    // again.
    service->Skip(Hours(2));
    ExpectRefusals({{Make<TimeOrderSupplyReq>(ref, 1), "AlreadyExpired"}});
    ASSERT_EQ(ResultOf(Make<TimeOrderExtendReq>(ref)), "Success");
    const int boxes = int(order()->BoxList.size());
    for (int box = 1; box <= boxes; ++box) EXPECT_EQ(ResultOf(Make<TimeOrderSupplyReq>(ref, box)), "Success");
    ExpectRefusals({{Make<TimeOrderSupplyReq>(ref, 1), "BadBoxState"}});

    service->Skip(Days(3)); // a filled order can't expire any more
    ExpectRefusals({{Make<TimeOrderExtendReq>(ref), "NotYetExpired"}});
    EXPECT_TRUE(Ask<TimeOrderAddAck>(Make<TimeOrderAddReq>())->TimeOrderChangeList.empty());
    // The daily missions must exist before the order is closed, or there would be none to report
    // progress for.
    ASSERT_EQ(ResultOf(Make<DailyMissionAddReq>()), "Success");
    auto closed = Ask<TimeOrderCloseAck>(Make<TimeOrderCloseReq>(ref));
    ASSERT_EQ(ResultName(*closed), "Success");
    EXPECT_EQ(closed->DailyMissionChangeList.size(), 1u) << "the mission to complete a quest leads here";
    ExpectRefusals({{Make<TimeOrderCloseReq>(ref), "BadTimeOrderState"}});
    EXPECT_TRUE(Ask<TimeOrderAddAck>(Make<TimeOrderAddReq>())->TimeOrderChangeList.empty());
    service->Skip(Hours(4));
    // After closing there is a pause: no new offer at once, but one after four hours.
    EXPECT_FALSE(Ask<TimeOrderAddAck>(Make<TimeOrderAddReq>())->TimeOrderChangeList.empty());
    EXPECT_NE(order()->TimeOrderRef, ref);

    service->Skip(Days(1));
    Enter();
    EXPECT_EQ(order()->TimeOrderState, TimeOrderState::Dropped) << "an offer that has expired meanwhile isn't reported";
}

TEST_F(OrderRulesTest, WillowTakesOneOrderAtATimeForATicket) {
    constexpr int ticket = 3201;
    BeOfLevel(14);
    // An unknown order is reported as such even below the level, so that check comes first.
    ExpectRefusals(
        {{Make<WillowOrderBuyReq>(1), "BadAvatarLevel"}, {Make<WillowOrderBuyReq>(99), "BadWillowOrderRef"}});
    BeOfLevel(15);
    ExpectRefusals({{Make<WillowOrderBuyReq>(1), "UnderflowTicket"}});
    // Two tickets for two purchases: had the refused one in between cost a ticket, the last would
    // fail. The final count of 0 shows that dropping an order returns none.
    AtHome([] { Gain(Stock::Ticket, ticket, 2); });
    ASSERT_EQ(ResultOf(Make<WillowOrderBuyReq>(1)), "Success");
    ExpectRefusals(
        {{Make<WillowOrderBuyReq>(2), "BadWillowOrderState"}, {Make<WillowOrderCloseReq>(1), "AllBoxNotClosed"}});
    ASSERT_EQ(ResultOf(Make<WillowOrderDropReq>(1)), "Success");
    ASSERT_EQ(ResultOf(Make<WillowOrderBuyReq>(2)), "Success");
    AtHome([] { EXPECT_EQ(OwnedCount(Stock::Ticket, ticket), 0); });
}

// Rows can't calculate. If you change a price, also change what orders pay for it.
TEST_F(OrderRulesTest, EachKindOfOrderPaysByThePriceOfTheGoods) {
    for (auto [id, row] : Table<Blueprint::Stuff>()) {
        if (!row->BoardOrder) continue;
        // Halves are rounded up: goods with a price of 3 pay lround(4.5) = 5 coins. A row that
        // rounds down to 4 fails.
        auto times = [](double factor, int amount) { return int(std::lround(factor * amount)); };
        EXPECT_EQ(row->BoardOrderCoin, times(1.5, row->Price)) << row->Name;
        EXPECT_EQ(row->SpBoardOrderCoin, times(2, row->Price)) << row->Name;
        EXPECT_EQ(row->TimeOrderCoin, times(2, row->Price)) << row->Name;
        EXPECT_EQ(row->WillowOrderCoin, times(1.5, row->Price)) << row->Name;
        EXPECT_EQ(row->BoardOrderExp, row->Exp) << row->Name;
        EXPECT_EQ(row->SpBoardOrderExp, times(2, row->Exp)) << row->Name;
        EXPECT_EQ(row->TimeOrderExp, times(2, row->Exp)) << row->Name;
        EXPECT_EQ(row->WillowOrderExp, times(1.5, row->Exp)) << row->Name;
    }
}
}
