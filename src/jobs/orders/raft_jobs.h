// Updates the data of the town's raft. Everything visible follows it automatically.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyRaft(); // shows visitors whether the raft needs their help
Routine ApplyRaftChange(List<Ref<Orvo::RaftChangeBase>> changes);
}
