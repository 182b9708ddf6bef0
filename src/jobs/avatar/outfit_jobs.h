// Jobs that apply changes of outfits: the player's own, and those of others in the town.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Changes only the models: the player's and, in their own town, that of the resident.
Routine ApplyAvatarOutfit(List<Ref<Orvo::OutfitChangeBase>> outfitChanges);

// If the character is active in the scene, it changes immediately, otherwise when it is next placed.
Routine SyncOutfitChange(int64_t avatarID, List<Ref<Orvo::OutfitChangeBase>> changes);
}
