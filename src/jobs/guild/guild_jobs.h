// Jobs for the player's guild: who is in it, what it is called, and how far it has come. Those of its chat, its goods and
// its puzzle stand beside them.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// As a notification they leave out what the player himself has caused: the answer has brought it.
Routine ApplyGuildChanges(List<Ref<Orvo::GuildChangeBase>> changes, bool isNoti);
Routine ApplySetGuild(Ref<Orvo::Guild> newGuild); // null: he is in none, and nothing of the last one stays

// An answer says that the player is no member any more: he is told, and loses what was the guild's.
void LeaveLostGuild();

void TellOfJoining(Orvo::GuildMemberState state); // the player: he is welcome, or his application has been sent

// In its chat; the text has the member's name. Nothing is said of who has gone meanwhile.
void AnnounceInGuild(int64_t memberID, std::string textKey);

// These bring the open screens of the guild up to date.
void UpdateMember();
void UpdateGuildData();
void UpdateGuildSupportItemData();
void UpdateJoinState(); // also closes those that are only for members
}
