#pragma once
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include "foundation/log/not_built.h"
#include "protocol/names.h"

class BoxCollider;

// The fish in the aquarium's tanks, while the player is there.
class AquaFishManager final : public ManagerBase<AquaFishManager> { // TODO the fish and their swimming
public:
    void Spawn(Ref<Orvo::Fish>, Ptr<BoxCollider> /*volume*/) { NotBuilt("AquaFishManager::Spawn"); }
    void Despawn(InstanceID) { NotBuilt("AquaFishManager::Despawn"); }
};
