// The changes of the player's order board.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// The open screen is laid out anew, also when nothing has changed.
Routine ApplyBoardOrderChanges(List<Ref<Orvo::BoardOrderChangeBase>> changes);
}
