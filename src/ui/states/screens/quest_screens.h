// What leads to a quest: its giver, its steps and its reward.
#pragma once
#include "engine/object/fn.h"
#include "engine/object/obj.h"

class QuestData;
enum class ActionButtonID : int32_t;
struct QuestRewards;

namespace Screens {
void SelectQuestNpc(int32_t npcID, ActionButtonID actionButtonID); // offers that action, or shows the way to the NPC
// These three wait for normal play.
void ShowQuestInfo(Ref<QuestData> questData);
void ShowQuestReward(Ref<QuestData> questData, Action<> onClick);
void ShowQuestReward(Action<> onClick, QuestRewards rewards);
// Its screen is open: a second tap on the tick beside it must not open it anew.
bool IsRewardShown(const QuestRewards& rewards);
}
