// The race between the guilds.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"
#include "state/guild/guild_race_data.h"

class NetMessageContext;

namespace NetworkHelper {
// Who turns out to be no member any more loses the guild.
Ref<NetMessageContext> SendGuildRaceInfo(RaceKey race); // all guilds of the race, with their scores
Ref<NetMessageContext> SendGuildRaceOpen(RaceKey race);
Ref<NetMessageContext> SendGuildRaceResultRecord(RaceKey race);
Ref<NetMessageContext> SendGuildRaceResultRewardCollect(RaceKey race, Vec2 from);
Ref<NetMessageContext> SendGuildRaceRankRewardCollect(RaceKey race);
Ref<NetMessageContext> SendAvatarGuildRaceOrderTokenAdd();

Ref<NetMessageContext> SendGuildRaceOrderBoxOpen(RaceKey race, int16_t boxNo);  // the player takes its order
Ref<NetMessageContext> SendGuildRaceOrderBoxClose(RaceKey race, int16_t boxNo); // nobody takes it
Ref<NetMessageContext> SendGuildRaceOrderBoxCoolTimeSkip(RaceKey race, int16_t boxNo, int cost);
Ref<NetMessageContext> SendGuildRaceOrderTaskDrop(RaceKey race, int32_t taskNo);
// Also of one that has failed. What it brings waits for the flights of these ids; 0: there is none.
Ref<NetMessageContext> SendGuildRaceOrderTaskClose(RaceKey race, int32_t taskNo, int64_t expFxID, int64_t scoreFxID);
Ref<NetMessageContext> SendGuildRaceOrderMemberStat(RaceKey race); // what each member has done
}
