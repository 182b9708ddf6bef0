// The changes of quests, applied at once. TODO all of them
#pragma once
#include "foundation/log/not_built.h"
#include "protocol/names.h"

namespace Jobs {
inline void ApplyQuestChanges(List<Ref<Orvo::MainQuestChangeBase>>, bool /*callByDialog*/) { NotBuilt("main quests"); }
inline void ApplyQuestChanges(List<Ref<Orvo::SideQuestChangeBase>>, bool /*callByDialog*/) { NotBuilt("side quests"); }
inline void ApplyQuestChanges(List<Ref<Orvo::EventQuestChangeBase>>) { NotBuilt("event quests"); }
inline void ApplyTermQuestChanges(List<Ref<Orvo::TermQuestChangeBase>>) { NotBuilt("term quests"); }
}
