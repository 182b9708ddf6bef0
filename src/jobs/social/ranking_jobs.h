// Rankings lie in their screens, which these tell while they are open.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyRankingChanges(List<Ref<Orvo::RankingChangeBase>> rankingChangeList); // a reward has been collected
Routine ApplyGuildRankingChanges(List<Ref<Orvo::GuildRankingChangeBase>> changes);
}
