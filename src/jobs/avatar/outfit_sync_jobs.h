// What other players in the town put on.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// A character that is in the scene changes visibly; any other is dressed when it is next placed.
Routine SyncOutfitChange(int64_t avatarID, List<Ref<Orvo::OutfitChangeBase>> changes);
}
