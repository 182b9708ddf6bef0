/*
 * Takes a dweller's group and action state from the server's record, and looks up both table rows
 * by one shared ID, so a new grade replaces them together.
 */
#include "state/town/dweller_data.h"
#include "protocol/dweller.h"
#include "protocol/table.h"

DwellerData::DwellerData(Ref<Orvo::Dweller> dweller)
    : GroupID(dweller->DwellerGroupRef), ActionState(dweller->ActionState) {
    SetDweller(dweller->DwellerRef);
}

void DwellerData::SetDweller(int32_t dwellerRefID) {
    DwellerRef = Row<Blueprint::Dweller>(dwellerRefID);
    NpcRef = Row<Blueprint::Npc>(dwellerRefID);
}

bool DwellerData::IsAtWork() const { return ActionState == Orvo::DwellerActionState::Running; }
