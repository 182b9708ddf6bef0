// Requests about the rankings of players and guilds, and about the fame hall. What they bring lies in DataManager::Ranking.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendRankingRecord(Blueprint::RankingPeriod period, Blueprint::RankingCategory category);
Ref<NetMessageContext> SendFameRankingRecord();
Ref<NetMessageContext> SendGuildRankingRecord(int64_t guildId, Blueprint::GuildRankingPeriod period,
    Blueprint::GuildRankingCategory category); // guildId: the player's; 0: he is in none

// How a listed player looks, and where he lives: the Ranker of their answers.
Ref<NetMessageContext> SendRankingRanker(int64_t avatarId);
Ref<NetMessageContext> SendFameRankingRanker(int64_t avatarId);

// The player's places in the last closed turns: the ResultRecordList of their answers.
Ref<NetMessageContext> SendRankingResultRecord();
Ref<NetMessageContext> SendGuildRankingResultRecord(int64_t guildId);
// The reward flies from `pos`, a point of the UI.
Ref<NetMessageContext> SendRankingRewardCollect(Blueprint::RankingCategory category, int64_t turnId, Vec2 pos);
Ref<NetMessageContext> SendGuildRankingRewardCollect(
    int64_t guildId, int64_t turnId, Blueprint::GuildRankingCategory category, Vec2 pos);

// ---- the fame hall, of which there is one for each grade: 1 is that of the highest
Ref<NetMessageContext> SendFameHallRecord(int16_t hallNo);
Ref<NetMessageContext> SendFameHallComment(int64_t turnID, int16_t hallNo, std::string comment);
Ref<NetMessageContext> SendFameHallRefreshComment(int64_t turnID, int16_t hallNo); // for the open screen
}
