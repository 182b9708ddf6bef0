#include "requests/games/pond_fishing_requests.h"
#include "foundation/log/not_built.h"

namespace NetworkHelper { // TODO the request, and the screen of the rewards
void SendPondFishingContestRewardInfo() { NotBuilt("SendPondFishingContestRewardInfo"); }
}
