// Checks what players write before it is sent to others.
#pragma once
#include "engine/object/fn.h"
#include "engine/routine/routine.h"
#include <string>

namespace SpokenWords {
// Has the text service check the text, unless the server does that itself. Then calls `onAllowed` with the text to
// send, and whether it had to be changed. If the text isn't allowed, tells the player so, and calls
// `onForbidden` instead.
Routine Check(std::string typed, Action<std::string, bool> onAllowed, Action<> onForbidden);
}
