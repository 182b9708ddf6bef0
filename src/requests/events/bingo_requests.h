// The player's bingo card. The caller has locked it, and chains its Unlock.
#pragma once
#include "engine/math/vec2.h"
#include "protocol/names.h"

class NetMessageContext;

namespace NetworkHelper {
Ref<NetMessageContext> SendBingoOpen(); // a new card, when the present one has run out

// The rewards fly from that point of the UI.
Ref<NetMessageContext> SendBingoBoxCollect(int16_t boxNo, Blueprint::BingoAction action, int goalValue, Vec2 from);
Ref<NetMessageContext> SendBingoLineCollect(int16_t lineNo, Vec2 from);
}
