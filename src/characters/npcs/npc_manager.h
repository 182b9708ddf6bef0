#pragma once
#include "core/game/manager_base.h"
#include "engine/object/vec3.h"
#include "foundation/log/not_built.h"

class NPC;

// The NPCs of the town on screen.
class NPCManager final : public ManagerBase<NPCManager> { // TODO their slots, their characters, the pool of paths
public:
    std::vector<Ptr<NPC>> GetNPCList() const { return {}; }
    Vec3 GetOutdoorSpawnLoc(int32_t /*id*/) const { // where the path of the NPC in that slot begins
        NotBuilt("NPCManager::GetOutdoorSpawnLoc");
        return {};
    }
};
