// Jobs that keep track of the other players in the town.
#pragma once
#include "engine/routine/routine.h"

namespace Jobs { // TODO their characters
Routine SyncP2PJoin(int hostID, int groupHostID);
Routine SyncP2PLeave(int hostID, int groupHostID);
}
