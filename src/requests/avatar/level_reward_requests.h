// Requests about the rewards of the levels that the player has reached.
#pragma once

namespace NetworkHelper {
void SendLevelRewardCollect(int oldLevel, int newLevel); // of the levels in between, one after another
}
