// The race between the guilds.
#pragma once
#include "foundation/go_action.h"
#include "protocol/names.h"
#include "state/guild/guild_race_data.h"

namespace NetworkHelper {
// Who turns out to be no member any more loses the guild. Each tells its caller last of all, whatever the result.
using RaceHandler = Ref<GOAction<Orvo::GuildRaceResult>>;
using RaceOrderHandler = Ref<GOAction<Orvo::GuildRaceOrderResult>>;

void SendGuildRaceInfo(RaceKey race, RaceHandler ackHandler); // all guilds of the race, with their scores
void SendGuildRaceOpen(RaceKey race, RaceHandler ackHandler);
void SendGuildRaceResultRecord(RaceKey race, RaceHandler ackHandler);
void SendGuildRaceResultRewardCollect(RaceKey race, RaceHandler ackHandler);
void SendGuildRaceRankRewardCollect(RaceKey race, RaceHandler ackHandler);
void SendAvatarGuildRaceOrderTokenAdd(Ref<GOAction<Orvo::AvatarGuildRaceResult>> ackHandler);

void SendGuildRaceOrderBoxOpen(RaceKey race, int16_t boxNo, RaceOrderHandler ackHandler);  // the player takes its order
void SendGuildRaceOrderBoxClose(RaceKey race, int16_t boxNo, RaceOrderHandler ackHandler); // nobody takes it
void SendGuildRaceOrderBoxCoolTimeSkip(RaceKey race, int16_t boxNo, int cost, RaceOrderHandler ackHandler);
void SendGuildRaceOrderTaskDrop(RaceKey race, int32_t taskNo, RaceOrderHandler ackHandler);
// Also of one that has failed. What it brings waits for the flights of these ids; 0: there is none.
void SendGuildRaceOrderTaskClose(
    RaceKey race, int32_t taskNo, int64_t expFxID, int64_t scoreFxID, RaceOrderHandler ackHandler);
void SendGuildRaceOrderMemberStat(RaceKey race, RaceOrderHandler ackHandler); // what each member has done
}
