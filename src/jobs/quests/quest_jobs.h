// These immediately apply changes to quests. Changes to quests that the player doesn't have are ignored.
#pragma once
#include "protocol/names.h"

namespace Jobs {
// `callByDialog`: the changes result from talking to an NPC. In that case, the first new state opens the quest's popup.
void ApplyQuestChanges(List<Ref<Orvo::MainQuestChangeBase>> changes, bool callByDialog);
void ApplyQuestChanges(List<Ref<Orvo::SideQuestChangeBase>> changes, bool callByDialog);
void ApplyQuestChanges(List<Ref<Orvo::EventQuestChangeBase>> changes);
void ApplyTermQuestChanges(List<Ref<Orvo::TermQuestChangeBase>> changes);
}
