// What players say to each other.
#pragma once
#include "engine/object/fn.h"

namespace NetworkHelper {
// Asks another player for a chat between the two, and waits for his answer on a screen. `nextFun` follows in any case.
void SendOneToOneChatPropose(int64_t targetAvatarId, Action<> nextFun);
}
