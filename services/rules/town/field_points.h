#pragma once
#include "protocol/farm.h"
#include "protocol/quest.h"
#include "services/rules/player.h"

namespace Rules {
// Call this when something that adorns the player's town has been placed. If it has been removed, `points` is negative.
inline void AddFieldPoints(int points) {
    Tell(Make<FieldPointChangeFieldPoint>(MyTown().FieldPoint += points));
    if (points > 0) AnnounceDeed(Blueprint::MainQuestActionType::FieldPointPossess, 0, points);
}
}
