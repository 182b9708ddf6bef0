#pragma once
#include "core/game/manager_base.h"
#include "foundation/kv_list.h"
#include "world/fish/fish_controller_base.h"

class BoxCollider;

// A fish in a tank, known by the server's number. It wanders within `boundary`, at one depth.
class AquaFishController final : public FishControllerBase {
public:
    AquaFishController(const Orvo::Fish& fish, Ptr<BoxCollider> boundary); // throws when the tables lack its row
};

// The fish in the aquarium's tanks, while the player is there.
class AquaFishManager final : public ManagerBase<AquaFishManager> {
public:
    KVList<InstanceID, Ref<AquaFishController>> Ctrls;

    Ref<AquaFishController> Spawn(Ref<Orvo::Fish> fish, Ptr<BoxCollider> boundary);
    void Despawn(InstanceID id); // does nothing when there is none
    void UnloadIndoor() override;
    void UnloadTown(bool /*switchTown*/) override { UnloadIndoor(); }
};
