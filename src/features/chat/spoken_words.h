// What players say, on its way to others.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

namespace SpokenWords {
// Has the text service look at it. Then one of the two follows: `say` with what may go out, and whether it had to be
// changed; or `keep`, after the player has been told that it may not.
Routine Check(std::string typed, Action<std::string, bool> say, Action<> keep);
}
