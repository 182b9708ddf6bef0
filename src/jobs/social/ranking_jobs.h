// Rankings lie in their screens, which these tell while they are open.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyRankingChanges(List<Ref<Orvo::RankingChangeBase>> rankingChangeList); // a reward has been collected
Routine ApplyGuildRankingChanges(List<Ref<Orvo::GuildRankingChangeBase>> changes);

// How somebody looks who is listed: he stands beside the list if he is chosen there.
Routine ApplyRankingRanker(int64_t avatarId, Ref<Orvo::RankingRanker> ranker);
Routine ApplyFameRankingRanker(int64_t avatarId, Ref<Orvo::FameRankingRanker> ranker);
}
