// Requests about the race between the guilds. If the server reports that the player is no longer a member, the guild's
// data is removed.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"
#include "state/guild/guild_race_data.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendGuildRaceInfo(RaceKey race); // requests all guilds of the race, with their scores
Ref<NetMessageContext> SendGuildRaceOpen(RaceKey race);
Ref<NetMessageContext> SendGuildRaceResultRecord(RaceKey race);
Ref<NetMessageContext> SendGuildRaceResultRewardCollect(RaceKey race, Vec2 from);
Ref<NetMessageContext> SendGuildRaceRankRewardCollect(RaceKey race);
Ref<NetMessageContext> SendAvatarGuildRaceOrderTokenAdd();

Ref<NetMessageContext> SendGuildRaceOrderBoxOpen(RaceKey race, int16_t boxNo);  // the player takes the box's order
Ref<NetMessageContext> SendGuildRaceOrderBoxClose(RaceKey race, int16_t boxNo); // replaces the box's order
Ref<NetMessageContext> SendGuildRaceOrderBoxCoolTimeSkip(RaceKey race, int16_t boxNo, int cost);
Ref<NetMessageContext> SendGuildRaceOrderTaskDrop(RaceKey race, int32_t taskNo);
// Closes a completed or failed task. The IDs are those of the flights that show the rewards; 0: no flight.
Ref<NetMessageContext> SendGuildRaceOrderTaskClose(RaceKey race, int32_t taskNo, int64_t expFxID, int64_t scoreFxID);
Ref<NetMessageContext> SendGuildRaceOrderMemberStat(RaceKey race); // requests what each member has done
}
