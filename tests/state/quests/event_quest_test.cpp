/*
 * Checks what an event quest pays, which goal each action has and which line an NPC says. The
 * fixture builds the quest from a table record and an NPC's order. A supply action takes its goal
 * and its payment from that order, other actions from the quest's record.
 */
#include "protocol/dweller.h"
#include "protocol/factory.h"
#include "protocol/quest.h"
#include "state/player_test.h"
#include "state/quests/event_quest_data.h"

namespace {
struct EventQuestTest : PlayerTest {
    const Ref<EventQuestData> quest = New<EventQuestData>();

    EventQuestTest() {
        quest->refId = 1;
        quest->QuestRef = MakeRecord<Blueprint::EventQuest>(
            "'OpenNpcID':12,'Coin':5,'Exp':6,'Action1Param1':3,'Action1Param2':4,'Action2':'NpcOrderSupply'");
        quest->npcOrder = MakeRecord<Orvo::NpcOrder>("'ItemRef':7,'Count':2");
    }
    std::string Described(int actionNo) {
        auto action = quest->GetActionData(actionNo);
        return testing::PrintToString(std::tuple(action.strAction, action.refId, action.count, action.npcId));
    }
};
}

TEST_F(EventQuestTest, OrderedGoodsArePaidByTheirWorth) {
    EXPECT_EQ(quest->Coin(), 0) << "the goods aren't in the tables";
    AddRow<Blueprint::Stuff>(7, "'NpcOrderCoin':20000,'NpcOrderExp':8");
    // Two items at 20000 each; the 5 coins of the quest itself aren't added.
    EXPECT_EQ(quest->Coin(), 40000);
    EXPECT_EQ(quest->Exp(), 16);
    quest->QuestRef->Action2 = Blueprint::EventQuestActionType::Undefined;
    EXPECT_EQ(quest->Coin(), 5);
    EXPECT_EQ(quest->Exp(), 6);
}

TEST_F(EventQuestTest, EachActionHasItsGoalAndItsLines) {
    EXPECT_EQ(Described(1), R"(("Undefined", 3, 4, 12))");
    // The record has no parameters for action 2, so the item and the count come from the order.
    EXPECT_EQ(Described(2), R"(("NpcOrderSupply", 7, 2, 12))");
    // The quest has no third action, yet the NPC is still filled in.
    EXPECT_EQ(Described(3), R"(("", 0, 0, 12))");
    AddRow<Blueprint::L10N::EventQuestString>(
        1, "'Open':'Help!','Action1':'First','Action2':'Bring','Action2Close':'Thanks'");
    EXPECT_EQ(quest->GetTalkString(quest->GetTalkState(12)), "Help!");
    EXPECT_EQ(quest->GetTalkString(QuestTalkState::NpcTalk), "");
    quest->state = Orvo::EventQuestState::Opened;
    quest->SetCurrentAction(2, 4, 1);
    // The count is the last argument of SetCurrentAction, 1, not the 4 before it.
    EXPECT_EQ(quest->GetActionSuccessCount(2), 1);
    EXPECT_EQ(quest->GetTalkString(quest->GetTalkState(12)), "Bring");
    EXPECT_EQ(quest->GetTalkString(QuestTalkState::ItemSupplyClose), "Thanks");
}
