/*
 * Checks main quests, term quests and the timed tasks beside them: who talks about them, what is
 * said, what a skip costs and when they are shown. The talk state follows from the quest's state,
 * its current action or stage and the player's stock, and the text is then looked up by that talk
 * state. Term quests and orders are created from server records by functions that look up the
 * tables, so the rows must exist before. The last test takes a raft once through its states and
 * then copies new data into it.
 */
#include "core/game/game_manager.h"
#include "protocol/avatar.h"
#include "protocol/boat.h"
#include "protocol/facility.h"
#include "protocol/factory.h"
#include "protocol/order.h"
#include "protocol/quest.h"
#include "protocol/storage.h"
#include "state/avatar/storage_data.h"
#include "state/orders/order_data.h"
#include "state/orders/raft_data.h"
#include "state/quests/quest_data.h"
#include "state/session/account_info.h"
#include "state/town_test.h"

namespace {
class QuestDataTest : public TownTest {
protected:
    // These are the NPCs that the records below name as 11, 12 and 13, in the order in which
    // TalksOf asks them.
    static constexpr int32_t giver = 11, listener = 12, taker = 13;
    using enum QuestTalkState;
    using Talks = std::vector<QuestTalkState>;
    MainQuestData quest;

    QuestDataTest() {
        SetRows<Blueprint::Stuff>({"'ID':7,'Type':'Silo'"});
        // Four of item 7 are one too few for the main quest, which wants five, and just enough for
        // the second stage of the term quest.
        me->Seed =
            New<StorageStuffData>(MakeRecord<Orvo::SiloInfo>("'SiloItemList':[{'SiloItemRef':7,'SiloItemCount':4}]"));
        quest.refId = 1;
        quest.QuestRef = MakeRecord<Blueprint::MainQuest>(R"('OpenNpcID':11,
            'Action1':'NpcTalk','Action1Param1':12,'Action1Param2':1,'Action1Param3':13,
            'Action2':'FixedNpcOrderSupply','Action2Param1':7,'Action2Param2':5,'Action2Param3':13,
            'Action3':'FixedNpcOrderSupply','Action3Param1':7,'Action3Param2':5,'Action3Param3':13)");
        SetRows<Blueprint::TermQuest>({"'ID':1,'OpenNpcID':11"});
        SetRows<Blueprint::TermQuestStage>({"'ID':1,'Action':'NpcTalk','Param1':12",
            "'ID':2,'Action':'FixedNpcOrderSupply','Param1':7,'Param2':4,'Param3':13,'SkipCrystal':2",
            "'ID':3,'Action':'FacilityAction','Param1':6"});
    }
    // Asking all three NPCs at once also shows that the other two stay silent.
    template<class Quest> static Talks TalksOf(const Quest& q) {
        return {q.GetTalkState(giver), q.GetTalkState(listener), q.GetTalkState(taker)};
    }
    static Ref<TermQuestData> TermQuestAt(int stage) {
        return TermQuestData::GetTermQuestData(MakeRecord<Orvo::TermQuest>(
            "'TermQuestRef':1,'QuestState':'Accepted','StageValue':1,'TermQuestStageRef':" + std::to_string(stage)));
    }
};
}

TEST_F(QuestDataTest, OnlyTheNpcOfTheCurrentStepTalksAboutAMainQuest) {
    // The action is set but the quest isn't opened yet, so the giver offers it and the listener of
    // action 1 has nothing to say.
    quest.SetCurrentAction(1, 0, 0, 0);
    EXPECT_EQ(TalksOf(quest), (Talks{Open, None, None}));
    quest.state = Orvo::MainQuestState::Opened;
    EXPECT_EQ(TalksOf(quest), (Talks{None, NpcTalk, None}));
    quest.currentActionId = 2;
    EXPECT_EQ(TalksOf(quest), (Talks{None, None, ItemSupplyNotEnough}));
    // With the fifth item the supply is complete and the taker's talk changes, without any call on
    // the quest.
    me->Seed->Items.at(7)->SetCount(5);
    EXPECT_EQ(TalksOf(quest), (Talks{None, None, ItemSupplyClose}));
    quest.state = Orvo::MainQuestState::WaitForClose;
    EXPECT_EQ(TalksOf(quest), (Talks{None, None, None}));
}

TEST_F(QuestDataTest, TheTextBelongsToTheCurrentAction) {
    // The table has no row for the quest yet, which must give an empty text.
    EXPECT_EQ(quest.GetTalkString(Open), "");
    SetRows<Blueprint::L10N::MainQuestString>(
        {"'ID':1,'Open':'Hi','Action2':'Bring','Action2Close':'Good','Action2Complete':'Thanks'"});
    quest.currentActionId = 2;
    Texts said;
    for (auto talk : {None, Open, ItemSupplyNotEnough, ItemSupplyClose, Complete})
        said.push_back(quest.GetTalkString(talk));
    EXPECT_EQ(said, (Texts{"", "Hi", "Bring", "Good", "Thanks"}));
    // The quest has three actions, so for number 4 there is no text to find.
    quest.currentActionId = 4;
    EXPECT_EQ(quest.GetTalkString(Complete), "");
}

TEST_F(QuestDataTest, SkippingAStepCostsWhatIsStillMissing) {
    // This table is keyed by the kind of action instead of an ID.
    SetRows<Blueprint::MainQuestSkip>(
        {"'Action':'FixedNpcOrderSupply','Crystal':3"}, &Blueprint::MainQuestSkip::Action);
    // The last three arguments are the progress of actions 1 to 3. Action 2 lacks 4 of 5 at 3
    // crystals each, which costs 12, and action 3 lacks 3, which costs 9. The four items in the
    // player's stock don't lower the price.
    quest.SetCurrentAction(2, 0, 1, 2);
    EXPECT_EQ(quest.GetSkipCrystal(2), 12);
    EXPECT_EQ(quest.GetSkipCrystal(3), 9);
    EXPECT_EQ(quest.GetSkipCrystal(1), 0);
    // More than the goal of 5 must cost nothing rather than -3.
    quest.value2 = 6;
    EXPECT_EQ(quest.GetSkipCrystal(2), 0);
    // A term quest takes the price from its stage: 4 wanted, 1 done, 2 crystals for each of the 3
    // missing.
    EXPECT_EQ(TermQuestAt(2)->GetSkipCrystal(2), 6);
    // The quest is at stage 2, so asking for stage 1 gives 0.
    EXPECT_EQ(TermQuestAt(2)->GetSkipCrystal(1), 0);
}

TEST_F(QuestDataTest, ATermQuestsTalkDependsOnItsStageUntilItExpires) {
    auto offer = TermQuestData::GetTermQuestData(1, Orvo::TermQuestState::Add, noon + tick);
    EXPECT_TRUE(offer->HasTalk(giver));
    // At exactly the time of expiry the offer is already gone.
    ServerClock->Set(noon + tick);
    EXPECT_FALSE(offer->HasTalk(giver));
    EXPECT_EQ(TalksOf(*TermQuestAt(1)), (Talks{None, NpcTalk, None}));
    EXPECT_EQ(TalksOf(*TermQuestAt(2)), (Talks{None, None, ItemSupplyClose}));
    EXPECT_TRUE(TermQuestAt(3)->IsFacilityAction(6));
    // Stage 2 also has a first parameter of 7, but there it is an item, so the kind of action must
    // be checked too.
    EXPECT_FALSE(TermQuestAt(3)->IsFacilityAction(7) || TermQuestAt(2)->IsFacilityAction(7));
}

TEST_F(QuestDataTest, QuestsMissingInTheTablesAreLoggedAndNotCreated) {
    // A null record gives null without an entry in the log, as the list below shows.
    EXPECT_FALSE(TermQuestData::GetTermQuestData(nullptr));
    EXPECT_FALSE(TermQuestData::GetTermQuestData(MakeRecord<Orvo::TermQuest>("'TermQuestRef':9")));
    // With only the stage missing, the quest is still created and merely has nothing to say.
    EXPECT_EQ(TermQuestAt(9)->GetTalkState(listener), None);
    EXPECT_FALSE(TimeOrderData::GetTimeOrderData(MakeRecord<Orvo::TimeOrder>("'TimeOrderRef':9")));
    EXPECT_FALSE(WillowOrderData::GetWillowOrderData(MakeRecord<Orvo::WillowOrder>("'WillowOrderRef':9")));
    EXPECT_EQ(TakeLog(), (Texts{"TermQuestRef is null: 9", "TermQuestStageRef is null: 9", "TimeOrderRef is null: 9",
                             "WillowOrderRef is null: 9"}));
}

TEST_F(QuestDataTest, ATimeOrderIsOfferedUntilItIsAccepted) {
    SetRows<Blueprint::TimeOrder>({"'ID':1,'NpcID':11"});
    auto order = TimeOrderData::GetTimeOrderData(
        MakeRecord<Orvo::TimeOrder>("'TimeOrderRef':1,'ExpireAt':'2026-01-02 13:00:00'"));
    EXPECT_TRUE(order->HasTalk(giver) && !order->HasTalk(taker));
    // Accepting it ends the giver's talk, but the order must still be shown among the quests.
    order->TimeOrder->TimeOrderState = Orvo::TimeOrderState::Accepted;
    EXPECT_TRUE(order->IsShowQuest() && !order->HasTalk(giver));
}

TEST_F(QuestDataTest, AnAttractionIsMarkedForPlayersWhoCanStillHelp) {
    FacilityAttractionData task(MakeRecord<Orvo::FacilityAttraction>(
        "'State':'Accepted','ExpireAt':'2026-01-02 13:00:00','GoalValue':2,'PlayValue':1,'HelperInfoList':[{}]"));
    auto helper = task.FacilityAttraction->HelperInfoList[0];
    // The player is the one helper so far. That hides the mark in somebody else's town but not in
    // the player's own.
    helper->AvatarID = GameManager->Account->AvatarID();
    EXPECT_TRUE(task.IsShowMark());
    EnterTownOf(otherID);
    EXPECT_FALSE(task.IsShowMark());
    helper->AvatarID = 7;
    EXPECT_TRUE(task.IsShowMark());
    // The goal of 2 is reached, so no more help is wanted from anybody.
    task.FacilityAttraction->PlayValue = 2;
    EXPECT_FALSE(task.IsShowMark());
}

TEST_F(QuestDataTest, TheRaftArrivesAnchorsAndLeaves) {
    RaftData raft(New<Orvo::Raft>());
    Texts seen;
    // A new raft starts at None, so four steps take it once around and back to None.
    for (int step = 0; step < 4; ++step) {
        raft.SetNextRaftState(raft.RaftState);
        seen.push_back(Name(raft.RaftState));
    }
    EXPECT_EQ(seen, (Texts{"Arriving", "Anchored", "Departing", "None"}));
    EXPECT_FALSE(raft.CanShippable());

    // The lock and the cleared time are set up so that CopyFrom can be seen to release the one and
    // renew the other.
    raft.TryLock();
    raft.ChangedAt = DateTime();
    // One closed box is enough for shipping, although the other is still open.
    raft.CopyFrom(MakeRecord<Orvo::Raft>("'BoxList':[{},{'BoxState':'Closed'}]"));
    EXPECT_TRUE(raft.CanShippable() && !raft.IsLocked());
    EXPECT_EQ(raft.ChangedAt.Get(), LocalClock::Now());
}
