// Jobs that apply changes to outfits: the player's own, and those of other players in the town.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Changes the outfit in the player's data, but not on the character. In the player's own town, DataManager::Resident
// gets the new look, too.
Routine ApplyAvatarOutfit(List<Ref<Orvo::OutfitChangeBase>> outfitChanges);

// Changes the character immediately if it is active in the scene. Otherwise, it changes when it is next placed.
Routine SyncOutfitChange(int64_t avatarID, List<Ref<Orvo::OutfitChangeBase>> changes);
}
