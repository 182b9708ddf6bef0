// Jobs that apply changes to the player's own profile. Most of them change only the models.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyAvatarNicknameChange(List<Ref<Orvo::AvatarNicknameChangeBase>> changes); // updates NicknameChangeCount
Routine ApplyAvatarTokenChange(List<Ref<Orvo::AvatarTokenChangeBase>> newTokenList);  // ignores types not sent at login
Routine ApplyBeautyBougthChange(List<int32_t> newBoughtList);
Routine ApplyPenaltyChange(List<Ref<Orvo::PenaltyChangeBase>> changes); // alerts when the grade turns bad or good again
}
