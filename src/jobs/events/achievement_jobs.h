// Jobs that apply the changes of the player's achievements and random boxes.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine ApplyAchievementChange(List<Ref<Orvo::AchievementChangeBase>> changes); // of the groups known at the login
Routine ApplyRandomBoxChanges(List<Ref<Orvo::RandomBoxChangeBase>> changes);    // the HUD hears when one's time is up
}
