// Jobs that keep the player's daily missions in sync with the server. They do nothing in other towns.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyDailyMissionChange(List<Ref<Orvo::DailyMissionChangeBase>> changes);
// If the level permits missions, requests a new set as soon as the current one expires, or immediately if there is
// none.
Routine DailyMissionAddJob();
}
