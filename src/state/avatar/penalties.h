#pragma once
#include "protocol/names.h"

namespace Penalties {
// Returns true if the player has too many penalty points for this action.
bool IsPenaltyBlock(Blueprint::PenaltyLimitActionType action);
}
