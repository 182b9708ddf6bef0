// Requests about the puzzle that the members of a guild complete together. If the server reports that the player is no
// longer a member, the guild's data is removed.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendGuildPuzzleJoin(int64_t guildID);
// If a block is refused, only the caller is notified, because it shows the block on the board. Rewards fly from
// `position`, a point in the UI.
Ref<NetMessageContext> SendGuildPuzzleBlockAdd(
    int64_t guildId, int puzzleNo, int16_t blockNo, int blockRef, Vec2 position);
// Leaves a completed puzzle, which gives the guild experience for the player's blocks. The result ExpiredPuzzleNo means
// that it is too late for the experience, but that the player has still left the puzzle.
Ref<NetMessageContext> SendGuildPuzzleLeave(int puzzleNo, int64_t guildID);
// popupAdd: the token was bought while a block was waiting on the board, and the block stays there.
Ref<NetMessageContext> SendAvatarGuildPuzzleTokenAdd(bool popupAdd);
}
