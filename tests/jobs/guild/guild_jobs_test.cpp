// Changes to the guild and its race. Each change is applied once, and only to the members that it concerns. Former
// members keep nothing.
#include "core/game/server_clock.h"
#include "core/jobs/job_helper.h"
#include "jobs/guild/guild_jobs.h"
#include "jobs/guild/guild_race_jobs.h"
#include "protocol/guild.h"
#include "protocol/guild_race.h"
#include "state/avatar/my_avatar_data.h"
#include "state/guild/avatar_guild_race_order_data.h"
#include "state/guild/guild_data.h"
#include "state/guild/guild_race_data.h"
#include "state/town_test.h"

namespace guild_jobs_test {
using namespace Orvo;

// The player is member 42, an Elder of guild 5, and 43 is its Master. The race is number 8 in turn
// 3 with a score of 10 and one order box, so each test can tell an applied change from an ignored
// one.
class GuildJobsTest : public TownTest {
protected:
    const Ref<MyAvatarData> me = data.MyAvatar;

    GuildJobsTest() {
        me->Guild->SetGuild(MakeRecord<Guild>("'GuildId':5,'GuildLv':1,'MemberList':["
                                              "{'MemberId':42,'MemberState':'Joined','MemberGrade':'Elder'},"
                                              "{'MemberId':43,'MemberState':'Joined','MemberGrade':'Master'}]"));
        me->GuildRace->SetGuildRace(
            MakeRecord<GuildRace>("'TurnId':3,'RaceId':8,'Score':10,'RaceOrderBoxList':[{'BoxNo':1}]"));
    }
    // The flag tells a notification from a response to the player's own request. The same change
    // can arrive both ways, and the jobs use the flag to apply it once.
    void Hear(const std::string& change, bool isNoti = true) {
        JobHelper::Run(Jobs::ApplyGuildChanges(MakeRecords<GuildChangeBase>({change}), isNoti));
    }
    void HearOfRace(const std::string& change, bool isNoti = true) {
        JobHelper::Run(Jobs::ApplyGuildRaceChanges(MakeRecords<GuildRaceChangeBase>({change}), isNoti));
    }
    void HearOfOrders(const std::string& change, bool isNoti = true) {
        JobHelper::Run(Jobs::ApplyGuildRaceOrderChanges(MakeRecords<GuildRaceOrderChangeBase>({change}), isNoti));
    }
    // These changes concern the player's own part in the race and need no such flag.
    void ApplyMine(const std::string& change) {
        JobHelper::Run(Jobs::ApplyAvatarGuildRaceChanges(MakeRecords<AvatarGuildRaceChangeBase>({change})));
    }
    // Needs a race: the data is null after the player has left the guild.
    int64_t Score() const { return me->GuildRace->RaceData->Score; }
};

TEST_F(GuildJobsTest, OwnChangesAreAppliedFromResponsesNotFromNotifications) {
    const std::string mine = "'GuildChangeInfo':{'GuildId':5,'Promotion':'Hi','RequestAvatarId':42}";
    // The player asked for this change, so the notification is skipped and the response applies
    // it.
    Hear(mine);
    EXPECT_EQ(me->Guild->Guild->Promotion, "");
    Hear(mine, /*isNoti=*/false);
    EXPECT_EQ(me->Guild->Guild->Promotion, "Hi");
    Hear("'GuildChangeInfo':{'GuildId':6,'Promotion':'Other','RequestAvatarId':43}");
    EXPECT_EQ(me->Guild->Guild->Promotion, "Hi") << "the change is for another guild";
    // Here the player is the member concerned and not the one who asked, so the notification
    // counts.
    Hear("'GuildChangeMemberGrade':{'GuildId':5,'MemberId':42,'MemberGrade':'Normal'}");
    EXPECT_FALSE(me->Guild->ImManager(GuildMemberGrade::Normal));

    HearOfRace("'GuildRaceChangeScore':{'NewScore':70,'RequestAvatarId':42}");
    EXPECT_EQ(Score(), 10);
    // The same score as before, but asked for by member 43: no response will bring it to this
    // player, so it has to be taken from the notification.
    HearOfRace("'GuildRaceChangeScore':{'NewScore':70,'RequestAvatarId':43}");
    EXPECT_EQ(Score(), 70);
    HearOfOrders("'GuildRaceOrderChangeBox':{'BoxNo':1,'OrderRef':4,'RequestAvatarId':42}");
    EXPECT_EQ(me->GuildRace->GetRaceOrderBox(1)->OrderRef, 0);
    HearOfOrders("'GuildRaceOrderChangeBox':{'BoxNo':1,'OrderRef':4,'RequestAvatarId':42}", /*isNoti=*/false);
    EXPECT_EQ(me->GuildRace->GetRaceOrderBox(1)->OrderRef, 4);
}

TEST_F(GuildJobsTest, ARemovedMemberKeepsNoDataOfTheGuild) {
    // Another member's departure must leave the player's own guild in place.
    Hear("'GuildChangeMemberRemove':{'GuildId':5,'MemberId':43,'RequestAvatarId':43}");
    EXPECT_TRUE(me->Guild->HasJoinGuild());
    EXPECT_FALSE(me->Guild->GetMember(43));
    // Gives the cached result an hour to live. Otherwise it could have expired anyway, and the
    // check below would prove nothing.
    me->GuildRaceReward->RaceResultCacheExpireAt = ServerClock->Now() + Hours(1);
    Hear("'GuildChangeMemberRemove':{'GuildId':5,'MemberId':42,'RequestAvatarId':43}");
    EXPECT_FALSE(me->Guild->HasGuild() || me->GuildRace->RaceData);
    EXPECT_TRUE(me->GuildRaceReward->IsExpiredCacheTime());
}

TEST_F(GuildJobsTest, ANewRaceResetsTheDataEvenForThePlayerWhoOpenedIt) {
    // These three fill the player's own tasks, reward state and tokens, so that the reset has
    // something to clear.
    ApplyMine("'AvatarGuildRaceChangeTaskAdd':{'NewRaceOrderTask':{'TaskNo':1,'State':'Accept'}}");
    ApplyMine("'AvatarGuildRaceChangeRewardState':{'RewardCollectState':6}");
    ApplyMine("'AvatarGuildRaceChangeExtraToken':{'TokenCount':1,'ExtraTokenCount':2}");
    EXPECT_EQ(me->AvatarGuildRaceToken->RaceExtraTokenCount, 2);
    // Both parts sit in one change. The opening applies although player 42 asked for it and this
    // is a notification, unlike the other changes. The score from member 43 would count on its
    // own, but is skipped beside an opening: the result is 0 and not 70.
    HearOfRace("'GuildRaceChangeOpen':{'TurnId':4,'RaceId':9,'Score':0,'RequestAvatarId':42},"
               "'GuildRaceChangeScore':{'NewScore':70,'RequestAvatarId':43}");
    EXPECT_EQ(me->GuildRace->CurrentRaceKey().raceId, 9);
    EXPECT_EQ(Score(), 0) << "the rest of that change doesn't count";
    EXPECT_FALSE(me->AvatarGuildRaceOrder->IsExistAcceptTaskOrder());
    EXPECT_EQ(me->AvatarGuildRaceOrder->State, RaceRewardCollectState::Unknown);
    // The token data isn't just emptied but now belongs to the new turn 4.
    EXPECT_EQ(me->AvatarGuildRaceToken->TurnId, 4);
}

TEST_F(GuildJobsTest, ATaskIsListedOnceAndCountsForItsOwner) {
    const std::string task = "'TaskNo':1,'MemberId':43,'State':'Accept'";
    HearOfOrders("'GuildRaceOrderChangeTaskAdd':{" + task + ",'OrderRef':2}");
    // The task number identifies a task, so the second addition replaces the first and its order 3
    // wins over 2.
    HearOfOrders("'GuildRaceOrderChangeTaskAdd':{" + task + ",'OrderRef':3}");
    EXPECT_EQ(me->GuildRace->RaceData->RaceOrderTaskList.size(), 1u);
    EXPECT_EQ(me->GuildRace->GetRaceOrderTask(1)->OrderRef, 3);
    ApplyMine("'AvatarGuildRaceChangeTaskAdd':{'NewRaceOrderTask':{'TaskNo':2,'State':'Accept'}}");
    // Task 2 is known from the player's own data and not from the guild's list. Its progress still
    // arrives with the changes for the guild's orders and has to reach the player's value.
    HearOfOrders("'GuildRaceOrderChangeTaskAction':{'TaskNo':2,'TaskValue':5}");
    EXPECT_EQ(me->AvatarGuildRaceOrder->ActiveTaskValue, 5);
    // The number 7 ends up as Unknown, and the task itself stays in the list.
    ApplyMine("'AvatarGuildRaceChangeTaskState':{'TaskNo':2,'State':7}");
    EXPECT_EQ(me->AvatarGuildRaceOrder->GetTaskOrder(2)->State, RaceOrderTaskState::Unknown);
    HearOfOrders("'GuildRaceOrderChangeTaskRemove':{'TaskNo':1}");
    EXPECT_FALSE(me->GuildRace->GetRaceOrderTask(1));
}
}
