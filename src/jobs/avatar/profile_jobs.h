// Jobs that apply the changes of the player's own profile. They change only the models.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyAvatarNicknameChange(List<Ref<Orvo::AvatarNicknameChangeBase>> changes); // how often, not the name
Routine ApplyAvatarTokenChange(List<Ref<Orvo::AvatarTokenChangeBase>> newTokenList);  // of the kinds known at the login
Routine ApplyBeautyBougthChange(List<int32_t> newBoughtList);
Routine ApplyPenaltyChange(List<Ref<Orvo::PenaltyChangeBase>> changes); // tells when the grade turns bad, or good again
}
