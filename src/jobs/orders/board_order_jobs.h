// Applies changes to the player's order board.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Updates the open screen even if nothing changed.
Routine ApplyBoardOrderChanges(List<Ref<Orvo::BoardOrderChangeBase>> changes);
}
