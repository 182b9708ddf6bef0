#pragma once
#include "protocol/names.h"

struct EventQuestData final : Obj { // TODO it is a QuestData, with its row, actions and rewards
    int32_t refId = 0;
    Orvo::EventQuestState state = {};
    int32_t value1 = 0, value2 = 0;
};
