#pragma once
#include "protocol/farm.h"
#include "protocol/quest.h"
#include "services/rules/player.h"

namespace Rules {
// Of a thing that now adorns the player's town; below 0, of one that has gone.
inline void AddFieldPoints(int points) {
    Tell(Make<FieldPointChangeFieldPoint>(MyTown().FieldPoint += points));
    if (points > 0) Did(Blueprint::MainQuestActionType::FieldPointPossess, 0, points);
}
}
