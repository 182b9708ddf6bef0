#include "jobs/town/dweller_jobs.h"
#include "characters/agents/nt_agent_helper.h"
#include "protocol/dweller.h"
#include "state/data_manager.h"
#include "state/town/dweller_data.h"
#include "state/town/town_data.h"

namespace Jobs {
Routine SpawnActiveDwellers() {
    for (auto& dweller : DataManager::Instance().Town->Dwellers) {
        if (!dweller->NpcRef) continue;
        bool isAtWork = dweller->ActionState == Orvo::DwellerActionState::Running;
        NTAgentHelper::ChangeState(InstanceID{IdentifierType::Npc, dweller->NpcRef->ID},
            isAtWork ? "OutdoorDweller_Active" : "IndoorDweller_Active");
    }
    co_return;
}
}
