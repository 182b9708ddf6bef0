// Jobs for what the player learns about other players.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Keeps the profile for a while, and brings his entries as a friend and as a member of the guild up to date.
Routine ApplyAvatarSocialInfo(int64_t avatarID, Ref<Orvo::AvatarPreview> avatarSocialInfo);

// The open screens that wait for this profile show what is known, or that there is no such player.
void ShowAvatarSocialInfo(int64_t avatarID);
}
