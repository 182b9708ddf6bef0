// Checks what players write before it is sent to others.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

namespace SpokenWords {
// Sends the text to the text service for checking, unless the game server checks it itself. Then calls `onAllowed` with
// the text to send, and whether it had to be changed. If the text isn't allowed, tells the player so, and calls
// `onForbidden` instead.
Routine Check(std::string typed, Action<std::string, bool> onAllowed, Action<> onForbidden);
}
