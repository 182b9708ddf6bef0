#pragma once
#include "services/rules/rule.h"

namespace Rules {
// Friendship is one-sided: `player` has added `other`, and nobody had to accept. It is kept as the FriendPaper of
// `player`. The three neighbours have added everybody.
bool IsFriend(int64_t player, int64_t other);
}
