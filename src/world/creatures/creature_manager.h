#pragma once
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"

class CreatureController;

// The creatures of the town. Whoever asks for one destroys it; those that are left go with the town.
class CreatureManager final : public ManagerBase<CreatureManager> {
public:
    CreatureManager();
    ~CreatureManager() override;
    OrderedMap<InstanceID, Ref<CreatureController>> Ctrls;

    Ref<CreatureController> New(); // not spawned yet
    void Destroy(InstanceID id);   // does nothing when there is none
    int64_t GenerateID() { return ++creatureID; }
    void UnloadTown(bool switchTown) override;

private:
    int64_t creatureID = 0; // the last that was given
};
