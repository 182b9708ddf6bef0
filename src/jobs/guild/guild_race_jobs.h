// Jobs for the race between the guilds.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplySetGuildRace(Ref<Orvo::GuildRace> guildRace); // after the guild itself, which tells since when he is in it
Routine ApplySetGuildRaceOrderMemberStat(List<Ref<Orvo::GuildRaceOrderMemberStat>> statList);

// These three only at home: the player's next arrival there brings the rest. isNoti: not the answer to a request.
Routine ApplyGuildRaceChanges(List<Ref<Orvo::GuildRaceChangeBase>> changes, bool isNoti);
Routine ApplyGuildRaceOrderChanges(List<Ref<Orvo::GuildRaceOrderChangeBase>> changes, bool isNoti);
Routine ApplyAvatarGuildRaceChanges(List<Ref<Orvo::AvatarGuildRaceChangeBase>> changes);
}
