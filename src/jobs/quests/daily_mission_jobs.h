// Jobs that keep the player's daily missions in step with the server. Both act only in the player's own town.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyDailyMissionChange(List<Ref<Orvo::DailyMissionChangeBase>> changes);
// Once the level permits missions: asks for a set now when the player has none, else when it expires.
Routine DailyMissionAddJob();
}
