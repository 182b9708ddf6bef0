// The player's quests. The quest manager creates main and side quests, but only if their table row exists. A quest is
// locked while a request about it is pending.
#pragma once
#include "protocol/names.h"
#include "state/lockable_base.h"

// What a quest has to say when the player talks to an NPC.
NAMED_ENUM(QuestTalkState, None, Open, NpcTalk, ItemSupplyNotEnough, ItemSupplyClose, Complete)

// One of a quest's actions. If there is none with the requested number, strAction is "Undefined" or empty.
struct QuestActionData {
    std::string strAction; // the name of the action's type, such as "NpcTalk"
    int32_t refId = 0;     // the ID of the action's target
    int32_t count = 0;     // the number to reach
    int32_t npcId = 0;     // who receives the goods
};

// A main, side or event quest. It is offered, opened, completed one action (1, 2 ...) at a time, and closed.
class QuestData : public LockableBase {
public:
    using Rewards = List<Ref<Orvo::RewardItem>>; // may be null

    int32_t refId = 0;
    int32_t currentActionId = 0;
    bool isNew = false;
    bool isAction = false; // the player can take the next step, and hasn't tapped the quest since

    virtual int32_t Coin() const { return 0; }
    virtual int32_t Crystal() const { return 0; }
    virtual int32_t Exp() const { return 0; }
    virtual int32_t Heart() const { return 0; }
    virtual int32_t Fame() const { return 0; }
    virtual Rewards FurnitureReward() const { return nullptr; }
    virtual Rewards EquipmentReward() const { return nullptr; }
    virtual Rewards StuffReward() const { return nullptr; }
    virtual Rewards ArtifactReward() const { return nullptr; }
    virtual Rewards TicketReward() const { return nullptr; }

    virtual int32_t OpenNpcID() const = 0;
    virtual bool IsPhone() const { return false; } // the quest is offered by phone
    virtual bool IsOpenable() const = 0;
    virtual bool IsOpened() const = 0;
    virtual bool IsClosable() const = 0;
    virtual void SetClose() = 0; // only marks the quest as closed; doesn't notify the server

    virtual bool IsItemSupply(int32_t actionId) const = 0;
    virtual QuestActionData GetActionData(int32_t actionNo) const = 0;
    virtual int32_t GetActionSuccessCount(int32_t actionNo) const = 0; // the player's progress
    virtual int32_t GetSkipCrystal(int32_t /*actionId*/) const { return 0; }

    QuestTalkState GetTalkState(int32_t npcId) const;
    virtual std::string GetTalkString(QuestTalkState talkState) const = 0; // empty: nothing is said
};

class MainQuestData final : public QuestData {
public:
    Orvo::MainQuestState state = {};
    int32_t value1 = 0, value2 = 0, value3 = 0; // the player's progress in each action
    Ref<Blueprint::MainQuest> QuestRef;

    void SetCurrentAction(int32_t currentAction, int32_t progress1, int32_t progress2, int32_t progress3);

    int32_t Coin() const override;
    int32_t Crystal() const override;
    int32_t Exp() const override;
    int32_t Heart() const override;
    Rewards FurnitureReward() const override;
    Rewards EquipmentReward() const override;
    Rewards StuffReward() const override;
    Rewards ArtifactReward() const override;
    Rewards TicketReward() const override;

    int32_t OpenNpcID() const override;
    bool IsOpenable() const override { return state == Orvo::MainQuestState::Add; }
    bool IsOpened() const override { return state == Orvo::MainQuestState::Opened; }
    bool IsClosable() const override { return state == Orvo::MainQuestState::WaitForClose; }
    void SetClose() override { state = Orvo::MainQuestState::Closed; }

    bool IsItemSupply(int32_t actionId) const override;
    QuestActionData GetActionData(int32_t actionNo) const override;
    int32_t GetActionSuccessCount(int32_t actionNo) const override;
    int32_t GetSkipCrystal(int32_t actionId) const override;
    std::string GetTalkString(QuestTalkState talkState) const override;

private:
    Blueprint::MainQuestActionType ActionType(int32_t actionNo) const;
};

// A quest with a single action.
class SideQuestData final : public QuestData {
public:
    Orvo::SideQuestState state = {};
    int32_t value1 = 0;
    Ref<Blueprint::SideQuest> QuestRef;

    void SetCurrentAction(int32_t action, int32_t progress);

    int32_t Coin() const override;
    int32_t Exp() const override;

    int32_t OpenNpcID() const override;
    bool IsPhone() const override { return true; }
    bool IsOpenable() const override { return state == Orvo::SideQuestState::Add; }
    bool IsOpened() const override { return state == Orvo::SideQuestState::Opened; }
    bool IsClosable() const override { return state == Orvo::SideQuestState::WaitForClose; }
    void SetClose() override { state = Orvo::SideQuestState::Closed; }

    bool IsItemSupply(int32_t /*actionId*/) const override { return false; }
    QuestActionData GetActionData(int32_t actionNo) const override;
    int32_t GetActionSuccessCount(int32_t actionNo) const override { return actionNo == 1 ? value1 : 0; }
    std::string GetTalkString(QuestTalkState talkState) const override;
};

// A quest with several stages and a time limit. If the table row of its stage is missing, it asks for nothing.
class TermQuestData final : public LockableBase {
public:
    TermQuestData(Ref<Orvo::TermQuest> termQuest, Ref<Blueprint::TermQuest> termQuestRef)
        : TermQuest(std::move(termQuest)), TermQuestRef(std::move(termQuestRef)) {}
    // Returns null if there is no record. Also returns null, and logs an error, if its table row is missing.
    static Ref<TermQuestData> GetTermQuestData(Ref<Orvo::TermQuest> termQuest);
    static Ref<TermQuestData> GetTermQuestData(
        int32_t termQuestRef, Orvo::TermQuestState questState, DateTime expireAt);

    const Ref<Orvo::TermQuest> TermQuest;
    const Ref<Blueprint::TermQuest> TermQuestRef;

    // The row of the current stage. If it is missing, logs an error and returns null.
    Ref<Blueprint::TermQuestStage> TermQuestStageRef() const;
    bool IsShow() const;                              // the quest isn't closed
    bool IsExpired() const;                           // its time is up, and the current stage isn't complete
    bool IsFacilityAction(int32_t facilityRef) const; // the current stage asks the player to use this facility
    Ref<Blueprint::TermQuestExtend> GetCost() const;  // price of the next extension; null: no more extensions
    int32_t GetSkipCrystal(int32_t stageRef) const;   // 0 for every stage but the current one

    QuestTalkState GetTalkState(int32_t npcId) const;
    std::string GetTalkString(QuestTalkState talkState) const; // empty: nothing is said
    bool HasTalk(int32_t npcRefID) const;                      // the NPC has something to say, and the time isn't up
};
