// Requests about the fishing contests at the towns' ponds.
#pragma once

namespace NetworkHelper {
void SendPondFishingContestRewardInfo(); // what the player has won
}
