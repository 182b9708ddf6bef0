// The picture that the members of a guild fill together.
#pragma once
#include "engine/math/vec2.h"
#include "foundation/go_action.h"
#include "protocol/names.h"

namespace NetworkHelper {
// Who turns out to be no member any more loses the guild. Each tells its caller last of all, whatever the result.
using PuzzleAckHandler = Ref<GOAction<Orvo::GuildPuzzleResult>>;

void SendGuildPuzzleJoin(int64_t guildID, PuzzleAckHandler ackHandler);
// Of a block that was refused only the caller hears, since he shows it on the board. Rewards fly from `position`.
void SendGuildPuzzleBlockAdd(
    int64_t guildId, int puzzleNo, int16_t blockNo, int blockRef, Vec2 position, PuzzleAckHandler ackHandler);
// With the reward for a picture that is complete. ExpiredPuzzleNo: it was fetched too late, and is gone all the same.
void SendGuildPuzzleLeave(int puzzleNo, int64_t guildID, PuzzleAckHandler ackHandler);
// popupAdd: bought while a block waited on the board, where it stays.
void SendAvatarGuildPuzzleTokenAdd(bool popupAdd, Ref<GOAction<>> ackHandler);
}
