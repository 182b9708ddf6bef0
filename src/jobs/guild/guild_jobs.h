// Jobs for the player's guild: its members, description and level. Chat, goods, puzzle and race have their own files.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// If `isNoti` is true, ignores changes that the local player has caused, because they were already in a response.
Routine ApplyGuildChanges(List<Ref<Orvo::GuildChangeBase>> changes, bool isNoti);
Routine ApplySetGuild(Ref<Orvo::Guild> newGuild); // null: removes the guild's data, because the player is in no guild

// Call this if a response shows that the player is no longer a member. Informs them and removes the guild's data.
void RemoveLostGuild();

void ShowJoinAlert(Orvo::GuildMemberState state); // shows the player that they have joined or applied

// Adds a line with the member's name to the guild's chat. Does nothing if they have left in the meantime.
void AddGuildChatLine(int64_t memberID, std::string textKey);

// These update any open guild screens.
void UpdateMember();
void UpdateGuildData();
void UpdateGuildSupportItemData();
void UpdateJoinState(); // also closes the members' screens if the player has no guild
}
