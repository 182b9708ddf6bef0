#include "requests/level_reward_requests.h"
#include "foundation/format.h"
#include "foundation/not_built.h"

namespace NetworkHelper { // TODO the requests, and the screen of a new level
void SendLevelRewardCollect(int oldLevel, int newLevel) {
    NotBuilt(Format("SendLevelRewardCollect {0} to {1}", oldLevel, newLevel));
}
}
