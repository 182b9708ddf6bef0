// The service's race between guilds: each order goes to one member, each deed counts once, and each reward is given
// once.
#include "protocol/guild_puzzle.h"
#include "protocol/guild_race.h"
#include "protocol/lookup.h"
#include "protocol/mail.h"
#include "services/guild_rule_test.h"
#include "services/rules/events/event_records.h"
#include "services/rules/guild/race.h"
#include <map>

namespace guild_race_rules {
using namespace Orvo;
using Rules::Make;

// Tests a week-long-lived guild race from the moment it is opened until its rewards are collected
// or mailed. The fixture founds a guild for player, lets other join it and opens a race one hour
// into a fresh turn; guild, turn and race then serve as the arguments of nearly all requests.
// Helpers ending in requests go through the service and return its result name, while those using
// ActAs or Of read or overwrite stored records directly. The clock moves only by skipping, and
// turn follows it in SkipToNextTurn, but race keeps the old id until a test opens the next race.
class GuildRaceRules : public GuildRuleTest {
protected:
    int64_t guild = Found(), turn = 0, race = 0;

    // The other member joins before the turn changes, so both belong to the guild when the race
    // opens. ToNextTurn must run before the request because it is what sets turn, which is still 0
    // until then.
    GuildRaceRules() {
        AskAs(other, Make<GuildJoinReq>(guild));
        ToNextTurn();
        race = Ask<GuildRaceOpenAck>(Make<GuildRaceOpenReq>(turn, guild))->GuildRace->RaceId;
    }
    // The end of the current turn's reward period is taken as the start of the next turn. Nobody
    // enters here, so tests can use this to let turns pass while the players are away.
    void SkipToNextTurn() { // to one hour after its start
        service->Skip(
            Of<TimeSpan>(player, [] { return Rules::CurrentRaceTurn().rewardExpireAt - Rules::Now(); }) + Hours(1));
        turn = Of<int64_t>(player, [] { return Rules::CurrentRaceTurn().no; });
    }
    // Both players enter again after the skip, so whatever entering brings them has happened
    // before the test goes on.
    void ToNextTurn() {
        SkipToNextTurn();
        Enter();
        EnterAs(other);
    }
    // One hour into the turn plus one day lies after the end of the race but still within the same
    // turn, so turn and race remain valid for collecting.
    void ToRewards() {
        service->Skip(Days(1));
        Enter();
        EnterAs(other);
    }
    // Overwrites the first box, whatever state it was in, so a test knows which order it will get.
    // A box can be taken once its CreateAt has been reached, hence the new time as well as the new
    // order.
    void Offer(int order) { // in the first box
        service->ActAs(player, player, [&] {
            auto box = Rules::FindStored<GuildRace>(race)->RaceOrderBoxList[0];
            box->OrderRef = order;
            box->CreateAt = Rules::JustNow();
        });
    }
    // Boxes are numbered from 1 in requests, so this is the box at index 0 that Offer fills.
    std::string Take(int64_t who) { return ResultAs(who, Make<GuildRaceOrderBoxOpenReq>(turn, guild, race, 1)); }
    // Returns 0 if the member holds no order; Close then sends 0 as the task number.
    int32_t TaskOf(int64_t who) {
        return Of<int32_t>(who, [&] {
            auto task = Find(
                Rules::FindStored<GuildRace>(race)->RaceOrderTaskList, &GuildRaceOrderTask::MemberId, Rules::MyId());
            return task ? task->TaskNo : 0;
        });
    }
    static Ref<GuildRaceOrderTask> Find(List<Ref<GuildRaceOrderTask>> tasks, auto key, int64_t value) {
        return FindBy(tasks, key, value);
    }
    std::string Close(int64_t who) {
        return ResultAs(who, Make<GuildRaceOrderTaskCloseReq>(turn, guild, race, TaskOf(who)));
    }
    // Announces the deed to the rules directly, without the request that would normally cause it.
    // It only advances the order; handing it in is up to Close.
    void Do(int64_t who, Blueprint::GuildRaceOrderAction action, int ref, int count = 1) {
        service->ActAs(who, who, [&] { Rules::AnnounceDeed(action, ref, count); });
    }
    // Reads the stored score of whichever race the fixture's id names at that moment, and sends no
    // request that could change it.
    int64_t Score() {
        return Of<int64_t>(player, [&] { return int64_t(Rules::FindStored<GuildRace>(race)->Score); });
    }
    // Asks as a client would, so who must be able to see the track of ofGuild. The result is keyed
    // by guild, which lets two players' views be compared without regard to order.
    std::map<int64_t, int64_t> Standings(int64_t who, int64_t ofGuild) { // the track's guilds with their scores
        std::map<int64_t, int64_t> scores;
        auto ack = AskAs<GuildRaceInfoAck>(who, Make<GuildRaceInfoReq>(turn, ofGuild));
        for (auto& info : ack->RaceInfoList) scores[info->GuildId] = info->Score;
        return scores;
    }
    int Tokens(int64_t who) {
        return Of<int>(who, [] { return Rules::Me().AvatarGuildRaceToken->RaceTokenCount; });
    }
};

TEST_F(GuildRaceRules, EachOrderCountsItsOwnDeedsUpToTheGoal) {
    // Only the action picked last is compared, so this yields one order per action as long as the
    // table keeps rows of the same action together. The count of 12 below would change if they
    // were scattered.
    auto orders = Of<std::vector<Ref<Blueprint::GuildRaceOrder>>>(player, [] {
        std::vector<Ref<Blueprint::GuildRaceOrder>> easy; // one of each action
        for (auto [id, row] : Table<Blueprint::GuildRaceOrder>())
            if (row->Grade == 1 && (easy.empty() || easy.back()->Action != row->Action)) easy.push_back(row);
        return easy;
    });
    EXPECT_EQ(orders.size(), 12u);
    int64_t expected = 0;
    for (auto& order : orders) {
        // Taking an order costs a token, and there are more orders here than tokens, so one is
        // given for each round.
        service->ActAs(player, player, [] { Rules::Me().AvatarGuildRaceToken->RaceTokenCount = 1; });
        Offer(order->ID);
        ASSERT_EQ(Take(player), "Success") << order->ID;
        // Neither a deed of another kind nor the right deed with another object may count, even 99
        // times. Orders whose ActionParam1 is 0 name no particular object, so the second check is
        // left out for them.
        Do(player, Blueprint::GuildRaceOrderAction::None, order->ActionParam1, 99);
        if (order->ActionParam1) Do(player, order->Action, order->ActionParam1 + 1, 99);
        // The refused attempt must leave the order in place, since the same order is handed in
        // successfully two lines on.
        EXPECT_EQ(Close(player), "BadGuildRaceOrderTaskState") << Name(order->Action);
        // Five more than the goal: the surplus must neither block the order nor earn more than its
        // OrderScore.
        Do(player, order->Action, order->ActionParam1, order->ActionParam2 + 5);
        EXPECT_EQ(Close(player), "Success") << Name(order->Action);
        expected += order->OrderScore;
        EXPECT_EQ(Score(), expected);
    }
}

TEST_F(GuildRaceRules, OnlyOneOfTwoMembersGetsAnOrderAndTheOtherKeepsTheToken) {
    constexpr int bread = 7;
    EXPECT_EQ(ResultAs(other, Make<GuildRaceOpenReq>(turn, guild)), "AlreadyRaceOpened");
    Offer(bread);
    EXPECT_EQ(Take(player), "Success");
    // Taking the order moved the box's CreateAt, so the second member is refused because of the
    // box. The refusal must come before the token is spent: 5 stays 5 for this member, while the
    // first goes from 5 to 4.
    EXPECT_EQ(Take(other), "BadOrderBoxCreateAt");
    EXPECT_EQ(Tokens(player), 4);
    EXPECT_EQ(Tokens(other), 5);
    // The box is filled again so that the refusal can only be due to the order that the player
    // already holds.
    Offer(bread);
    EXPECT_EQ(Take(player), "RaceInProgress");
    EXPECT_EQ(ResultOf(Make<GuildRaceOrderTaskDropReq>(turn, guild, race, TaskOf(player))), "Success");
    EXPECT_EQ(TaskOf(player), 0);
    EXPECT_EQ(Tokens(player), 4) << "the token is lost";
    EXPECT_EQ(ResultAs(other, Make<GuildRaceOrderBoxCloseReq>(turn, guild, race, 1)), "BadMemberGrade");
    EXPECT_EQ(ResultOf(Make<AvatarGuildRaceOrderTokenAddReq>()), "BadTokenCount");
    // Removes the member's own race record, as for someone who had none when the race was opened.
    // Entering must create it, or the order could not be taken.
    service->ActAs(other, other, [] { Rules::Me().AvatarGuildRace = nullptr; });
    EnterAs(other);
    Offer(bread);
    EXPECT_EQ(Take(other), "Success") << "a player who settled after the race was opened can take part";
}

TEST_F(GuildRaceRules, OrdersFulfilledInTimeCountAndRewardsAreGivenOnce) {
    constexpr int raft = 16;
    for (int64_t who : {player, other}) {
        // The box is refilled for each member, so both hold the same order at once.
        Offer(raft);
        EXPECT_EQ(Take(who), "Success");
    }
    // Only the player fulfils the order, and Close is never called, so the points checked below
    // must be credited without it.
    Do(player, Blueprint::GuildRaceOrderAction::RaftClose, 0);
    auto record = [&] { return Make<GuildRaceResultRecordReq>(turn, guild, race); };
    auto boxes = [&] { return Make<GuildRaceResultRewardCollectReq>(turn, guild, race); };
    auto ticket = [&] { return Make<GuildRaceRankRewardCollectReq>(turn, guild, race); };
    EXPECT_EQ(ResultOf(record()), "RaceInProgress");
    EXPECT_EQ(ResultOf(boxes()), "RaceInProgress");
    ToRewards();
    auto done = Ask<GuildRaceOrderMemberStatAck>(Make<GuildRaceOrderMemberStatReq>(turn, guild, race));
    // A member without an entry in the list counts as 0 points.
    auto pointsOf = [&](int64_t who) {
        auto stat = FindBy(done->GuildRaceOrderMemberStatList, &GuildRaceOrderMemberStat::AvatarId, who);
        return stat ? stat->Score : 0;
    };
    EXPECT_EQ(pointsOf(player), 60) << "even though nobody has collected them";
    EXPECT_EQ(pointsOf(other), 0) << "this member was too late";
    // That is at least 300: 60 from the player's order and 240 from others.
    EXPECT_GE(Score(), 60 + 4 * 60) << "simulated members continue without the player";
    service->ActAs(player, player, [&] {
        EXPECT_EQ(Rules::Me().Guild->GuildExp, Rules::FindStored<Guild>(guild)->GuildExp)
            << "the client is sent all of the guild's experience";
    });
    // A fixed score replaces the one that simulated members happened to reach, so the rewards
    // don't depend on their progress.
    service->ActAs(player, player, [&] { Rules::FindStored<GuildRace>(race)->Score = 500; });
    auto result = Ask<GuildRaceResultRecordAck>(record());
    EXPECT_EQ(result->ResultRecordList.size(), 6u);
    EXPECT_EQ(result->RaceReward->AvatarRewardList.size(), 2u);
    // Boxes and ranking tickets are collected separately, and each remembers on its own that it
    // was given.
    EXPECT_EQ(ResultOf(boxes()), "Success");
    EXPECT_EQ(ResultOf(boxes()), "AlreadyRewardCollected");
    EXPECT_EQ(ResultOf(ticket()), "Success");
    EXPECT_EQ(ResultOf(ticket()), "AlreadyRewardCollected");
    ToNextTurn();
    // The turn has moved on but race still holds the old id, so the two no longer belong together.
    EXPECT_EQ(ResultOf(boxes()), "BadRaceId");
    EXPECT_EQ(ResultOf(Make<GuildRaceOpenReq>(turn, guild)), "Success");
    EXPECT_EQ(Tokens(other), Tokens(player));
}

TEST_F(GuildRaceRules, AFulfilledOrderCountsEvenIfItsMemberLeavesBeforeHandingItIn) {
    constexpr int raft = 16;
    // Both cases run in one guild: the member is dismissed, joins again, and a new race is opened
    // for the next round. The score is read just before and after the dismissal, with no time
    // skipped between, so the difference is that member's alone: 0 or 60.
    for (bool isFulfilled : {false, true}) {
        Offer(raft);
        EXPECT_EQ(Take(other), "Success");
        if (isFulfilled) Do(other, Blueprint::GuildRaceOrderAction::RaftClose, 0);
        const int64_t before = Score();
        EXPECT_EQ(ResultOf(Make<GuildKickReq>(guild, other)), "Success");
        EXPECT_EQ(Score() - before, isFulfilled ? 60 : 0);
        EXPECT_EQ(ResultAs(other, Make<GuildJoinReq>(guild)), "Success");
        ToNextTurn();
        race = Ask<GuildRaceOpenAck>(Make<GuildRaceOpenReq>(turn, guild))->GuildRace->RaceId;
    }
}

TEST_F(GuildRaceRules, UncollectedRewardsArriveByMailOnce) {
    constexpr int leftBehind = 3, goodsInAMail = 75; // the most that one race can bring
    // Sums over all mails of this kind, and nothing here removes any, so the result is a running
    // total. A reward that is mailed twice therefore shows up as a surplus.
    auto byMail = [&](int64_t who) {                 // returns the number of items
        return Of<int>(who, [&] {
            int things = 0;
            for (auto& mail : Rules::Me().AvatarMail->MailList) {
                if (mail->MailRef != leftBehind) continue;
                int goods = 0;
                for (auto& item : mail->Stuff) goods += item->Count;
                EXPECT_LE(goods, goodsInAMail) << "there must be room for it even after a long absence";
                things += mail->Crystal + goods;
                for (auto& item : mail->Ticket) things += item->Count;
            }
            return things;
        });
    };
    // Must be called before the boxes are counted, because what they hold depends on the score.
    auto earn = [&] { // first place, and all boxes
        service->ActAs(player, player, [&] { Rules::FindStored<GuildRace>(race)->Score = 50000; });
    };
    // Works out what the race's boxes hold for this member from the rules, without collecting
    // anything, as the figure that the mail must match.
    auto inBoxes = [&](int64_t who) {
        return Of<int>(who, [&] {
            int things = 0;
            for (auto& box : Rules::RewardBoxesFor(Rules::MyId(), *Rules::FindStored<GuildRace>(race)))
                things += box->RewardItem->Count;
            return things;
        });
    };
    auto inRankings = [&](int64_t who) { // the guild's prizes for last week
        int things = 0;
        auto ack = AskAs<GuildRankingResultRecordAck>(who, Make<GuildRankingResultRecordReq>(guild));
        for (auto& result : ack->ResultRecordList) {
            things += result->RankingReward->Crystal;
            for (auto& ticket : result->RankingReward->Ticket) things += ticket->Count;
        }
        return things;
    };
    earn();
    // Entering with the clock set back must not make the service treat the running race as
    // finished. The day is added again afterwards, so the rest of the test starts from the
    // original time.
    service->Skip(Days(-1));
    EnterAs(other);
    EXPECT_EQ(byMail(other), 0) << "the clock was a day ahead, and the race isn't over";
    service->Skip(Days(1));
    ToRewards();
    // The tickets for promotion, which are expected on top of the boxes. The same number is used
    // for all later races in this test.
    const int tickets = Of<int>(player, [&] {
        int count = 0;
        auto result = Rules::ResultOf(*Rules::FindStored<Guild>(guild), *Rules::FindStored<GuildRace>(race));
        for (auto& ticket : result.promotion->UpRewardTicket) count += ticket->Count;
        return count;
    });
    Ask(Make<GuildRaceResultRecordReq>(turn, guild, race));
    // The player collects the tickets but leaves the boxes, and the other member leaves both. The
    // mails must therefore differ: boxes only for one, boxes and tickets for the other.
    EXPECT_EQ(ResultOf(Make<GuildRaceRankRewardCollectReq>(turn, guild, race)), "Success");
    const int first = inBoxes(other) + tickets, boxesOfPlayer = inBoxes(player);
    EXPECT_EQ(byMail(other), 0) << "it can still be collected";
    // Two turns pass, with both players entering in each, so the second time shows that nothing is
    // mailed again.
    ToNextTurn();
    ToNextTurn();
    EXPECT_EQ(byMail(player), boxesOfPlayer);
    EXPECT_EQ(byMail(other), first);

    int left = first;
    auto open = [&] { race = Ask<GuildRaceOpenAck>(Make<GuildRaceOpenReq>(turn, guild))->GuildRace->RaceId; };
    // The other player never enters during these rounds. Each check follows the opening of the
    // next race by the player, by which time the previous race's rewards must have been mailed.
    for (int races = 0; races < 10; ++races) {
        open();
        EXPECT_EQ(byMail(other), left) << "the other player has been away";
        earn();
        left += inBoxes(other) + tickets;
        SkipToNextTurn();
    }
    // The first time brings the rewards of the tenth race, which no later race has been opened
    // for; the second must add nothing.
    for (int times = 0; times < 2; ++times) {
        EnterAs(other);
        EXPECT_EQ(byMail(other), left);
    }
    open();
    earn();
    service->Skip(Days(1));
    // Reckoned while the player is still a member. The race is over here, so the tickets count
    // too, and leaving must mail everything at once.
    left += inBoxes(other) + tickets + inRankings(other);
    EXPECT_EQ(ResultAs(other, Make<GuildMemberLeaveReq>(guild)), "Success");
    EXPECT_EQ(byMail(other), left);

    for (bool isDismissed : {false, true}) {
        service->Skip(Minutes(10)); // until the other player may join again
        EXPECT_EQ(ResultAs(other, Make<GuildJoinReq>(guild)), "Success");
        SkipToNextTurn();
        open();
        earn();
        // No tickets this time: the race is still running when the member goes, so there is no
        // final rank yet, but the boxes reached so far are kept.
        left += inBoxes(other) + inRankings(other);
        EXPECT_EQ(isDismissed ? ResultOf(Make<GuildKickReq>(guild, other))
                              : ResultAs(other, Make<GuildMemberLeaveReq>(guild)),
            "Success");
        EXPECT_EQ(byMail(other), left) << "gone before the end of the race, dismissed: " << isDismissed;
    }
}

TEST_F(GuildRaceRules, GoodsAreNotAddedToAMailThatAMemberMayBeReading) {
    // Puts a mail without goods into the mailbox first. If later goods were added to it, its entry
    // would turn from false to true.
    service->ActAs(other, other, [] {
        auto waiting = Make<Mail>();
        waiting->Coin = 70;
        Rules::MailUncollected(waiting);
    });
    // The member stays in town from here on, without entering again, so the client may already be
    // showing the waiting mail.
    service->PutIntoTown(other, other);
    std::vector expected{false}; // then one for each race whose boxes contained goods for this member

    // The next race is opened once by each player, because the rewards must be mailed separately
    // whichever of them causes it. If both races bring goods, the expected list is false, true,
    // true.
    for (int64_t whoOpensTheNext : {player, other}) { // no response to them reports a new mail
        service->ActAs(player, player, [&] {
            auto hasGoods = [](auto& box) { return box->ItemType == Blueprint::GuildRacePointRewardItemType::Stuff; };
            auto itsRace = Rules::FindStored<GuildRace>(race);
            itsRace->Score = 50000;
            if (std::ranges::any_of(Rules::RewardBoxesFor(other, *itsRace), hasGoods)) expected.push_back(true);
        });
        SkipToNextTurn();
        race = AskAs<GuildRaceOpenAck>(whoOpensTheNext, Make<GuildRaceOpenReq>(turn, guild))->GuildRace->RaceId;
    }
    std::vector<bool> haveGoods;
    service->ActAs(other, other, [&] {
        constexpr int leftBehind = 3;
        for (auto& mail : Rules::Me().AvatarMail->MailList)
            if (mail->MailRef == leftBehind) haveGoods.push_back(!mail->Stuff.empty());
    });
    EXPECT_EQ(haveGoods, expected);
}

TEST_F(GuildRaceRules, TheLastPromotedGuildGetsTheTicketsForPromotion) {
    ToRewards();
    service->ActAs(player, player, [&] {
        auto own = Rules::FindStored<GuildRace>(race);
        // Tries out a score by writing it into the stored race and asking for the result. A rank
        // of 0 doesn't count as promoted.
        auto rises = [&](int score) {
            own->Score = score;
            auto result = Rules::ResultOf(*Rules::FindStored<Guild>(guild), *own);
            return result.rank > 0 && result.rank <= result.promotion->UpMax;
        };
        // The loop tests the next lower score before moving to it, so least ends as the lowest
        // score in steps of 10 that is still promoted.
        int least = 3005; // no rival's score ends in 5, so nobody has the same score
        while (rises(least - 10)) least -= 10;
        // Needed because the last try left a score that fails. If 2405 rises and 2395 does not,
        // least is 2405 but the race still holds 2395.
        own->Score = least;
    });
    auto result = Ask<GuildRaceResultRecordAck>(Make<GuildRaceResultRecordReq>(turn, guild, race));
    auto promotion = Row<Blueprint::GuildRaceLeaguePromotion>(result->RaceLeaguePromotionRef);
    EXPECT_EQ(result->RaceReward->RaceUpDown, GuildRaceUpDown::Up);
    auto reward = promotion->UpRewardTicket[0];
    auto tickets = [&] {
        return Of<int>(player, [&] { return Rules::OwnedCount(Rules::Stock::Ticket, reward->ItemRef); });
    };
    // The player may own such tickets already, so only the difference is compared.
    const int before = tickets();
    EXPECT_EQ(ResultOf(Make<GuildRaceRankRewardCollectReq>(turn, guild, race)), "Success");
    EXPECT_EQ(tickets() - before, reward->Count);
}

TEST_F(GuildRaceRules, OtherGuildsProgressByThemselvesAndAllPlayersSeeTheSame) {
    auto standings = [&](int64_t who) { return Standings(who, guild); };
    auto before = standings(player);
    EXPECT_EQ(before.size(), 6u);
    // Four rounds of five hours, which ends 21 hours into the turn, before the race is over.
    for (int hours = 0; hours < 20; hours += 5) {
        service->Skip(Hours(5));
        Enter();
        auto now = standings(player);
        EXPECT_EQ(now, standings(other));
        // A guild that vanished from the track would be read as 0 here and fail the check if it
        // had points before.
        for (auto [rival, score] : before) EXPECT_GE(now[rival], score);
        before = now;
    }
    EXPECT_GT(Score(), 0) << "simulated members of the guild have done something meanwhile";
    service->ActAs(player, player, [&] {
        auto isFree = [](auto& box) { return box->CreateAt <= Rules::Now(); };
        // Simulated members take orders too, but they must leave some boxes for the players.
        EXPECT_GE(std::ranges::count_if(Rules::FindStored<GuildRace>(race)->RaceOrderBoxList, isFree), 3);
    });
    SkipToNextTurn();
    Enter();
    service->ActAs(player, player, [&] {
        EXPECT_EQ(Rules::Me().Guild->GuildExp, Rules::FindStored<Guild>(guild)->GuildExp) << "the player was away then";
    });
}

TEST_F(GuildRaceRules, ARivalsScoreDoesNotDropWhenItsFirstMemberOpensTheRace) {
    constexpr int64_t newcomer = 1000000000000030001, simulatedGuild = 1;
    // This player has to exist and have a sufficient level before entering and joining; the
    // fixture's helpers only take care of player and other.
    service->ActAs(newcomer, newcomer, [] {
        Rules::CreatePlayer();
        Rules::Me().AvatarLevel->Level = 20;
    });
    EnterAs(newcomer);
    ASSERT_EQ(ResultAs(newcomer, Make<GuildJoinReq>(simulatedGuild)), "Success");
    ToNextTurn();
    race = Ask<GuildRaceOpenAck>(Make<GuildRaceOpenReq>(turn, guild))->GuildRace->RaceId;
    // The guild may have been promoted.
    service->ActAs(player, player, [&] { Rules::FindStored<GuildRace>(race)->LeagueRef = 1; });
    service->Skip(Hours(18));
    // Read before any real member has opened the race for that guild, so this is the score that
    // the track shows for it on its own. All later checks compare against it, and no time is
    // skipped in between.
    const int64_t before = Standings(player, guild)[simulatedGuild];
    auto opened = AskAs<GuildRaceOpenAck>(newcomer, Make<GuildRaceOpenReq>(turn, simulatedGuild))->GuildRace;
    EXPECT_EQ(opened->Score, before) << "the score on the track also counts for the boxes";
    // The points credited to the members must add up to the guild's score, so that none appear
    // from nowhere.
    auto broughtByMembers = [&] {
        int64_t points = 0;
        auto ack = AskAs<GuildRaceOrderMemberStatAck>(
            newcomer, Make<GuildRaceOrderMemberStatReq>(turn, simulatedGuild, opened->RaceId));
        for (auto& stat : ack->GuildRaceOrderMemberStatList) points += stat->Score;
        return points;
    };
    EXPECT_EQ(broughtByMembers(), before);
    EXPECT_EQ(Standings(player, guild)[simulatedGuild], before);
    EXPECT_EQ(Standings(newcomer, simulatedGuild)[simulatedGuild], before) << "the guild's own members see the same";
    // Recreates a race that was opened without taking over any points: no score, no credits and no
    // moment up to which the members' orders were counted. Asking again must restore both the
    // track's score and the credits.
    service->ActAs(newcomer, newcomer, [&] {
        Rules::FindStored<GuildRace>(opened->RaceId)->Score = 0;
        Rules::DeleteStored<GuildRaceOrderMemberStatAck>(opened->RaceId);
        Rules::StoredMoment("GuildRaceOrderOfMates", simulatedGuild) = {};
    });
    EXPECT_EQ(Standings(player, guild)[simulatedGuild], before) << "even if an earlier version has opened the race";
    EXPECT_EQ(broughtByMembers(), before);
    // Here only the credits are missing while the score is right. They must be filled in without
    // adding to the score a second time.
    service->ActAs(newcomer, newcomer, [&] { Rules::DeleteStored<GuildRaceOrderMemberStatAck>(opened->RaceId); });
    EXPECT_EQ(broughtByMembers(), before) << "the earlier version credited nobody";
}

TEST_F(GuildRaceRules, MembersWhoJoinAfterARaceDoNotCountForIt) {
    // Moves the joining of all simulated members to a day from now, when the race is over. The two
    // players do nothing, so any point would have to come from a member who wasn't there yet.
    service->ActAs(player, player, [&] {
        for (auto& member : Rules::JoinedMembers(*Rules::FindStored<Guild>(guild)))
            if (Rules::IsSimulated(member->MemberId)) member->JoinAt = Rules::Now() + Days(1);
    });
    ToRewards();
    // The clock is now two hours past their joining, so they are members again when the player
    // enters and progress is brought up to date.
    service->Skip(Hours(2));
    Enter();
    EXPECT_EQ(Score(), 0);
}

TEST_F(GuildRaceRules, AGuildThatItsFounderHasLeftBeginsWithoutPoints) {
    EXPECT_EQ(ResultAs(other, Make<GuildMemberLeaveReq>(guild)), "Success");
    service->Skip(Minutes(10));
    EXPECT_EQ(ResultAs(other, Make<GuildJoinReq>(guild)), "Success"); // now listed after the simulated members
    // The guild is handed over before its founder leaves, so it still has a master.
    EXPECT_EQ(ResultOf(Make<GuildMasterModifyReq>(guild, other)), "Success");
    EXPECT_EQ(ResultOf(Make<GuildMemberLeaveReq>(guild)), "Success");
    SkipToNextTurn();
    service->Skip(Hours(20));
    // The race is first opened 21 hours into the turn. Unlike the simulated guild above, which
    // keeps its score from the track, this one must start at 0.
    EXPECT_EQ(AskAs<GuildRaceOpenAck>(other, Make<GuildRaceOpenReq>(turn, guild))->GuildRace->Score, 0);
}
}
