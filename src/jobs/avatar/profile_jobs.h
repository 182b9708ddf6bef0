// Jobs that apply changes to the player's own profile. Most of them change only the player's data.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyAvatarNicknameChange(List<Ref<Orvo::AvatarNicknameChangeBase>> changes); // updates NicknameChangeCount
Routine ApplyAvatarTokenChange(List<Ref<Orvo::AvatarTokenChangeBase>> newTokenList);  // ignores types not sent at login
Routine ApplyBeautyBougthChange(List<int32_t> newBoughtList);
// Alerts the player if they now have too many penalty points, or no longer have too many.
Routine ApplyPenaltyChange(List<Ref<Orvo::PenaltyChangeBase>> changes);
}
