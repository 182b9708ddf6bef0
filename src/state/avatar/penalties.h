#pragma once
#include "protocol/names.h"

namespace Penalties {
bool IsPenaltyBlock(Blueprint::PenaltyLimitActionType action); // the player has too many penalty points for that
}
