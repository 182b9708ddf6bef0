#pragma once
#include "state/quests/quest_data.h"

// A short quest with up to two actions that an NPC offers now and then. If it asks for goods, the coins and
// experience that it awards depend on their value. All other rewards are in its table row. The quest manager creates
// it, but only if that row exists.
class EventQuestData final : public QuestData {
public:
    Orvo::EventQuestState state = {};
    DateTime addAt;                 // when the client was notified of the quest, in server time
    Ref<Orvo::NpcOrder> npcOrder;   // the goods chosen by the server; may be null
    int32_t value1 = 0, value2 = 0; // the player's progress in each action
    Ref<Blueprint::EventQuest> QuestRef;

    void SetCurrentAction(int32_t currentAction, int32_t progress1, int32_t progress2);

    int32_t Coin() const override;
    int32_t Crystal() const override;
    int32_t Exp() const override;
    int32_t Heart() const override;
    int32_t Fame() const override;
    Rewards FurnitureReward() const override;
    Rewards EquipmentReward() const override;
    Rewards StuffReward() const override;
    Rewards ArtifactReward() const override;
    Rewards TicketReward() const override;

    int32_t OpenNpcID() const override;
    bool IsOpenable() const override { return state == Orvo::EventQuestState::Add; }
    bool IsOpened() const override { return state == Orvo::EventQuestState::Opened; }
    bool IsClosable() const override { return state == Orvo::EventQuestState::WaitForClose; }
    void SetClose() override { state = Orvo::EventQuestState::Closed; }

    bool IsItemSupply(int32_t actionId) const override;
    bool IsDynamicItemSupply(int32_t actionId) const { return IsItemSupply(actionId); } // the server chooses the goods
    QuestActionData GetActionData(int32_t actionNo) const override; // npcId is always the NPC who offered the quest
    int32_t GetActionSuccessCount(int32_t actionNo) const override;
    std::string GetTalkString(QuestTalkState talkState) const override;

private:
    bool AsksForGoods() const { return IsItemSupply(1) || IsItemSupply(2); }
    int32_t WorthOfOrder(int32_t Blueprint::Stuff::* each) const;
};
