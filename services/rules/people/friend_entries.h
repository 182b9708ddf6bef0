#pragma once
#include "services/rules/rule.h"

namespace Rules {
// A player in another's lists: as he is now, and what he is to the reader.
Ref<FriendPaperItem> EntryOf(int64_t player, int64_t reader = MyId());
DateTime LastSeen(int64_t player);          // in the game
void NoteSeen(int64_t player, DateTime at); // what others can see of him tells that he was there
}
