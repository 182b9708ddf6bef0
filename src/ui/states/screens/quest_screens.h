// Leads the player to a quest: to its NPC, its steps or its reward.
#pragma once
#include "engine/object/fn.h"
#include "engine/object/obj.h"

class QuestData;
enum class ActionButtonID : int32_t;
struct QuestRewards;

namespace Screens {
void SelectQuestNpc(int32_t npcID, ActionButtonID actionButtonID); // offers that action, or shows the way to the NPC
// If the player is busy, the next three functions wait until normal play. If the player has left their own town by
// then, they do nothing.
void ShowQuestInfo(Ref<QuestData> questData);
void ShowQuestReward(Ref<QuestData> questData, Action<> onClick);
void ShowQuestReward(Action<> onClick, QuestRewards rewards);
// True if the screen with this reward is open. A second tap on the check mark beside it must not open it again.
bool IsRewardShown(const QuestRewards& rewards);
}
