// Jobs for the race between the guilds.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplySetGuildRace(Ref<Orvo::GuildRace> guildRace); // call this after ApplySetGuild: it needs the joining date
Routine ApplySetGuildRaceOrderMemberStat(List<Ref<Orvo::GuildRaceOrderMemberStat>> statList);

// These do nothing in other towns, because all data is loaded again when the player returns home. `isNoti`: false if
// the changes are from a response.
Routine ApplyGuildRaceChanges(List<Ref<Orvo::GuildRaceChangeBase>> changes, bool isNoti);
Routine ApplyGuildRaceOrderChanges(List<Ref<Orvo::GuildRaceOrderChangeBase>> changes, bool isNoti);
Routine ApplyAvatarGuildRaceChanges(List<Ref<Orvo::AvatarGuildRaceChangeBase>> changes);
}
