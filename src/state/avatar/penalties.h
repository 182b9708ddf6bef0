#pragma once
#include "protocol/names.h"

namespace Penalties {
bool IsPenaltyBlock(Blueprint::PenaltyLimitActionType action); // too many penalty points for this action
}
