// Capsule machine and mystery boxes.
#include "protocol/avatar.h"
#include "protocol/factory.h"
#include "protocol/gacha.h"
#include "protocol/money.h"
#include "services/rule_test.h"
#include <set>

namespace Rules {
class LuckyPrizesRulesTest : public RuleTest {
protected:
    static constexpr int CapsuleTicket = 3000, LittleBox = 3101;

    // Two little boxes, because the last test opens a second one in the place of the first.
    LuckyPrizesRulesTest() {
        AtHome([] {
            Me().AvatarLevel->Level = 8;
            Earn(Crystal, 100);
            Gain(Stock::Ticket, LittleBox, 2);
        });
        Enter();
    }
    int Tickets(int kind) {
        int held = 0;
        AtHome([&] { held = OwnedCount(Stock::Ticket, kind); });
        return held;
    }
};

TEST_F(LuckyPrizesRulesTest, ABoardGivesFivePrizesForNineTicketsAndNoneTwice) {
    // A new player has no capsule ticket; the free one collected next is the first.
    ExpectRefusal(Make<GachaPickReq>(), "UnderflowTicket");
    EXPECT_EQ(ResultOf(Make<GachaFreeTicketCollectReq>()), "Success");
    ExpectRefusal(Make<GachaFreeTicketCollectReq>(), "BadFreeTicketAt");
    AtHome([] { Gain(Stock::Ticket, CapsuleTicket, 9); });
    std::set<int> drawn;
    for (int pick = 1; pick <= 5; ++pick) drawn.insert(Ask<GachaPickAck>(Make<GachaPickReq>())->BoxNo);
    EXPECT_EQ(drawn.size(), 5u);
    // The free ticket and nine more make ten, and five picks cost nine of them together.
    EXPECT_EQ(Tickets(CapsuleTicket), 1);
    // There is still a ticket, so the refusal is due to the limit of five picks.
    ExpectRefusal(Make<GachaPickReq>(), "OverflowPickCount");
    EXPECT_EQ(ResultOf(Make<GachaRenewReq>()), "Success");
    service->Skip(Hours(1));
    // An hour is enough for the renewed board to expire, but the next free ticket takes longer: it
    // is refused now and granted 4 hours after the renewal.
    ExpectRefusal(Make<GachaPickReq>(), "BadPickCountOrExpireDate");
    ExpectRefusal(Make<GachaFreeTicketCollectReq>(), "BadFreeTicketAt");
    service->Skip(Hours(3));
    EXPECT_EQ(ResultOf(Make<GachaFreeTicketCollectReq>()), "Success");
}

// Goods are valued by what an order pays for them, times their number. Other prizes count as 0,
// which the test below lets pass.
static int PriceOfPrize(const GachaBox& box) { // in coins; 0: no order needs it
    if (box.ItemType == Blueprint::GachaItemType::Coin) return box.ItemCount;
    bool isStuff = box.ItemType == Blueprint::GachaItemType::Stuff;
    return isStuff ? Row<Blueprint::Stuff>(box.ItemRef)->OrderValue * box.ItemCount : 0;
}

TEST_F(LuckyPrizesRulesTest, CoinsAndGoodsInCapsulesKeepUpWithThePlayersLevel) {
    constexpr int aFifthOfAnOrder = 5, elsTicket = 2000; // aFifthOfAnOrder: coins for each level
    AtHome([] { Gain(Stock::Ticket, elsTicket, 10); });
    for (int level = 8; level <= 30; ++level) {
        AtHome([=] { Me().AvatarLevel->Level = level; });
        service->Skip(Minutes(1)); // another draw
        EXPECT_EQ(ResultOf(Make<GachaRenewReq>()), "Success");
        AtHome([=] {
            EXPECT_EQ(Me().Gacha->BoxList.size(), 12u);
            for (auto& box : Me().Gacha->BoxList) {
                int worth = PriceOfPrize(*box);
                // The least worth grows with the level: 5 * 8 = 40 coins at level 8, and 5 * 30 =
                // 150 at level 30.
                EXPECT_TRUE(worth == 0 || worth >= aFifthOfAnOrder * level) << Text(*box);
            }
        });
    }
}

TEST_F(LuckyPrizesRulesTest, ABoxGivesItsPrizesOnceAndOnlyWhenItIsOpen) {
    // The first argument is the box, the second the place where it is opened. Place 2 can't be
    // used here.
    ExpectRefusal(Make<RandomBoxOpenReq>(int(LittleBox), 2), "BadSlotNo");
    ExpectRefusal(Make<RandomBoxOpenReq>(int(CapsuleTicket), 1), "BadRandomBoxRef");
    ExpectRefusal(Make<RandomBoxRewardCollectReq>(1), "BadSlotNo");
    EXPECT_EQ(ResultOf(Make<RandomBoxOpenReq>(int(LittleBox), 1)), "Success");
    // The box is used up on opening, not when its prizes are collected.
    EXPECT_EQ(Tickets(LittleBox), 1);
    ExpectRefusal(Make<RandomBoxOpenReq>(int(LittleBox), 1), "BadRandomBoxState");
    ExpectRefusal(Make<RandomBoxRewardCollectReq>(1), "BadRandomBoxCoolTime");
    // The first argument is the price that the client expects to pay. Skipping the wait isn't
    // free, so 0 is refused.
    ExpectRefusal(Make<RandomBoxCoolTimeSkipReq>(0, 1), "BadCrystalCost");
    service->Skip(Hours(1));
    // After an hour there is no wait left to skip, so no crystal may be taken for it.
    ExpectRefusal(Make<RandomBoxCoolTimeSkipReq>(1, 1), "BadRandomBoxCoolTime");
    EXPECT_EQ(ResultOf(Make<RandomBoxRewardCollectReq>(1)), "Success");
    ExpectRefusal(Make<RandomBoxRewardCollectReq>(1), "BadRandomBoxState");
    EXPECT_EQ(ResultOf(Make<RandomBoxOpenReq>(int(LittleBox), 1)), "Success") << "the place is free again";
}
}
