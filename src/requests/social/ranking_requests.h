// Requests about the rankings of players and guilds, and about the halls of fame. DataManager::Ranking stores both.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendRankingRecord(Blueprint::RankingPeriod period, Blueprint::RankingCategory category);
Ref<NetMessageContext> SendFameRankingRecord();
Ref<NetMessageContext> SendGuildRankingRecord(int64_t guildId, Blueprint::GuildRankingPeriod period,
    Blueprint::GuildRankingCategory category); // guildId 0: the player isn't in a guild

// The response's Ranker contains the appearance and the town of a listed player.
Ref<NetMessageContext> SendRankingRanker(int64_t avatarId);
Ref<NetMessageContext> SendFameRankingRanker(int64_t avatarId);

// The response's ResultRecordList contains the ranks in the last finished turns.
Ref<NetMessageContext> SendRankingResultRecord();
Ref<NetMessageContext> SendGuildRankingResultRecord(int64_t guildId);
// The reward flies from `pos`, a point in the UI.
Ref<NetMessageContext> SendRankingRewardCollect(Blueprint::RankingCategory category, int64_t turnId, Vec2 pos);
Ref<NetMessageContext> SendGuildRankingRewardCollect(
    int64_t guildId, int64_t turnId, Blueprint::GuildRankingCategory category, Vec2 pos);

// ---- the halls of fame
// There is a hall for each grade of fame. Number 1 is that of the highest grade.
Ref<NetMessageContext> SendFameHallRecord(int16_t hallNo);
Ref<NetMessageContext> SendFameHallComment(int64_t turnID, int16_t hallNo, std::string comment);
// Fetches the latest comments, and shows them if the ranking screen is open.
Ref<NetMessageContext> SendFameHallRefreshComment(int64_t turnID, int16_t hallNo);
}
