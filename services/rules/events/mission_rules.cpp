// The daily missions.
#include "protocol/achievement.h"
#include "services/rules/player.h"

namespace Rules {
RULE(DailyMissionAdd) {} // TODO the day's set, when the tables have missions
}
