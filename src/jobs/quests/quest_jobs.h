// The changes of quests, applied at once. A change about a quest that the player doesn't have is passed over.
#pragma once
#include "protocol/names.h"

namespace Jobs {
// `callByDialog`: they answer what the player has done in a talk, so the first new state opens the quest's popup.
void ApplyQuestChanges(List<Ref<Orvo::MainQuestChangeBase>> changes, bool callByDialog);
void ApplyQuestChanges(List<Ref<Orvo::SideQuestChangeBase>> changes, bool callByDialog);
void ApplyQuestChanges(List<Ref<Orvo::EventQuestChangeBase>> changes);
void ApplyTermQuestChanges(List<Ref<Orvo::TermQuestChangeBase>> changes);
}
