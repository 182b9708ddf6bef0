#pragma once
#include "core/game/instance_id.h"
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"

class CreatureController;

// The creatures of the town. Whatever creates a creature also has to destroy it. Any that are left are destroyed with
// the town.
class CreatureManager final : public ManagerBase<CreatureManager> {
public:
    CreatureManager();
    ~CreatureManager() override;
    OrderedMap<InstanceID, Ref<CreatureController>> Ctrls;

    Ref<CreatureController> New(); // creates a creature, but doesn't spawn it yet
    void Destroy(InstanceID id);   // does nothing if there is no such creature
    int64_t GenerateID() { return ++creatureID; }
    void UnloadTown(bool switchTown) override;

private:
    int64_t creatureID = 0; // the last ID used
};
