// What a quest asks for, and what it has brought. The UIManager opens both.
#pragma once
#include "state/quests/quest_data.h"
#include "ui/framework/popups/popup_base_type1.h"

class QuestInfoWidget final : public PopupBaseType1 { // TODO the quest's actions and rewards
public:
    static constexpr char Id[] = "Quest Info Widget";
    Ref<QuestData> data;
};

struct QuestRewards {
    int32_t NpcID = 0; // who gives them
    int32_t Exp = 0, Coin = 0, Heart = 0, Crystal = 0, Fame = 0;
    QuestData::Rewards Equipment, Furniture, Stuff, Artifact, Ticket;
};

class QuestRewardWidget final : public PopupBaseType1 { // TODO showing them
public:
    static constexpr char Id[] = "Quest Reward Widget";
    QuestRewards rewards;
    Action<> closeHandler;
};
