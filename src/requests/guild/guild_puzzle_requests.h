// The picture that the members of a guild fill together.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
// Who turns out to be no member any more loses the guild.
Ref<NetMessageContext> SendGuildPuzzleJoin(int64_t guildID);
// Of a block that was refused only the caller hears, since he shows it on the board. Rewards fly from `position`.
Ref<NetMessageContext> SendGuildPuzzleBlockAdd(
    int64_t guildId, int puzzleNo, int16_t blockNo, int blockRef, Vec2 position);
// With the reward for a picture that is complete. ExpiredPuzzleNo: it was fetched too late, and is gone all the same.
Ref<NetMessageContext> SendGuildPuzzleLeave(int puzzleNo, int64_t guildID);
// popupAdd: bought while a block waited on the board, where it stays.
Ref<NetMessageContext> SendAvatarGuildPuzzleTokenAdd(bool popupAdd);
}
