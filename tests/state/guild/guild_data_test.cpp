/*
 * Checks the data of a player's guild and of its races: membership, limits, turns, rewards, tasks
 * and orders. The fixture holds the player's guild, race and task data, which depend on each
 * other: whether a race gives rewards depends on when the player joined the guild, and whether any
 * remain on what the player's share says was collected. Tests therefore call Join first where
 * membership matters, add turns with Schedule and then move the clock.
 */
#include "protocol/guild.h"
#include "protocol/guild_puzzle.h"
#include "protocol/guild_race.h"
#include "protocol/guild_storage.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "state/guild/guild_race_data.h"
#include "state/player_test.h"
#include "state/social/chat_data.h"

namespace guild_data_test {
using namespace Orvo;
using Constant = Blueprint::GuildConstantType;

struct GuildDataTest : PlayerTest {
    // These refer to the objects that me holds when the test begins; they would not follow if me
    // were given new ones.
    const Ref<GuildData> guild = me->Guild;
    const Ref<GuildRaceData> race = me->GuildRace;
    const Ref<AvatarGuildRaceOrderData> myShare = me->AvatarGuildRaceOrder;

    // Member 42 is the player, beside a master with number 7. The text gives the player's
    // remaining fields, without braces.
    void Join(const std::string& member) {
        guild->SetGuild(MakeRecord<Guild>("'GuildId':5,'MemberList':[{'MemberId':7,'MemberState':'Joined',"
                                          "'MemberGrade':'Master'},{'MemberId':42," +
                                          member + "}]"));
    }
    void Schedule(int64_t turnId, DateTime start) { // a day of racing, and two for the rewards
        auto turn = New<GuildRaceSchedule>();
        turn->TurnId = turnId;
        turn->StartAt = start;
        turn->EndAt = start + Days(1);
        turn->RewardExpireAt = start + Days(3);
        race->RaceScheduleList.push_back(turn);
    }
};

TEST_F(GuildDataTest, AnApplicantHasAGuildButHasNotJoinedIt) {
    EXPECT_FALSE(guild->HasGuild() || guild->ImManager(GuildMemberGrade::Unknown));
    Join("'MemberState':'JoinPending'");
    EXPECT_TRUE(guild->HasGuild());
    EXPECT_FALSE(guild->HasJoinGuild());
    Join("'MemberState':'Joined','MemberGrade':'Elder'");
    EXPECT_TRUE(guild->HasJoinGuild() && guild->ImManager(GuildMemberGrade::Normal));
    // The grade asked for must be exceeded, not just reached: an Elder is above Normal but not
    // above Elder.
    EXPECT_FALSE(guild->ImManager(GuildMemberGrade::Elder));
}

TEST_F(GuildDataTest, LeavingTheGuildRemovesAllItsData) {
    Join("'MemberState':'Joined'");
    auto chat = DataManager::Instance().GuildChat;
    chat->Add(7, "Mia", "Hello", 3, ChatType::GUILD, noon);
    guild->SetGuildSupportList(MakeRecords<GuildSupport>({""}));
    guild->SetGuildStorageItemList(MakeRecords<GuildStorageItem>({"'Count':2", "'Count':3"}));
    me->GuildPuzzle = New<GuildPuzzle>();
    me->GuildPuzzleToken = New<AvatarGuildPuzzleToken>();
    // Setting the same guild again is a refresh and must keep what belongs to it; its loss,
    // further down, clears chat, lists, puzzle and token.
    guild->SetGuild(guild->Guild, DateTime());
    EXPECT_TRUE(me->GuildPuzzle && chat->buffer.GetCount() == 1);
    EXPECT_EQ(guild->GetStorageItemCount(), 5);

    guild->SetGuild(nullptr, noon);
    EXPECT_EQ(chat->buffer.GetCount(), 0);
    EXPECT_TRUE(guild->GuildSupportList.empty() && guild->GuildStorageItemList.empty());
    EXPECT_FALSE(me->GuildPuzzle || me->GuildPuzzleToken);
    EXPECT_EQ(guild->GuildCanJoinAt, noon);
}

TEST_F(GuildDataTest, LimitsAndWaitsComeFromTheGuildsConstants) {
    AddRow<Blueprint::GuildConstant>(Constant::GuildStorageItemCollectCountMax, "'Value':'5'");
    guild->SetGuildStorage(MakeRecord<AvatarGuildStorage>("'CollectCount':3,'CountResetAt':'2025-03-10 12:00:00'"));
    // 5 allowed less 3 collected leaves 2. Once the reset time is past, the stored count no longer
    // matters and the full 5 are free again, without a new record.
    EXPECT_EQ(guild->GetStorageItemCollectableCount(), 2);
    AddRow<Blueprint::GuildConstant>(Constant::GuildSupportDonateCountMax, "'Value':'10'");
    guild->SetGuildSupport(MakeRecord<AvatarGuildSupport>("'DonateCount':10,'DonateResetAt':'2025-03-10 12:00:00'"));
    EXPECT_EQ(guild->GetDonationsLeft(), 0);
    ServerClock->Set(noon + tick);
    EXPECT_EQ(guild->GetStorageItemCollectableCount(), 5);
    EXPECT_EQ(guild->GetDonationsLeft(), 10);

    AddRow<Blueprint::GuildConstant>(Constant::GuildRecommendationCoolTimeSecond, "'Value':'30'");
    guild->SetSearchedGuilds(MakeRecords<GuildInfo>({""}));
    ServerClock->Set(noon + Minutes(1));
    // An answer of null keeps the guilds found before but still starts the wait again: 60 seconds
    // plus 30 makes 90.
    guild->SetSearchedGuilds(nullptr);
    EXPECT_EQ(guild->SearchedGuilds.size(), 1u);
    EXPECT_EQ(guild->CanRecommandAt, noon + Seconds(90));

    // A value that is not wholly a number and a constant without a row both read as 0, each with
    // its own error.
    AddRow<Blueprint::GuildConstant>(Constant::GuildNameLengthMax, "'Value':'12a'");
    EXPECT_EQ(GuildData::GetGuildConstantInt(Constant::GuildNameLengthMax), 0);
    EXPECT_EQ(GuildData::GetGuildConstantInt(Constant::GuildNameLengthMin), 0);
    EXPECT_EQ(TakeErrors(), (Texts{"GuildConstant GuildNameLengthMax is not valid ingeter string:12a",
                                "GuildConstant GuildNameLengthMin is not found."}));
}

TEST_F(GuildDataTest, ARaceRunsAndThenGivesRewards) {
    Join("'MemberState':'Joined','JoinAt':'2025-03-01 00:00:00'");
    Schedule(1, noon);
    EXPECT_TRUE(HoldsDuring(noon, noon + Days(3) - tick, [&] { return race->GetCurrentGuildRaceSchedule(); }));
    EXPECT_FALSE(race->IsExpiredRace()) << "the guild may still enter";
    race->SetGuildRace(MakeRecord<GuildRace>("'TurnId':1"));
    EXPECT_TRUE(HoldsUntil(noon + Days(1) - tick, [&] { return !race->IsExpiredRace(); }));
    // Rewards are expected from a tick after the race ends until a tick before RewardExpireAt.
    EXPECT_TRUE(HoldsDuring(noon + Days(1) + tick, noon + Days(3) - tick, [&] { return race->IsEnableRaceReward(); }));

    Join("'MemberState':'Joined','JoinAt':'2025-03-10 12:00:00'");
    race->SetGuildJoinTime();
    // Rewards are open on this day, so only the later join time can refuse them.
    ServerClock->Set(noon + Days(2));
    EXPECT_FALSE(race->IsEnableRaceReward()) << "joined too late";
}

TEST_F(GuildDataTest, IfTurnsOverlapTheGuildsOwnIsTheCurrentOne) {
    Schedule(1, noon - Days(2));
    Schedule(3, noon + Days(4));
    // Turn 2 starts while turn 1 still gives rewards, until a day after noon. With no race of its
    // own the guild sees turn 1, and after SetGuildRace it sees turn 2.
    Schedule(2, noon);
    EXPECT_EQ(race->GetCurrentGuildRaceSchedule()->TurnId, 1);
    EXPECT_EQ(race->GetNextGuildRaceSchedule()->TurnId, 3);
    race->SetGuildRace(MakeRecord<GuildRace>("'TurnId':2"));
    EXPECT_EQ(race->GetCurrentGuildRaceSchedule()->TurnId, 2);
    // The rewards of turn 2 ended a day before, so turn 3 takes over although the guild's own race
    // is still that of turn 2.
    ServerClock->Set(noon + Days(4));
    EXPECT_EQ(race->GetCurrentGuildRaceSchedule()->TurnId, 3);
    EXPECT_TRUE(race->IsExpiredRace());
    EXPECT_FALSE(race->GetNextGuildRaceSchedule());
}

TEST_F(GuildDataTest, RewardsRemainUntilTheyAreCollected) {
    struct Case {
        const char* reward;
        int collected; // bits: 2 for the reward of the result, 4 for that of the rank
        bool remains;
    };
    // The rank's reward is due for Stay or Up until bit 4 is set, and the result's reward for a
    // list with entries until bit 2 is set. So Stay with 2 still has the rank's reward to come,
    // and Down with 5, which is 4 and 1, that of the result.
    for (auto [reward, collected, remains] : {Case{"'RaceUpDown':'Down'", 0, false}, {"'RaceUpDown':'Stay'", 2, true},
             {"'RaceUpDown':'Up'", 4, false}, {"'RaceUpDown':'Down','AvatarRewardList':[{}]", 5, true},
             {"'RaceUpDown':'Up','AvatarRewardList':[{}]", 6, false}}) {
        me->GuildRaceReward->RaceReward = MakeRecord<GuildRaceReward>(reward);
        myShare->ResetOrderTask();
        myShare->SetRewardCollectState(GuildRaceRewardCollectState(collected));
        EXPECT_EQ(me->GuildRaceReward->IsRemainReward(), remains) << reward;
    }
    race->SetGuildRaceInfo(MakeRecords<GuildRaceInfo>({""}), noon);
    race->SetGuildRaceOrderMemberStatList(MakeRecords<GuildRaceOrderMemberStat>({""}));
    race->ClearRaceData();
    EXPECT_TRUE(race->RaceInfoList.empty() && race->GuildRaceOrderMemberStatList.empty());
    EXPECT_TRUE(me->GuildRaceReward->IsRemainReward()) << "as long as the result is unknown";
}

TEST_F(GuildDataTest, TheScoreBarReachesToTheNextRewardOfTheLeague) {
    Join("'MemberState':'Joined'");
    AddRow<Blueprint::GuildRacePointReward>(1, "'RacePoint':500");
    AddRow<Blueprint::GuildRacePointReward>(2, "'RacePoint':1200,'LeagueLimit':3");
    AddRow<Blueprint::GuildRacePointReward>(3, "'RacePoint':1500,'LeagueLimit':2");
    race->SetGuildRace(New<GuildRace>());
    EXPECT_EQ(race->League(), 1) << "a guild without a league";
    race->SetGuildRace(MakeRecord<GuildRace>("'LeagueRef':2,'Score':5000"));
    EXPECT_EQ(race->League(), 2);
    race->SetGuildRaceInfo(MakeRecords<GuildRaceInfo>({"'GuildId':6,'Score':1000"}), noon);
    // The list lacks the player's guild 5, and the bar then stays below the 1000 points of guild
    // 6. Once guild 5 is listed it reaches past them. Neither result comes near 5000, so the bar
    // is not measured by the score in the race record.
    EXPECT_EQ(race->GetMaxValueInRace(), 850);
    race->RaceInfoList.push_back(MakeRecord<GuildRaceInfo>("'GuildId':5,'Score':10"));
    EXPECT_EQ(race->GetMaxValueInRace(), 2600);
    EXPECT_TRUE(HoldsUntil(noon - tick, [&] { return !race->IsExpiredRaceInfoData(); }));
}

TEST_F(GuildDataTest, AMemberTakesOneTaskAtATimeWhileTokensLast) {
    race->SetGuildRace(New<GuildRace>());
    me->AvatarGuildRaceToken = MakeRecord<AvatarGuildRaceToken>("'RaceTokenCount':1");
    auto task = MakeRecord<GuildRaceOrderTask>("'TaskNo':3,'MemberId':7");
    race->AddRaceOrderTaskList(task);
    EXPECT_TRUE(race->IsEnableAcceptMission());
    // The same TaskNo updates the record already listed instead of adding another, so the task
    // passes from member 7 to the player.
    race->AddRaceOrderTaskList(MakeRecord<GuildRaceOrderTask>("'TaskNo':3,'MemberId':42"));
    EXPECT_EQ(race->GetRaceOrderTaskOfMember(myID), task) << "screens refer to this record";
    EXPECT_FALSE(race->IsEnableAcceptMission());
    race->RemoveRaceOrderTaskList(3);
    EXPECT_TRUE(race->IsEnableAcceptMission());
    me->AvatarGuildRaceToken->RaceTokenCount = 0;
    EXPECT_FALSE(race->IsEnableAcceptMission());
}

TEST_F(GuildDataTest, AnOpenOrderNeedsItsLevel) {
    AddRow<Blueprint::GuildRaceOrder>(4, "'LevLimit':20");
    auto box = MakeRecord<GuildRaceOrderBox>("'OrderRef':4");
    box->CreateAt = noon;
    me->Level = 20;
    // Both methods give a reason against it, so an empty result means yes. Level 20 just meets the
    // limit.
    EXPECT_FALSE(race->WhyNotChoose(*box) || race->WhyNotTake(*box));
    me->Level = 19;
    EXPECT_TRUE(race->WhyNotTake(*box));
    EXPECT_TRUE(HoldsUntil(noon - tick, [&] { return !race->WhyNotChoose(*box); })) << "everybody sees its pause";
}

TEST_F(GuildDataTest, ThePlayersTasksAreThoseOfTheLastLogin) {
    myShare->SetAvatarGuildRaceOrderData(MakeRecord<AvatarGuildRace>(
        "'TurnId':1,'RewardCollectState':'RankRewardCollected','TaskList':[{'TaskNo':9,'State':'Accept'}]"));
    // The second call replaces the first as a whole: task 9 and the collected reward of turn 1 are
    // gone. The active task is the one in state Accept, number 2 with the value 8.
    myShare->SetAvatarGuildRaceOrderData(MakeRecord<AvatarGuildRace>(
        "'TurnId':2,'TaskList':[{'TaskNo':1,'State':'Close','TaskValue':5},{'TaskNo':2,'State':'"
        "Accept','TaskValue':8}]"));
    EXPECT_EQ(myShare->TaskList.size(), 2u);
    EXPECT_EQ(myShare->GetActiveTaskOrder(), myShare->GetTaskOrder(2));
    EXPECT_TRUE(myShare->ActiveTask);
    EXPECT_EQ(myShare->ActiveTaskValue, 8);
    EXPECT_FALSE(myShare->CheckRaceRewardCollectState(GuildRaceRewardCollectState::RankRewardCollected));
    // Clearing ends the active task but keeps the turn, while a null record sets turn and value
    // back to 0.
    myShare->ClearOrderTask();
    EXPECT_FALSE(myShare->ActiveTask);
    EXPECT_EQ(myShare->TurnID, 2);
    myShare->SetAvatarGuildRaceOrderData(nullptr);
    EXPECT_EQ(myShare->TurnID + myShare->ActiveTaskValue, 0);
}
}
