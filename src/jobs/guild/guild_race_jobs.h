// Jobs for the race between the guilds.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplySetGuildRace(Ref<Orvo::GuildRace> guildRace); // after the guild itself, which tells since when he is in it
}
