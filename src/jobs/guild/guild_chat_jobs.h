// Jobs for the chat of the player's guild.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyGuildChat(); // the lines that the guild's record brings, in place of all others
Routine ApplyGuildChatChanges(List<Ref<Orvo::GuildChatChangeBase>> changes, bool isNoti);
}
