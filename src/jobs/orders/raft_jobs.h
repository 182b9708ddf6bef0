// The changes of the town's raft. What is seen of it follows from its model.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
void ApplyRaft(); // shows visitors whether it needs help
Routine ApplyRaftChange(List<Ref<Orvo::RaftChangeBase>> changes);
}
