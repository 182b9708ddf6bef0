// Requests about the daily missions. TODO collecting their rewards
#pragma once
#include "protocol/names.h"

namespace NetworkHelper {
void SendDailyMissionAdd();                                        // asks for the day's set
void SendDailyMissionAction(Blueprint::DailyMissionAction action); // tells of one that the servers can't see
}
