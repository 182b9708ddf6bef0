#pragma once
#include "core/game/manager_base.h"
#include "foundation/kv_list.h"
#include "world/interiors/interior_controller.h"

class InteriorData;

// Keeps the room that the player is in, until the player leaves the room or the town.
class InteriorManager final : public ManagerBase<InteriorManager> {
public:
    KVList<InstanceID, Ref<InteriorController>> Ctrls;

    Ref<InteriorController> Spawn(Ref<InteriorData> data); // creates and shows the room; throws if that fails
    void Despawn(InstanceID id);                           // does nothing if there is no such room
    void ClearAll();
    void UnloadIndoor() override { ClearAll(); }
    void UnloadTown(bool /*switchTown*/) override { ClearAll(); }

    template<class Kind> Ref<Kind> Find() const { // null if the player isn't in such a room
        for (auto& [id, ctrl] : Ctrls)
            if (auto found = As<Kind>(ctrl)) return found;
        return nullptr;
    }
    void ApplyLuminance(float pointLightValue, float glowValue) const;
    void ApplyYardDiffuseColor(Color diffuseColor) const;
};
