// The job that applies changes to the bingo card.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyBingoChange(List<Ref<Orvo::BingoChangeBase>> changes); // updates the player's card and its screen
}
