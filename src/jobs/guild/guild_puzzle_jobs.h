// Jobs for the picture that the members of a guild fill together.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine SetGuildPuzzle(Ref<Orvo::GuildPuzzle> guildPuzzle); // null: the player takes part in none
// isPopupAddToken: bought while a block waited on the board, where it stays.
Routine ApplyAvatarGuildPuzzle(List<Ref<Orvo::AvatarGuildPuzzleChangeBase>> changes, bool isPopupAddToken);
// As a notification it leaves out what the player himself has done.
Routine ApplyGuildPuzzleChangeList(List<Ref<Orvo::GuildPuzzleChangeBase>> changes, bool isNoti);
}
