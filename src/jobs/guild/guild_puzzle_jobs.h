// Jobs for the puzzle that the members of a guild complete together.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine SetGuildPuzzle(Ref<Orvo::GuildPuzzle> guildPuzzle); // null: the player isn't taking part in a puzzle
// isPopupAddToken: the tokens were bought while a block was waiting on the board, and the block stays there.
Routine ApplyAvatarGuildPuzzle(List<Ref<Orvo::AvatarGuildPuzzleChangeBase>> changes, bool isPopupAddToken);
// If `isNoti` is true, ignores changes that the local player has caused.
Routine ApplyGuildPuzzleChangeList(List<Ref<Orvo::GuildPuzzleChangeBase>> changes, bool isNoti);
}
