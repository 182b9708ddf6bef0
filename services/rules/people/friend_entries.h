#pragma once
#include "services/rules/rule.h"

namespace Rules {
// Returns the entry of `player` for the lists of `reader`: their current state, and their relation to the reader.
Ref<FriendPaperItem> EntryOf(int64_t player, int64_t reader = MyId());
DateTime LastSeen(int64_t player);                // when the player was last connected
void UpdateLastSeen(int64_t player, DateTime at); // call this when others can see that the player was active then
}
