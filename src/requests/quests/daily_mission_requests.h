// Requests about the daily missions. TODO collecting their rewards
#pragma once

namespace NetworkHelper {
void SendDailyMissionAdd(); // asks for the day's set
}
