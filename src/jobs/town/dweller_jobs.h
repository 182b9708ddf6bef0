// What the town's dwellers do.
#pragma once
#include "engine/routine/routine.h"

namespace Jobs {               // TODO the changes of dwellers, their actions, missions and orders
Routine SpawnActiveDwellers(); // once their agents have a state: those at work appear
}
