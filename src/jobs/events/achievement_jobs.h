// Jobs that apply changes to the player's achievements and random boxes.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
// Ignores changes to achievements that weren't in the login's data.
Routine ApplyAchievementChange(List<Ref<Orvo::AchievementChangeBase>> changes);
Routine ApplyRandomBoxChanges(List<Ref<Orvo::RandomBoxChangeBase>> changes); // updates the HUD when a box's time is up
}
