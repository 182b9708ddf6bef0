// Jobs for the chat of the player's guild.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyGuildChat(); // replaces the whole chat with the lines from the guild's record
Routine ApplyGuildChatChanges(List<Ref<Orvo::GuildChatChangeBase>> changes, bool isNoti);
}
