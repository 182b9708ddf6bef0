/*
 * Plays pond fishing contests through the rule service and checks what it answers, pays and
 * refuses. Requests go out as the player into a named town, while direct access to the stored
 * state sets up cases and reads back results. A contest follows the service's clock: it is opened
 * or joined, catches are sent, skipped time closes it, and then the prize can be collected. The
 * tests depend on that order, so moving a skip or an Enter changes which rule answers. A refused
 * request must leave the state exactly as it was.
 */
#include "protocol/avatar.h"
#include "protocol/fish.h"
#include "protocol/login.h"
#include "protocol/money.h"
#include "services/rule_test.h"

namespace Rules {
class PondFishingRulesTest : public RuleTest {
protected:
    static constexpr int64_t rosa = Neighbours[0], mei = Neighbours[2];
    static constexpr int carp = 15000, autoFishingTicket = 3003;

    // Level 15 is enough to open a contest; the end of RejectedRequestsCostNothing shows that 14
    // is refused.
    PondFishingRulesTest() {
        AtHome([] { Me().AvatarLevel->Level = 15; });
    }
    template<class Ack = Record> Ref<Ack> AskIn(int64_t town, Ref<Record> request) {
        return As<Ack>(service->HandleRequestFrom(player, town, *request));
    }
    std::string ResultIn(int64_t town, Ref<Record> request) { return ResultName(*AskIn(town, request)); }

    static Ref<PondFishingPlayEndReq> Caught(int grams, int ticket = 0) {
        return Make<PondFishingPlayEndReq>(carp, grams, /*PlayTimeSec=*/9, PondFishingPlayResult::Catch, ticket);
    }
    // Compares the state before and after, so a request that gives the right refusal but has
    // already taken a token or crystals still fails.
    void ExpectRefusal(int64_t town, Ref<Record> request, const std::string& result) {
        auto before = State();
        EXPECT_EQ(ResultIn(town, request), result) << request->type().name;
        EXPECT_EQ(State(), before) << result;
    }
    // Returns null when the player has no entry there, which the guest test relies on. Acting in
    // the given town makes Town() mean that town and not the player's own.
    Ref<PondFishingPlayer> MyEntryIn(int64_t town) {
        Ref<PondFishingPlayer> mine;
        service->ActAs(player, town, [&] {
            for (auto& entry : Town().PondFishingContest->PlayerList)
                if (entry->PlayerId() == player) mine = entry;
        });
        return mine;
    }
};

TEST_F(PondFishingRulesTest, TheThreeBestCatchesCountAndThePrizeIsPaidOnce) {
    ASSERT_EQ(ResultOf(Make<PondFishingContestOpenReq>()), "Success");
    // 600, 900 and 700 fill the three counted places, 650 displaces 600, and 1500 then displaces
    // 650.
    for (int grams : {600, 900, 700, 650, 1500}) ASSERT_EQ(ResultOf(Caught(grams)), "Success");
    // The request succeeds but the fish must not count: 1400 would push out 700 and make the total
    // 3800 instead of 3100.
    auto missed = Caught(1400);
    missed->PlayResult = PondFishingPlayResult::Miss;
    ASSERT_EQ(ResultOf(missed), "Success");
    EXPECT_EQ(MyEntryIn(player)->GetTotalWeight(), 900 + 700 + 1500);
    EXPECT_EQ(MyEntryIn(player)->Rank, 1) << "the others haven't had time yet";
    ExpectRefusal(player, Make<PondFishingContestRewardInfoReq>(), "NotClosed");

    // Three minutes close the contest but don't yet allow the next one, which is refused as
    // "Waiting" until one more minute has passed.
    service->Skip(Minutes(3));
    auto reward = Ask<PondFishingContestRewardInfoAck>(Make<PondFishingContestRewardInfoReq>())->Reward;
    ASSERT_TRUE(reward && reward->Rank > 1) << "the rivals have caught more since then";
    auto paid = Ask<PondFishingContestRewardCollectAck>(Make<PondFishingContestRewardCollectReq>());
    EXPECT_TRUE(!paid->LevelChangeList.empty() && !paid->FameChangeList.empty());
    AtHome([] { EXPECT_EQ(Me().AvatarFishingGrade->Size, 3100); });
    ExpectRefusal(player, Make<PondFishingContestRewardCollectReq>(), "BadReward");
    EXPECT_FALSE(Ask<PondFishingContestRewardInfoAck>(Make<PondFishingContestRewardInfoReq>())->Reward);

    ExpectRefusal(player, Make<PondFishingContestOpenReq>(), "Waiting");
    service->Skip(Minutes(1));
    EXPECT_EQ(ResultOf(Make<PondFishingContestOpenReq>()), "Success");
}

TEST_F(PondFishingRulesTest, AGuestPaysATokenAndThePrizeWaitsForTheReturn) {
    auto paper = Ask<PondFishingContestPaperAck>(Make<PondFishingContestPaperReq>());
    ASSERT_EQ(paper->PaperItemList.size(), 2u) << "Rosa's level is too low";
    Enter(mei);
    ASSERT_EQ(ResultIn(mei, Make<PondFishingContestJoinReq>()), "Success");
    AtHome([] { EXPECT_EQ(PondTokens().count, PondTokens().limit - 1); });
    ASSERT_EQ(ResultIn(mei, Caught(1000)), "Success");
    service->Skip(Hours(2));
    EXPECT_EQ(Ask<PondFishingContestPaperAck>(Make<PondFishingContestPaperReq>())->PaperItemList.size(), 1u);
    Enter(mei);
    ASSERT_EQ(ResultIn(mei, Make<PondFishingContestRewardCollectReq>()), "Success");
    EXPECT_FALSE(MyEntryIn(mei)) << "the next contest has begun";
}

TEST_F(PondFishingRulesTest, RivalsLeavePlacesToThePlayersWhoCouldJoin) {
    for (int64_t guest = player + 1; guest <= player + 7; ++guest) {
        service->ActAs(guest, guest, guest <= player + 4 ? CreateGrownPlayer : CreatePlayer);
        service->PutIntoTown(guest, guest); // they see the contest in their lists
    }
    ASSERT_EQ(ResultOf(Make<PondFishingContestOpenReq>()), "Success");
    for (int64_t guest = player + 1; guest <= player + 4; ++guest)
        EXPECT_EQ(
            ResultName(*service->HandleRequestFrom(guest, player, *Make<PondFishingContestJoinReq>())), "Success");
    // The host takes part by opening and four guests join, which makes five entries; the remaining
    // three are rivals.
    AtHome([] { EXPECT_EQ(Town().PondFishingContest->PlayerList.size(), 8u) << "three guests are too new to join"; });
}

TEST_F(PondFishingRulesTest, TheListHasOtherPlayersContests) {
    constexpr int64_t other = player + 10000;
    service->ActAs(other, other, [] {
        CreatePlayer();
        Me().AvatarLevel->Level = 15;
    });
    for (int64_t host : {player, other})
        ASSERT_EQ(ResultName(*service->HandleRequestFrom(host, host, PondFishingContestOpenReq())), "Success");
    auto paper = Ask<PondFishingContestPaperAck>(Make<PondFishingContestPaperReq>());
    std::vector<int64_t> towns;
    for (auto& item : paper->PaperItemList) towns.push_back(item->TownId);
    // The order is checked too: neighbours come before the other player. The player's own contest
    // is open but isn't listed.
    EXPECT_EQ(towns, (std::vector{Neighbours[1], mei, other}));
}

TEST_F(PondFishingRulesTest, AnUncollectedPrizeIsPaidOnceAtTheNextArrival) {
    // Pairs compare by level first, so a prize that raises the level and leaves fewer points still
    // counts as a gain: (15, 90) is less than (16, 5).
    auto experience = [this] {
        int level = 0, points = 0;
        AtHome([&] { level = Me().AvatarLevel->Level, points = Me().AvatarLevel->Exp; });
        return std::pair(level, points);
    };
    ASSERT_EQ(ResultOf(Make<PondFishingContestOpenReq>()), "Success");
    ASSERT_EQ(ResultOf(Caught(1500)), "Success");
    service->Skip(Minutes(5));
    auto before = experience();
    ASSERT_EQ(ResultOf(Make<PondFishingContestOpenReq>()), "Success");
    EXPECT_EQ(experience(), before);
    Enter(mei);
    auto paid = experience();
    EXPECT_GT(paid, before);
    Enter(player);
    EXPECT_EQ(experience(), paid);
}

TEST_F(PondFishingRulesTest, RejectedRequestsCostNothing) {
    ExpectRefusal(player, Make<PondFishingContestJoinReq>(), "NotOpened");
    ExpectRefusal(player, Make<PondFishingPlayBeginReq>(), "NotOpened");
    ExpectRefusal(player, Make<PondFishingTokenAddNowReq>(100), "BadTokenCount");
    ExpectRefusal(player, Make<FishingGradeRewardCollectReq>(), "BadReward");
    Enter(mei);
    ExpectRefusal(mei, Make<PondFishingPlayBeginReq>(), "NotJoined");
    ExpectRefusal(mei, Caught(900), "NotOpened"); // caught in the contest before this one
    ExpectRefusal(mei, Make<PondFishingContestOpenReq>(), "BadTownPermit");
    AtHome([] { PondTokens().count = 0; });
    ExpectRefusal(mei, Make<PondFishingContestJoinReq>(), "UnderflowToken");
    // With the tokens at zero, the purchase refused above as "BadTokenCount" gets past that check
    // and fails on the crystals instead.
    AtHome([] { Pay(Crystal, Me().AvatarMoney->Crystal); });
    ExpectRefusal(player, Make<PondFishingTokenAddNowReq>(100), "UnderflowCrystal");

    // Tokens and crystals are both at zero here, so this also shows that opening one's own contest
    // needs neither.
    ASSERT_EQ(ResultOf(Make<PondFishingContestOpenReq>()), "Success");
    ExpectRefusal(player, Make<PondFishingContestOpenReq>(), "AlreadyOpened");
    ExpectRefusal(player, Make<PondFishingContestJoinReq>(), "AlreadyJoined");
    ExpectRefusal(player, Caught(9000), "BadPlayFish");
    ExpectRefusal(player, Caught(900, autoFishingTicket), "UnderflowTicket");
    AtHome([] { Me().AvatarLevel->Level = 14; });
    service->Skip(Minutes(5));
    ExpectRefusal(player, Caught(900), "NotOpened");
    ExpectRefusal(player, Make<PondFishingContestOpenReq>(), "BadAvatarLevel");
}

TEST_F(PondFishingRulesTest, EachStepOfAGradeEarnsOneTicket) {
    AtHome([] {
        auto& skill = *Me().AvatarFishingGrade;
        skill.Grade = 2, skill.Size = 5200;
        skill.RewardGrade = 1, skill.RewardSize = 3400;
    });
    ASSERT_EQ(ResultOf(Make<FishingGradeRewardCollectReq>()), "Success");
    // A new player owns none of these tickets, as the "UnderflowTicket" case shows, so all three
    // come from the single request above.
    AtHome([] { EXPECT_EQ(OwnedCount(Stock::Ticket, autoFishingTicket), 2 + 1); });
    ExpectRefusal(player, Make<FishingGradeRewardCollectReq>(), "BadReward");
}
}
