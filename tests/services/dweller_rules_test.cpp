/*
 * Follows dwellers from the invitation to their upgrades, work, orders and missions, and checks
 * that tickets and goods are taken and given exactly. The fixture enters the town at level 12 with
 * ten of one ticket, which is just enough for the first dweller. The tests that need this dweller
 * call `Invite` first, then arrange goods in the player's data and send requests. Refusals are
 * placed where the other conditions are already met, so that a result name points to one rule.
 */
#include "protocol/avatar.h"
#include "protocol/constant.h"
#include "protocol/dweller.h"
#include "protocol/gacha.h"
#include "protocol/money.h"
#include "protocol/shop.h"
#include "protocol/storage.h"
#include "protocol/town.h"
#include "services/rule_test.h"

namespace Rules {
class DwellerRules : public RuleTest {
protected:
    // `el` is the number of the dweller's group, while `elB` and `elA` are its rows for two
    // grades. Adding names a row, upgrading the group and the new row, and orders and work only
    // the group.
    static constexpr int el = 1, elB = 5000, elA = 5001, elTicket = 2000, brunoTicket = 2001, honey = 20401;

    DwellerRules() {
        AtHome([] { Me().AvatarLevel->Level = 12; });
        Enter();
        // Fills up to exactly ten, whatever a new player has been given, because the tests count
        // on the remainder.
        AtHome([] { Gain(Stock::Ticket, elTicket, 10 - OwnedCount(Stock::Ticket, elTicket)); });
    }
    void Invite() { ASSERT_EQ(ResultOf(Make<DwellerAddReq>(int(elB))), "Success"); }
    static Ref<Record> Order(List<int32_t> goods) {
        auto request = Make<DwellerOrderSupplyReq>(int(el));
        request->ItemList = goods;
        return request;
    }
    int HeldOf(Stock stock, int ref) {
        int held = 0;
        AtHome([&] { held = OwnedCount(stock, ref); });
        return held;
    }
};

TEST_F(DwellerRules, ADwellerMovesInAndIsUpgradedGradeByGradeForTickets) {
    // The first dweller of a group can't come in at the higher grade, and nobody can be upgraded
    // who hasn't moved in.
    ExpectRefusals({{Make<DwellerAddReq>(int(elA)), "BadDwellerRef"}, {Make<DwellerAddReq>(5010), "UnderflowTicket"},
        {Make<DwellerUpgradeReq>(int(el), int(elA)), "BadDwellerGroupRef"}});
    auto added = Ask<DwellerAddAck>(Make<DwellerAddReq>(int(elB)));
    ASSERT_EQ(added->DwellerChangeList.size(), 1u);
    // The invitation has cost all ten tickets, so the upgrade is refused until the 15 below
    // arrive.
    EXPECT_EQ(HeldOf(Stock::Ticket, elTicket), 0);
    ExpectRefusals({{Make<DwellerAddReq>(int(elB)), "AlreadyHave"},
        {Make<DwellerUpgradeReq>(int(el), int(elA)), "UnderflowTicket"},
        {Make<DwellerUpgradeReq>(int(el), 5002), "BadNewDwellerRef"}});
    AtHome([] { Gain(Stock::Ticket, elTicket, 15); });
    ASSERT_EQ(ResultOf(Make<DwellerUpgradeReq>(int(el), int(elA))), "Success");
    auto bag = Enter()->TownBag;
    EXPECT_EQ(bag->DwellerInfo->DwellerList[0]->DwellerRef, elA);
    EXPECT_EQ(bag->DwellerMissionList.size(), 2u) << "the missions of the first grade stay";
}

TEST_F(DwellerRules, TicketsAreExchangedAtTheirRatio) {
    using Exchange = DwellerTicketExchangeReq;
    // Two tickets give one, so 3 is no valid count. 12 can be divided but exceeds the ten owned.
    ExpectRefusals({{Make<Exchange>(int(elTicket), int(brunoTicket), 3), "BadDwellerTicketCount"},
        {Make<Exchange>(int(elTicket), int(brunoTicket), 12), "UnderflowTicket"},
        {Make<Exchange>(int(elTicket), int(elTicket), 2), "BadTargetDwellerTicketRef"},
        {Make<Exchange>(3000, int(brunoTicket), 2), "BadSourceDwellerTicketRef"}});
    ASSERT_EQ(ResultOf(Make<Exchange>(int(elTicket), int(brunoTicket), 6)), "Success");
    // Six of the ten are spent, which leaves 4 and brings 3 of the other kind.
    EXPECT_EQ(std::pair(HeldOf(Stock::Ticket, elTicket), HeldOf(Stock::Ticket, brunoTicket)), std::pair(4, 3));
}

TEST_F(DwellerRules, ADwellerWorksOrIsOutForAnOrder) {
    Invite();
    // The honey is there from the start, so the order during work is refused for the dweller's
    // state alone.
    AtHome([] { Gain(honey, 1); });
    ExpectRefusals({{Make<DwellerActionStopReq>(int(el)), "BadActionState"}});
    ASSERT_EQ(ResultOf(Make<DwellerActionRunReq>(int(el))), "Success");
    ExpectRefusals({{Order({honey}), "BadDwellerState"}});
    // Work and orders exclude each other in both directions: work has to stop before the order,
    // and the open order then prevents work.
    ASSERT_EQ(ResultOf(Make<DwellerActionStopReq>(int(el))), "Success");
    // At this grade an order takes exactly one item: none and two are both refused.
    ExpectRefusals({{Order({}), "BadSupplyItemCount"}, {Order({honey, honey}), "BadSupplyItemCount"},
        {Order({20101}), "BadSupplyItem"}});
    ASSERT_EQ(ResultOf(Order({honey})), "Success");
    ExpectRefusals({{Order({honey}), "AlreadySupplied"}, {Make<DwellerActionRunReq>(int(el)), "BadDwellerOrderState"}});
}

TEST_F(DwellerRules, MorePlacesAtWorkNeedAFurnishedHouse) {
    // One point below what the first extra place needs. The 500 points further down suffice for
    // places 2 to 6, after which no row for another place exists.
    AtHome([] { MyTown().House->InteriorPoint = 49; });
    ExpectRefusals({{New<DwellerActionCapacityIncreaseReq>(), "UnderflowInteriorPoint"}});
    AtHome([] { MyTown().House->InteriorPoint = 500; });
    for (int place = 2; place <= 6; ++place)
        EXPECT_EQ(ResultOf(New<DwellerActionCapacityIncreaseReq>()), "Success") << place;
    ExpectRefusals({{New<DwellerActionCapacityIncreaseReq>(), "BadDwellerActionSlotData"}});
}

TEST_F(DwellerRules, AMissionTakesItsGoodsInPortionsAndGivesClothesOnce) {
    Invite();
    // The box has room for six: 7 is too many whatever the player owns, while 6 passes that check
    // and fails because the goods are missing.
    ExpectRefusals({{Make<DwellerMissionBoxSupplyReq>(1, 1, 7), "BadBoxState"},
        {Make<DwellerMissionBoxSupplyReq>(1, 1, 6), "UnderflowStuff"},
        {Make<DwellerMissionBoxSupplyReq>(1, 9, 1), "BadDwellerMissionBoxId"},
        {Make<DwellerMissionCloseReq>(1), "BadBoxState"}, {Make<DwellerMissionCloseReq>(2), "BadDwellerMissionNo"}});
    std::vector<std::pair<int, int>> boxes;
    // Numbers and counts are copied before anything is supplied, because `RemainCount` is what the
    // portions reduce.
    AtHome([&] {
        for (auto& box : MyTown().DwellerMissionList[0]->MissionBoxList) {
            GainEvenIfFull(box->ItemRef, box->RemainCount);
            boxes.emplace_back(box->BoxNo, box->RemainCount);
        }
    });
    // Each box is filled in two steps, one item and then the rest: a box for 6 gets 1 and 5.
    for (auto [number, count] : boxes)
        for (int portion : {1, count - 1})
            EXPECT_EQ(ResultOf(Make<DwellerMissionBoxSupplyReq>(1, number, portion)), "Success") << number;
    constexpr int bow = 10404;
    int before = HeldOf(Stock::Equipment, bow);
    ASSERT_EQ(ResultOf(Make<DwellerMissionCloseReq>(1)), "Success");
    // Compared with the count before, as the player may already own a bow.
    EXPECT_EQ(HeldOf(Stock::Equipment, bow), before + 1);
    ExpectRefusals({{Make<DwellerMissionCloseReq>(1), "AlreadyClosed"}});
}

TEST_F(DwellerRules, AnOrderGivesTheDrawnRewardAndAFullBarnLosesNothing) {
    constexpr int plank = 21101, planks = 111;
    Invite();
    AtHome([] {
        GainEvenIfFull(honey, 1);
        Earn(Crystal, 100);
    });
    // The order takes the honey when it is given, not when its reward is collected.
    ASSERT_EQ(ResultOf(Order({honey})), "Success");
    EXPECT_EQ(HeldOf(Stock::Stuff, honey), 0);
    ExpectRefusals({{Make<DwellerOrderCollectReq>(int(el)), "BadRewardTime"},
        {Make<DwellerOrderTimeSkipReq>(int(el), 0), "BadCrystalCost"}});
    ASSERT_EQ(ResultOf(Make<DwellerOrderTimeSkipReq>(int(el), 100)), "Success");
    AtHome([] {
        // Replaces the drawn reward with a known one of two planks, then fills the barn to the
        // last place. Otherwise the result would depend on the draw.
        MyTown().DwellerOrderList[0]->RewardList = {planks};
        GainEvenIfFull(plank, Me().Barn->BarnCapacity - Me().Barn->TypeCount);
    });
    ExpectRefusals({{Make<DwellerOrderCollectReq>(int(el)), "OverflowStuff"}});
    // Makes room for exactly the two planks. The refused attempt has left the order in place, so
    // the same request now succeeds, and only then is the order gone.
    AtHome([] { Spend(plank, 2); });
    int before = HeldOf(Stock::Stuff, plank);
    ASSERT_EQ(ResultOf(Make<DwellerOrderCollectReq>(int(el))), "Success");
    EXPECT_EQ(HeldOf(Stock::Stuff, plank), before + 2);
    ExpectRefusals({{Make<DwellerOrderCollectReq>(int(el)), "BadDwellerOrder"}});
}

TEST_F(DwellerRules, NobodyBringsInvitationsThatNobodyNeeds) {
    const List<int32_t> goods = {honey, honey, honey, honey, honey};
    constexpr int themeTicket = 3004, harbourSet = 1, twelvePieces = 202;
    BeOfLevel(13);
    AtHome([] {
        // Enough theme tickets for the purchases of all ten rounds.
        Gain(Stock::Ticket, themeTicket, 50);
        // With the S grade of each dweller present, no invitation is of use. The order can now
        // take five items, where grade B took one.
        for (auto [id, row] : Table<Blueprint::Dweller>())
            if (row->Grade == Blueprint::DwellerGradeType::S)
                Add(MyTown().DwellerInfo->DwellerList, Make<Dweller>(row->GroupID, id));
    });
    for (int round = 0; round < 10; ++round) {
        AtHome([&] { GainEvenIfFull(honey, int(goods.size())); });
        ASSERT_EQ(ResultOf(Order(goods)), "Success");
        AtHome([] {
            for (int reward : MyTown().DwellerOrderList[0]->RewardList)
                EXPECT_NE(Row<Blueprint::DwellerOrderReward>(reward)->RewardItemType,
                    Blueprint::DwellerOrderRewardType::Ticket);
            // Removes the order without collecting it, so that the next round can give another
            // one.
            MyTown().DwellerOrderList.clear();
        });
        service->Skip(Hours(1)); // otherwise the same prizes would be drawn again
        ASSERT_EQ(ResultOf(Make<GachaRenewReq>()), "Success");
        AtHome([] {
            // The item's number is looked up among the tickets only if the capsule holds one; for
            // other types it belongs to another table.
            for (auto& capsule : Me().Gacha->BoxList)
                EXPECT_FALSE(capsule->ItemType == Blueprint::GachaItemType::Ticket &&
                             Row<Blueprint::Ticket>(capsule->ItemRef)->Type == Blueprint::TicketType::Dweller);
        });
        auto drawn = Ask<ThemeShopEventBuyAck>(Make<ThemeShopEventBuyReq>(harbourSet, twelvePieces));
        // A drawn invitation would add a second entry to the list, next to the one for the tickets
        // paid.
        EXPECT_EQ(drawn->TicketChangeList.size(), 1u) << "only the theme tickets that were spent";
    }
}
}
