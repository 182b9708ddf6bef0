// The quests that the player is on.
#pragma once
#include "protocol/names.h"

struct QuestData : Obj { // TODO its actions, rewards and talks
    int32_t refId = 0;
};

// The values tell how far the player is with each of the quest's actions.
struct MainQuestData final : QuestData {
    Orvo::MainQuestState state = {};
    int32_t value1 = 0, value2 = 0, value3 = 0;
};

struct SideQuestData final : QuestData {
    Orvo::SideQuestState state = {};
    int32_t value1 = 0;
};

struct EventQuestData final : QuestData {
    Orvo::EventQuestState state = {};
    int32_t value1 = 0, value2 = 0;
};

struct TermQuestData final : Obj { // TODO its row, its stages and its time
    explicit TermQuestData(Ref<Orvo::TermQuest> quest) : TermQuest(std::move(quest)) {}
    const Ref<Orvo::TermQuest> TermQuest;
};
