/*
 * Plays deliveries by raft and by dragon boat through the service's requests, from the repaired
 * dock or the new boat to the reward. A delivery moves through states, so the refusals are checked
 * between the successful steps, each at the point where only the wrong state, number or claim
 * stands in the way. The fixture arranges levels, docks and goods directly in the player's data,
 * and two other players act as helpers in the player's town. Since a request may replace a raft or
 * its order, the tests fetch it anew when they need the current one.
 */
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/craft.h"
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/mail.h"
#include "protocol/money.h"
#include "services/rule_test.h"
#include <map>
#include <set>

namespace Rules {
class DeliveryRulesTest : public RuleTest {
protected:
    static constexpr int64_t friendly = player + 10000, late = player + 20000;

    DeliveryRulesTest() {
        for (int64_t helper : {friendly, late})
            service->ActAs(helper, helper, [] {
                CreatePlayer();
                Earn(Coin, 1);
            });
    }
    // Sets the level itself, without passing through the levels between. Each call also adds coins
    // and crystals, so that upgrades and shortened waits are not refused for lack of money.
    void BeOfLevel(int level) {
        AtHome([=] {
            Me().AvatarLevel->Level = int16_t(level);
            Earn(Coin, 100000);
            Earn(Crystal, 1000);
        });
    }
    // The dock gets number 1, which is what the requests name; `row` is the row of its building.
    void HaveDock(int row) {
        AtHome([=] { Add(MyTown().SlotBuildingList, Make<SlotBuilding>(1, row, SlotBuildingState::Normal)); });
    }
    std::string ResultFor(int64_t helper, Ref<Record> request) {
        return ResultName(*service->HandleRequestFrom(helper, player, *request));
    }
    // `MyTown` depends on who is acting, so the raft is fetched inside `AtHome` and handed out.
    // The result is the raft of this moment: after closing, call it again.
    Ref<Raft> MyRaft() {
        Ref<Raft> raft;
        AtHome([&] { raft = MyTown().Raft; });
        return raft;
    }
    Ref<Boat> MyBoat() {
        Ref<Boat> boat;
        AtHome([&] { boat = MyTown().BoatList[0]; });
        return boat;
    }
    int Coins() {
        int coins = 0;
        AtHome([&] { coins = Me().AvatarMoney->Coin; });
        return coins;
    }
    // The short way to a raft: the construction is finished with crystals instead of an hour's
    // wait. As the first test shows, a cost of 0 would be refused here.
    void ReceiveRaft() {
        BeOfLevel(20);
        HaveDock(2009);
        EXPECT_EQ(ResultOf(Make<SlotBuildingUpgradeReq>(1)), "Success");
        EXPECT_EQ(ResultOf(Make<SlotBuildingCompleteNowReq>(1, 1000)), "Success");
    }
    // Gives the player the goods for the raft's first `lines` lines. Returns the numbers of their boxes.
    List<int16_t> PrepareLines(int lines) {
        auto boxes = New<List<int16_t>>();
        auto raft = MyRaft();
        for (auto& box : raft->BoxList)
            if (box->BoxNo / 10 <= lines && box->BoxState == RaftBoxState::Opened) {
                boxes.push_back(box->BoxNo);
                HoldGoodsFor(player, box->BoxNo);
            }
        return boxes;
    }
    void HoldGoodsFor(int64_t who, int boxNo) {
        // Goods and their count belong to the column, so boxes 12 and 22 ask for the same. They
        // are gained even into a full barn, which keeps its capacity out of these tests.
        auto column = Find(MyRaft()->ColumnList, &RaftColumn::ColumnNo, int16_t(boxNo % 10));
        service->ActAs(who, who, [=] { GainEvenIfFull(column->ItemRef, column->ItemCount); });
    }
    static Ref<RaftBoxSupplyReq> SupplyOf(List<int16_t> boxes) {
        auto req = Make<RaftBoxSupplyReq>();
        req->BoxNoList = boxes;
        return req;
    }
};

TEST_F(DeliveryRulesTest, ARepairedDockReceivesARaft) {
    HaveDock(2009);
    // Without a finished dock there is no raft to open, and the level is too low to begin the
    // repair.
    ExpectRefusals({{Make<SlotBuildingUpgradeReq>(2), "BadSlotBuildingNo"},
        {Make<SlotBuildingUpgradeReq>(1), "BadAvatarLevel"}, {Make<RaftOpenReq>(), "BadRaftId"}});
    BeOfLevel(11);
    ASSERT_EQ(ResultOf(Make<SlotBuildingUpgradeReq>(1)), "Success");
    // While the dock is under construction, it can't be upgraded again, completed before its time
    // or finished for nothing.
    ExpectRefusals(
        {{Make<SlotBuildingUpgradeReq>(1), "BadSlotBuildingState"}, {Make<SlotBuildingCompleteReq>(1), "BadBuildTime"},
            {Make<SlotBuildingCompleteNowReq>(1, 0), "BadCrystalCost"}});
    service->Skip(Hours(1));
    auto completed = Ask<SlotBuildingCompleteAck>(Make<SlotBuildingCompleteReq>(1));
    // The response that completes the dock already brings the first raft, so the client needs no
    // further request for it.
    ASSERT_EQ(completed->RaftChangeList.size(), 1u);
    EXPECT_EQ(MyRaft()->RaftState, RaftState::Playing);
    EXPECT_EQ(MyRaft()->ColumnList.size(), 3u);
    EXPECT_EQ(MyRaft()->BoxList.size(), 6u) << "two boxes in each line";
    ExpectRefusals({{Make<SlotBuildingCompleteReq>(1), "BadBuildingState"},
        {Make<SlotBuildingUpgradeReq>(1), "BadSlotBuildingGrade"}});
}

TEST_F(DeliveryRulesTest, ARaftPaysForFullLinesIfTheClaimedRewardIsExact) {
    ReceiveRaft();
    // There is no column 4, hence no box 14. With no line full the exact reward is 0, so even one
    // coin is too much.
    ExpectRefusals({{SupplyOf({11, 11}), "UnderflowStorage"}, {SupplyOf({14}), "BadBoxNo"},
        {Make<RaftCloseReq>(1, 0), "BadRewardCoin"}, {Make<RaftOpenNowReq>(100), "BadRaftState"}});
    ASSERT_EQ(ResultOf(SupplyOf(PrepareLines(2))), "Success");
    // Two lines are full now, so claiming nothing is as wrong as claiming too much.
    ExpectRefusals({{SupplyOf({11}), "BadBoxState"}, {Make<RaftCloseReq>(0, 0), "BadRewardCoin"}});

    // Keeps the raft as it was filled. Closing brings another order, and the sums as well as the
    // later comparison need the old one.
    auto raft = MyRaft();
    auto terms = Row<Blueprint::RaftOrder>(raft->RaftOrderRef);
    const int coins = terms->CoinsOfLine(1, raft->ColumnList) + terms->CoinsOfLine(2, raft->ColumnList);
    const int points = terms->PointsOfLine(1, raft->ColumnList) + terms->PointsOfLine(2, raft->ColumnList);
    // Each claim is wrong by one in a single figure, which shows that coins and points are checked
    // separately.
    ExpectRefusals({{Make<RaftCloseReq>(coins + 1, points), "BadRewardCoin"},
        {Make<RaftCloseReq>(coins, points + 1), "BadRewardRaftPoint"}});
    const int before = Coins();
    ASSERT_EQ(ResultOf(Make<RaftCloseReq>(coins, points)), "Success");
    EXPECT_EQ(Coins() - before, coins);
    EXPECT_EQ(MyRaft()->RaftPoint, points);
    EXPECT_NE(MyRaft()->RaftOrderRef, raft->RaftOrderRef) << "another reward for the third line";
    // A closed raft can't be closed again, and the next one can't be opened until half an hour has
    // passed.
    ExpectRefusals({{Make<RaftCloseReq>(0, 0), "BadRaftState"}, {Make<RaftOpenReq>(), "BadRaftState"}});
    service->Skip(Minutes(30));
    ASSERT_EQ(ResultOf(Make<RaftOpenReq>()), "Success");
    ExpectRefusals({{Make<RaftOpenReq>(), "BadRaftState"}});
}

TEST_F(DeliveryRulesTest, RaftsBringTheTicketsOfTheirLevelInTurn) {
    constexpr int el = 2000, bruno = 2001, nora = 2002, otto = 2003, willowTicket = 3201, themeTicket = 3004;
    ReceiveRaft();
    // Closes the empty raft for no reward, waits half an hour, opens the next and returns the
    // ticket promised for its third line.
    auto ticketOfNextRaft = [&] {
        EXPECT_EQ(ResultOf(Make<RaftCloseReq>(0, 0)), "Success");
        service->Skip(Minutes(30));
        EXPECT_EQ(ResultOf(Make<RaftOpenReq>()), "Success");
        return Row<Blueprint::RaftOrder>(MyRaft()->RaftOrderRef)->Line3RewardTicket->ItemRef;
    };
    const std::map<int, std::set<int>> ticketsFrom = {{12, {bruno}}, {13, {bruno, nora, themeTicket}},
        {15, {nora, willowTicket, themeTicket}}, {20, {otto, willowTicket, themeTicket}},
        {30, {el, willowTicket, themeTicket}}};
    for (auto& [level, tickets] : ticketsFrom) {
        BeOfLevel(level);
        std::set<int> brought;
        // Takes as many rafts as there are tickets. At level 13 three rafts must bring three
        // different ones, in whatever order they come; a ticket that came twice would leave the
        // set one short.
        for (size_t i = 0; i < tickets.size(); ++i) brought.insert(ticketOfNextRaft());
        EXPECT_EQ(brought, tickets) << "at level " << level;
    }
    // Gives the player the dwellers of the highest grade asked for here, S, so that invitations
    // have lost their use.
    AtHome([] {
        MyTown().DwellerInfo = Make<DwellerInfo>();
        for (auto [id, row] : Table<Blueprint::Dweller>())
            if (row->Grade == Blueprint::DwellerGradeType::S)
                Add(MyTown().DwellerInfo->DwellerList, Make<Dweller>(row->GroupID, id));
    });
    // Three rafts are a whole turn at level 30, so `el` would appear among them if it still took
    // part.
    for (int i = 0; i < 3; ++i) EXPECT_NE(ticketOfNextRaft(), el) << "nobody needs invitations anymore";
}

TEST_F(DeliveryRulesTest, ARaftThatIsLeftAloneSendsItsRewardByMail) {
    ReceiveRaft();
    HoldGoodsFor(friendly, 12);
    ASSERT_EQ(ResultOf(Make<RaftBoxNeedHelpReq>(12)), "Success");
    ASSERT_EQ(ResultFor(friendly, Make<RaftBoxSupplyHelpReq>(12)), "Success"); // the player doesn't accept it
    auto others = PrepareLines(3);
    // Box 12 already holds the helper's goods. Naming it in the player's own supply would have the
    // request refused with `AlreadyHelpedBox`.
    erase_if(others, [](int box) { return box == 12; });
    ASSERT_EQ(ResultOf(SupplyOf(others)), "Success");
    service->Skip(Days(1));
    // After one day the full lines still have to be claimed exactly. Only after the second day
    // does a claim of 0 succeed, and the reward goes into the mail.
    ExpectRefusals({{Make<RaftCloseReq>(0, 0), "BadRewardCoin"}});
    service->Skip(Days(1));
    const int before = Coins();
    // Taken before closing, because the amounts in the mail are those of this order and not of the
    // next.
    auto raft = MyRaft();
    auto terms = Row<Blueprint::RaftOrder>(raft->RaftOrderRef);
    EXPECT_EQ(Ask<RaftCloseAck>(Make<RaftCloseReq>(0, 0))->FameChangeList.size(), 1u);
    // The coins wait in the mail, while the raft points are credited at once.
    EXPECT_EQ(Coins(), before);
    EXPECT_GT(MyRaft()->RaftPoint, 0);
    auto mail = Ask<MailAck>(Make<MailReq>())->Mail->MailList.back();
    // All three lines are paid, including the first, where the player never accepted the help for
    // box 12.
    EXPECT_EQ(mail->Coin, terms->CoinsOfLine(1, raft->ColumnList) + terms->CoinsOfLine(2, raft->ColumnList) +
                              terms->CoinsOfLine(3, raft->ColumnList));
    EXPECT_EQ(mail->Ticket[0]->ItemRef, terms->Line3RewardTicket->ItemRef);
    EXPECT_EQ(MyRaft()->RaftState, RaftState::Waiting);
    EXPECT_EQ(ResultOf(Make<RaftOpenReq>()), "Success") << "the next raft has arrived meanwhile";
}

TEST_F(DeliveryRulesTest, OnlyTheFirstOfTwoHelpersGivesGoods) {
    ReceiveRaft();
    auto help = Make<RaftBoxSupplyHelpReq>(12);
    // Both helpers hold the goods from the start, so the refusals below come from the state of the
    // box and not from empty hands.
    for (int64_t helper : {friendly, late}) HoldGoodsFor(helper, 12);
    EXPECT_EQ(ResultFor(friendly, help), "BadBoxHelpState") << "nobody has asked for help";
    ASSERT_EQ(ResultOf(Make<RaftBoxNeedHelpReq>(12)), "Success");
    // One request for help may be open at a time. The player can't answer it, nor close it before
    // somebody has helped.
    ExpectRefusals({{Make<RaftBoxNeedHelpReq>(11), "OverflowNeedHelpCount"},
        {Make<RaftBoxHelpCloseReq>(12), "NotHelped"}, {help, "BadTownId"}});
    EXPECT_EQ(ResultFor(friendly, help), "Success");
    EXPECT_EQ(ResultFor(late, help), "AlreadyHelpedBox");
    // Box 12 is in column 2, which names the goods. The second helper must still own them after
    // the refusal.
    const int goods = Find(MyRaft()->ColumnList, &RaftColumn::ColumnNo, int16_t(2))->ItemRef;
    service->ActAs(late, late, [=] { EXPECT_GT(OwnedCount(Stock::Stuff, goods), 0); });
    HoldGoodsFor(player, 12);
    // The player has the goods as well, but the box is taken: it can only be closed, which also
    // makes the next request for help possible.
    ExpectRefusals({{SupplyOf({12}), "AlreadyHelpedBox"}});
    EXPECT_EQ(ResultOf(Make<RaftBoxHelpCloseReq>(12)), "Success");
    ExpectRefusals({{Make<RaftBoxHelpCloseReq>(12), "BadBoxState"}});
    EXPECT_EQ(ResultOf(Make<RaftBoxNeedHelpReq>(11)), "Success") << "the player may ask for help again";
}

TEST_F(DeliveryRulesTest, ADragonBoatTakesItsGoodsAwayAndBringsMaterials) {
    ExpectRefusals({{Make<BoatAddReq>(1), "BadAvatarLevel"}});
    BeOfLevel(12);
    // Boat 2 can't come before boat 1, and there is no boat 9. With boat 1 in place, boat 2 is
    // refused for the level instead.
    ExpectRefusals({{Make<BoatAddReq>(2), "CannotAdd"}, {Make<BoatAddReq>(9), "BadBoatRef"}});
    ASSERT_EQ(ResultOf(Make<BoatAddReq>(1)), "Success");
    ASSERT_EQ(ResultOf(Make<BoatSwitchReq>(1)), "Success");
    ExpectRefusals({{Make<BoatAddReq>(1), "AlreadyAdded"}, {Make<BoatAddReq>(2), "BadAvatarLevel"},
        {Make<BoatRewardCollectReq>(1), "BadBoatState"}});

    auto supply = Make<BoatBoxSupplyReq>(1);
    auto boat = MyBoat();
    // The player will supply all boxes but the first, which is left for the helper. Both get the
    // goods of each box, so neither fails for lack of them.
    for (auto& box : boat->BoxList) {
        if (box->BoxNo > 1) supply->BoxNoList.push_back(box->BoxNo);
        for (int64_t who : {player, friendly})
            service->ActAs(who, who, [&] { GainEvenIfFull(box->ItemRef, box->ItemCount); });
    }
    // Asks for help with box 2, which the player then supplies after all. That ends the request,
    // so another one for box 1 is allowed; before the supply it was one too many.
    ASSERT_EQ(ResultOf(Make<BoatBoxNeedHelpReq>(1, 2)), "Success");
    ExpectRefusals({{Make<BoatBoxNeedHelpReq>(1, 1), "OverflowNeedHelpCount"}});
    ASSERT_EQ(ResultOf(supply), "Success");
    EXPECT_EQ(MyBoat()->BoatState, BoatState::Supplying);
    ASSERT_EQ(ResultOf(Make<BoatBoxNeedHelpReq>(1, 1)), "Success") << "the player may ask for help again";
    EXPECT_EQ(ResultFor(friendly, Make<BoatBoxSupplyHelpReq>(1, 1)), "Success");
    EXPECT_EQ(ResultFor(late, Make<BoatBoxSupplyHelpReq>(1, 1)), "AlreadyHelpedBox");
    // Accepting the help fills the last box, and this is what turns the boat from `Supplying` to
    // `SupplyDone`.
    EXPECT_EQ(ResultOf(Make<BoatBoxHelpCloseReq>(1, 1)), "Success");

    auto full = MyBoat();
    EXPECT_EQ(full->BoatState, BoatState::SupplyDone);
    ASSERT_EQ(full->RewardList.size(), 3u);
    // A full boat is on its way: its reward needs time, and the order can't be switched anymore.
    ExpectRefusals({{Make<BoatRewardCollectReq>(1), "NotCollectTime"}, {Make<BoatSwitchReq>(1), "BadBoatState"}});
    ASSERT_EQ(ResultOf(Make<BoatRewardCoolTimeSkipReq>(1, 100)), "Success");
    // Read from the boat kept before collecting, since the boat then gets another order with other
    // rewards.
    const int material = full->RewardList[0]->ItemRef;
    int before = 0;
    AtHome([&] { before = OwnedCount(Stock::Stuff, material); });
    ASSERT_EQ(ResultOf(Make<BoatRewardCollectReq>(1)), "Success");
    AtHome([&] { EXPECT_GT(OwnedCount(Stock::Stuff, material), before); });
    EXPECT_EQ(MyBoat()->BoatState, BoatState::Supplying) << "with another order";
}
}
