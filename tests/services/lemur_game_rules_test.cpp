/*
 * Plays the lemur game through requests to the service, without a client. A game is opened in a
 * town, joined by guests and neighbours, started, played by hitting gems and ended with a ranking
 * and a reward; the tests check the answers and look into the town's state. Time is moved on by
 * Skip(), and Pump() then lets the service do what is due without a request, such as starting a
 * neighbour's game or giving turns back. A town's game and schedule outlast a round, so a test
 * that opens another game at home sets a new schedule first.
 */
#include "protocol/avatar.h"
#include "protocol/dweller.h"
#include "protocol/login.h"
#include "services/rule_test.h"

namespace Rules {
class LemurGameRulesTest : public RuleTest {
protected:
    static constexpr int64_t mei = Neighbours[2];

    // Level 13 is enough to take part, while 12 is refused. The schedule begins now, so that a
    // test can open a game at once.
    LemurGameRulesTest() {
        AtHome([] {
            Me().AvatarLevel->Level = 13;
            Town().LemurSchedule = Make<LemurSchedule>(Now());
        });
    }
    // Compares the whole state before and after as well as the result, so a refused request that
    // has changed or cost anything is noticed.
    void ExpectRefusal(int64_t town, Ref<Record> request, const std::string& result) {
        auto before = State();
        EXPECT_EQ(ResultName(*service->HandleRequestFrom(player, town, *request)), result) << request->type().name;
        EXPECT_EQ(State(), before) << result;
    }
    // A failed ASSERT leaves only this function; the calling test goes on.
    void Open() { ASSERT_EQ(ResultOf(Make<LemurGameAddReq>()), "Success"); }
    int EmeraldNo() { // the number of the first emerald, which hasn't appeared yet
        int16_t no = 0;
        AtHome([&] { no = Town().LemurGame->GemList.front()->GemNo; });
        return no;
    }
};

TEST_F(LemurGameRulesTest, RejectedRequestsCostNothing) {
    ExpectRefusal(player, Make<LemurGameStartReq>(), "BadLemurGame");
    ExpectRefusal(player, Make<LemurGamePlayerHitReq>(1), "BadLemurGame");
    Open();
    ExpectRefusal(player, Make<LemurGameAddReq>(), "BadState");
    // Whoever opens the game has joined it by that.
    ExpectRefusal(player, Make<LemurGamePlayerJoinReq>(), "AlreadyJoined");
    ASSERT_EQ(ResultOf(Make<LemurGameStartReq>()), "Success");
    ExpectRefusal(player, Make<LemurGameStartReq>(), "BadState");
    // The gem exists, but its time hasn't come, because no time was skipped after the start. An
    // unknown number gives another result.
    ExpectRefusal(player, Make<LemurGamePlayerHitReq>(EmeraldNo()), "BadGemTime");
    ExpectRefusal(player, Make<LemurGamePlayerHitReq>(999), "BedGemNo");
    ExpectRefusal(player, Make<LemurGameResultInfoReq>(), "BadState");

    Enter(mei);
    ExpectRefusal(mei, Make<LemurGameStartReq>(), "BadTownPermit");
    // Take() returns false when no token is left, which ends the loop.
    AtHome([] {
        while (TokensOf(Blueprint::TokenType::Lemur).Take()) {}
    });
    ExpectRefusal(mei, Make<LemurGamePlayerJoinReq>(), "UnderflowToken");
    // The tokens are still used up, so this also shows that the level is checked before them.
    AtHome([] { Me().AvatarLevel->Level = 12; });
    ExpectRefusal(mei, Make<LemurGamePlayerJoinReq>(), "BadAvatarLevel");
}

TEST_F(LemurGameRulesTest, ANeighbourWaitsForTheSecondOfTwoFriends) {
    constexpr int64_t friendly = player + 10000, late = player + 20000, beginner = player + 30000;
    // The beginner is below the required level. He stands in the town later, but the neighbour
    // must not wait for him.
    for (auto [guest, level] : {std::pair(player, 13), {friendly, 13}, {late, 13}, {beginner, 12}})
        service->ActAs(guest, guest, [=] {
            CreatePlayer();
            Me().AvatarLevel->Level = int16_t(level);
        });
    auto hasBegun = [&] {
        bool has = false;
        // A default DateTime means that the game hasn't been started.
        service->ActAs(mei, mei, [&] { has = Town().LemurGame->PlayStartAt != DateTime(); });
        return has;
    };
    auto join = [&](int64_t guest) {
        return ResultName(*service->HandleRequestFrom(guest, mei, *Make<LemurGamePlayerJoinReq>()));
    };
    // Drops the game and announces a renewal in the neighbour's town, which makes her open a new
    // one.
    auto openAnew = [&] {
        service->ActAs(player, mei, [] {
            Town().LemurGame = nullptr;
            Announce(Renewal{});
        });
    };
    openAnew();
    for (int64_t guest : {player, friendly, beginner}) service->PutIntoTown(guest, mei);
    EXPECT_EQ(join(player), "Success");
    EXPECT_FALSE(hasBegun());
    EXPECT_EQ(join(friendly), "Success");
    // The second friend starts the game at once, although the beginner is still in the town.
    EXPECT_TRUE(hasBegun());
    EXPECT_EQ(join(late), "OverflowPlayer") << "as if tapped at the same moment";

    // Nothing happens after 4 minutes. The game has begun when the service looks again at 4:55,
    // and also when it looks as late as 6:00, so the start doesn't depend on the moment of the
    // look.
    for (TimeSpan untilTheNextLook : {Seconds(55), Minutes(2)}) {
        openAnew();
        EXPECT_EQ(join(player), "Success");
        service->Skip(Minutes(4));
        service->Pump();
        EXPECT_FALSE(hasBegun());
        service->Skip(untilTheNextLook);
        service->Pump();
        EXPECT_TRUE(hasBegun()) << "the second friend hasn't joined in time";
    }

    // Town 0 means being in no town. Only the friend who joins and the beginner remain.
    service->PutIntoTown(player, 0);
    openAnew();
    EXPECT_EQ(join(friendly), "Success");
    EXPECT_TRUE(hasBegun()) << "there is nobody to wait for";
}

TEST_F(LemurGameRulesTest, NeighboursMakeRoomForFriendsUntilTheStart) {
    constexpr int64_t friends[] = {player + 10000, player + 20000, player + 30000, player + 40000};
    auto arrive = [&](int64_t guest) {
        service->ActAs(guest, guest, [] {
            CreatePlayer();
            Me().AvatarLevel->Level = 13;
        });
        service->PutIntoTown(guest, player);
    };
    auto join = [&](int64_t guest) {
        return ResultName(*service->HandleRequestFrom(guest, player, *Make<LemurGamePlayerJoinReq>()));
    };
    auto countPlayers = [&] {
        size_t count = 0;
        AtHome([&] { count = Town().LemurGame->PlayerList.size(); });
        return count;
    };
    Open();
    // The host and two neighbours.
    EXPECT_EQ(countPlayers(), 3u) << "the host can always start";
    arrive(friends[0]);
    EXPECT_EQ(join(friends[0]), "Success");
    // The first friend takes the fourth place, so no neighbour has to go.
    EXPECT_EQ(countPlayers(), 4u) << "there is nobody to make room for";
    arrive(friends[1]);
    service->Skip(Seconds(10));
    service->Pump();
    // With four players the game was full. A neighbour leaves, and the place is kept for the
    // second friend until the start.
    EXPECT_EQ(countPlayers(), 3u) << "a second friend has arrived";
    ASSERT_EQ(ResultOf(Make<LemurGameStartReq>()), "Success");
    EXPECT_EQ(countPlayers(), 4u) << "that friend hasn't joined, so the neighbour is back";

    // The old game has to go and the schedule has to begin anew before the host can open another
    // one.
    AtHome([] {
        Town().LemurGame = nullptr;
        Town().LemurSchedule = Make<LemurSchedule>(Now());
    });
    Open();
    for (int64_t guest : friends) arrive(guest);
    // Both neighbours give way this time: the host and three friends fill the four places, and the
    // fourth friend is refused.
    for (int64_t guest : friends) EXPECT_EQ(join(guest), guest == friends[3] ? "OverflowPlayer" : "Success");
}

TEST_F(LemurGameRulesTest, GuestsGetTheirTurnBackOnceIfTheHostDoesNotStart) {
    constexpr int64_t guest = player + 10000;
    service->ActAs(guest, guest, [] {
        CreatePlayer();
        Me().AvatarLevel->Level = 13;
        TokensOf(Blueprint::TokenType::Lemur).Take(); // otherwise the limit would hide a turn too many
    });
    auto turns = [&] {
        int count = 0;
        service->ActAs(guest, guest, [&] { count = TokensOf(Blueprint::TokenType::Lemur).count; });
        return count;
    };
    // Both have to be in the town again, because the cases below send them elsewhere. Joining
    // costs the guest one turn.
    auto openAndJoin = [&] {
        AtHome([] { Town().LemurSchedule = Make<LemurSchedule>(Now()); });
        Open();
        for (int64_t each : {player, guest}) service->PutIntoTown(each, player);
        EXPECT_EQ(ResultName(*service->HandleRequestFrom(guest, player, *Make<LemurGamePlayerJoinReq>())), "Success");
    };
    auto wait = [&] {
        service->Skip(Minutes(3));
        service->Pump();
    };
    const int before = turns();
    // The guest waits in the host's town, has gone home, or is in no town at all. The turn has to
    // come back in each case.
    for (int64_t town : {player, guest, int64_t(0)}) {
        openAndJoin();
        service->PutIntoTown(guest, town);
        // After 3 minutes the host could still start, so the turn is still used. After 6 minutes
        // it is back, and after 9 there must not be a second one.
        for (bool isOver : {false, true, true}) {
            wait();
            EXPECT_EQ(turns(), isOver ? before : before - 1) << "the guest is in town " << town;
        }
    }
    openAndJoin();
    // Now nobody is in a town while the time runs out. The turn still comes back, and just once,
    // as the count after the next join shows.
    for (int64_t each : {player, guest}) service->PutIntoTown(each, 0);
    wait();
    wait();
    openAndJoin();
    EXPECT_EQ(turns(), before - 1) << "one turn is back, and one is used for the new game";
    EXPECT_EQ(ResultOf(Make<LemurGameStartReq>()), "Success");
    wait();
    wait();
    EXPECT_EQ(turns(), before - 1) << "the game took place";
    service->Skip(Hours(1));
    openAndJoin();
    // The guest has paid for a game that never starts and then deletes the account. Giving the
    // turn back must cope with that and not keep the host from opening the next game.
    EXPECT_EQ(ResultName(*service->HandleRequestFrom(guest, guest, *Make<AvatarUnregisterReq>(guest))), "Success");
    service->PutIntoTown(guest, 0);
    wait();
    wait();
    AtHome([] { Town().LemurSchedule = Make<LemurSchedule>(Now()); });
    Open(); // although the guest doesn't exist any more
}

TEST_F(LemurGameRulesTest, AGemCountsOnceAndTheRewardIsPaidOnceAndInTime) {
    Open();
    ASSERT_EQ(ResultOf(Make<LemurGameStartReq>()), "Success");
    // Long enough for the first emerald to appear.
    service->Skip(Seconds(6));
    int gem = EmeraldNo();
    ASSERT_EQ(ResultOf(Make<LemurGamePlayerHitReq>(gem)), "Success");
    ExpectRefusal(player, Make<LemurGamePlayerHitReq>(gem), "AlreadyHit");
    // 68 seconds after the start the game is over and the reward can be collected.
    service->Skip(Seconds(62));
    ASSERT_EQ(ResultOf(Make<LemurGameRewardCollectReq>()), "Success");
    ExpectRefusal(player, Make<LemurGameRewardCollectReq>(), "AlreadyRewarded");
    // Even much later the answer is that the reward was paid, not that there is no game.
    service->Skip(Minutes(11));
    ExpectRefusal(player, Make<LemurGameRewardCollectReq>(), "AlreadyRewarded");
}

TEST_F(LemurGameRulesTest, WhoeverReachesAScoreFirstIsRankedFirst) {
    Open();
    ASSERT_EQ(ResultOf(Make<LemurGameStartReq>()), "Success");
    service->Skip(Seconds(6));
    // Both hit the same gem, which counts once for each of them. Their scores are equal, and the
    // neighbour was first.
    for (int64_t each : {mei, player}) {
        auto ack = service->HandleRequestFrom(each, player, *Make<LemurGamePlayerHitReq>(EmeraldNo()));
        ASSERT_EQ(ResultName(*ack), "Success");
    }
    // Otherwise the neighbours could score again and the tie would be gone.
    AtHome([] { Town().LemurGame->GemList.clear(); }); // neighbours find nothing more
    service->Skip(Seconds(62));
    ASSERT_EQ(ResultOf(Make<LemurGameResultInfoReq>()), "Success");
    AtHome([] { EXPECT_EQ(Town().LemurGame->PlayerList.front()->PlayerId, mei) << "as on the board in the game"; });
}
}
