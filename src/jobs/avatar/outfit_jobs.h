// Jobs that apply what players have put on: the player himself, and others in the town.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Changes only the models; at home also that of the town's resident.
Routine ApplyAvatarOutfit(List<Ref<Orvo::OutfitChangeBase>> outfitChanges);

// A character that is in the scene changes visibly; any other is dressed when it is next placed.
Routine SyncOutfitChange(int64_t avatarID, List<Ref<Orvo::OutfitChangeBase>> changes);
}
