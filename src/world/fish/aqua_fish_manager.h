#pragma once
#include "core/game/manager_base.h"
#include "foundation/kv_list.h"
#include "world/fish/fish_controller_base.h"

class BoxCollider;

// A fish in a tank. Its ID contains the number that the server gave it. It wanders within `boundary`, always at the
// same depth.
class AquaFishController final : public FishControllerBase {
public:
    AquaFishController(const Orvo::Fish& fish, Ptr<BoxCollider> boundary); // throws if the fish has no table row
};

// The fish in the aquarium's tanks, while the player is there.
class AquaFishManager final : public ManagerBase<AquaFishManager> {
public:
    KVList<InstanceID, Ref<AquaFishController>> Ctrls;

    Ref<AquaFishController> Spawn(Ref<Orvo::Fish> fish, Ptr<BoxCollider> boundary);
    void Despawn(InstanceID id); // does nothing if there is no such fish
    void UnloadIndoor() override;
    void UnloadTown(bool /*switchTown*/) override { UnloadIndoor(); }
};
