// Requests about the rankings of players and guilds, and about the fame hall. What they bring lies in DataManager::Ranking.
// A `nextFun` follows any answer.
#pragma once
#include "engine/math/vec2.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
void SendRankingRecord(Blueprint::RankingPeriod period, Blueprint::RankingCategory category, Ref<GOAction<>> nextFun);
void SendFameRankingRecord(Ref<GOAction<>> nextFun);
void SendGuildRankingRecord(int64_t guildId, Blueprint::GuildRankingPeriod period,
    Blueprint::GuildRankingCategory category, Ref<GOAction<>> nextFun); // guildId: the player's; 0: he is in none

// How a listed player looks, and where he lives; null after a refusal.
void SendRankingRanker(int64_t avatarId, Ref<GOAction<Ref<Orvo::RankingRanker>>> ackHandler);
void SendFameRankingRanker(int64_t avatarId, Ref<GOAction<Ref<Orvo::FameRankingRanker>>> ackHandler);

// The player's places in the last closed turns. The handlers hear only of a success.
void SendRankingResultRecord(Ref<GOAction<List<Ref<Orvo::RankingResultRecord>>>> ackHandler);
void SendGuildRankingResultRecord(int64_t guildId, Ref<GOAction<List<Ref<Orvo::GuildRankingResultRecord>>>> ackHandler);
// The reward flies from `pos`, a point of the UI.
void SendRankingRewardCollect(Blueprint::RankingCategory category, int64_t turnId, Vec2 pos, Ref<GOAction<>> nextFun);
void SendGuildRankingRewardCollect(
    int64_t guildId, int64_t turnId, Blueprint::GuildRankingCategory category, Vec2 pos, Ref<GOAction<>> nextFun);

// ---- the fame hall, of which there is one for each grade: 1 is that of the highest
void SendFameHallRecord(int16_t hallNo, Ref<GOAction<>> nextFun);
// The handler hears whether the comment was accepted.
void SendFameHallComment(
    int64_t turnID, int16_t hallNo, std::string comment, Ref<GOAction<Orvo::FameHallResult>> ackHandler);
void SendFameHallRefreshComment(int64_t turnID, int16_t hallNo, Ref<GOAction<>> nextFun); // for the open screen
}
