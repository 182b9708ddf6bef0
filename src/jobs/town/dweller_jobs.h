// Jobs for the town's dwellers. They apply changes to the dwellers and to their work, missions and orders.
#pragma once
#include "engine/routine/routine.h"
#include "protocol/names.h"

namespace Jobs {
Routine SpawnActiveDwellers(); // shows the dwellers at work; call this once the NPCs' agents have their first state

// Each of these updates the town's DwellerUpdatedAt, which the dwellers' screens watch. Changes to unknown dwellers,
// missions and orders are ignored.
Routine ApplyDwellerChanges(List<Ref<Orvo::DwellerChangeBase>> changes);
Routine ApplyDwellerActionChanges(List<Ref<Orvo::DwellerActionChangeBase>> changes);
Routine ApplyDwellerMissionChanges(List<Ref<Orvo::DwellerMissionChangeBase>> changes);
Routine ApplyDwellerOrderChanges(List<Ref<Orvo::DwellerOrderChangeBase>> changes);
}
