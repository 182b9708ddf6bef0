// The rankings' screens keep their own data. These jobs update the open screens.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Updates which rewards have been collected.
Routine ApplyRankingChanges(List<Ref<Orvo::RankingChangeBase>> rankingChangeList);
Routine ApplyGuildRankingChanges(List<Ref<Orvo::GuildRankingChangeBase>> changes);

// These pass a listed player's appearance to the rankings' screen, which shows it if that player is selected.
Routine ApplyRankingRanker(int64_t avatarId, Ref<Orvo::RankingRanker> ranker);
Routine ApplyFameRankingRanker(int64_t avatarId, Ref<Orvo::FameRankingRanker> ranker);
}
