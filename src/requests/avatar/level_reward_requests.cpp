#include "requests/avatar/level_reward_requests.h"
#include "foundation/log/not_built.h"
#include "foundation/text/format.h"

namespace NetworkHelper { // TODO the requests, and the screen of a new level
void SendLevelRewardCollect(int oldLevel, int newLevel) {
    NotBuilt(Format("SendLevelRewardCollect {0} to {1}", oldLevel, newLevel));
}
}
