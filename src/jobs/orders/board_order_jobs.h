// Applies changes to the player's order board.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Also updates the order board's screen if it is open, even if `changes` is empty.
Routine ApplyBoardOrderChanges(List<Ref<Orvo::BoardOrderChangeBase>> changes);
}
