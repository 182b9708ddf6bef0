// Jobs that store and show the profiles of other players.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Keeps the profile for a while, and updates that player's entries in the lists of friends and of guild members.
Routine ApplyAvatarSocialInfo(int64_t avatarID, Ref<Orvo::AvatarPreview> avatarSocialInfo);

// Updates the open screens waiting for this profile. These show it, or say that there is no such player.
void RefreshSocialInfo(int64_t avatarID);
}
