// What the town's dwellers do, and the changes of them, their work, missions and orders.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine SpawnActiveDwellers(); // once their agents have a state: those at work appear

// Each stamps the town's DwellerUpdatedAt, which the screens of the dwellers follow. What names somebody or something that
// the town doesn't have is passed over.
Routine ApplyDwellerChanges(List<Ref<Orvo::DwellerChangeBase>> changes);
Routine ApplyDwellerActionChanges(List<Ref<Orvo::DwellerActionChangeBase>> changes);
Routine ApplyDwellerMissionChanges(List<Ref<Orvo::DwellerMissionChangeBase>> changes);
Routine ApplyDwellerOrderChanges(List<Ref<Orvo::DwellerOrderChangeBase>> changes);
}
