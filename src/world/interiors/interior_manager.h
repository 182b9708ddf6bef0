#pragma once
#include "core/game/manager_base.h"
#include "foundation/kv_list.h"
#include "world/interiors/interior_controller.h"

class InteriorData;

// The room in which the player is, from its entering until the player leaves it or the town.
class InteriorManager final : public ManagerBase<InteriorManager> {
public:
    KVList<InstanceID, Ref<InteriorController>> Ctrls;

    Ref<InteriorController> Spawn(Ref<InteriorData> data); // of the data's kind, and on screen; throws when it can't be
    void Despawn(InstanceID id);                           // does nothing when there is none
    void ClearAll();
    void UnloadIndoor() override { ClearAll(); }
    void UnloadTown(bool /*switchTown*/) override { ClearAll(); }

    template<class Kind> Ref<Kind> Find() const { // null when the player is in no such room
        for (auto& [id, ctrl] : Ctrls)
            if (auto found = As<Kind>(ctrl)) return found;
        return nullptr;
    }
    void ApplyLuminance(float pointLightValue, float glowValue) const;
    void ApplyYardDiffuseColor(Color diffuseColor) const;
};
