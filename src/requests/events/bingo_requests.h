// Requests about the player's bingo card. The caller locks the card first and adds its Unlock to the context.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendBingoOpen(); // gets a new card if the current one has expired

// The rewards fly from `from`, a point in the UI.
Ref<NetMessageContext> SendBingoBoxCollect(int16_t boxNo, Blueprint::BingoAction action, int goalValue, Vec2 from);
Ref<NetMessageContext> SendBingoLineCollect(int16_t lineNo, Vec2 from);
}
