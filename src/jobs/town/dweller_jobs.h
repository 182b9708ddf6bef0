// What the town's dwellers do, and the changes of them, their work, missions and orders.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine SpawnActiveDwellers(); // once their agents have a state: those at work appear

// Each stamps the town's DwellerUpdatedAt. What names somebody or something that the town doesn't have is passed over.
// TODO the dwellers' open screens are to follow
Routine ApplyDwellerChanges(List<Ref<Orvo::DwellerChangeBase>> changes);
Routine ApplyDwellerActionChanges(List<Ref<Orvo::DwellerActionChangeBase>> changes);
Routine ApplyDwellerMissionChanges(List<Ref<Orvo::DwellerMissionChangeBase>> changes);
Routine ApplyDwellerOrderChanges(List<Ref<Orvo::DwellerOrderChangeBase>> changes);
}
