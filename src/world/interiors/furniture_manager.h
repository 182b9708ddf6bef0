#pragma once
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"
#include "world/interiors/furniture_controller.h"

// The furniture of the house, while the player is in it.
class FurnitureManager final : public ManagerBase<FurnitureManager> {
public:
    OrderedMap<InstanceID, Ref<FurnitureController>> Ctrls;

    // Shows it, in place of one with its id. Such a piece that the player has just put there becomes it.
    Ref<FurnitureController> Spawn(Ref<FurnitureData> data);
    void Despawn(InstanceID id); // does nothing when there is none
    void ClearAll();
    void ApplyLuminance(float pointLightValue, float glowValue) const; // its lamps burn at night
    void UnloadIndoor() override { ClearAll(); }
    void UnloadTown(bool /*switchTown*/) override { ClearAll(); }

    Ref<FurnitureController> FindByRefID(int32_t refId) const; // the first, or null
    // The pieces on the floor that have such an action point. Loads their models.
    template<class ActionPoint> std::vector<Ref<FurnitureController>> FindWith() const {
        std::vector<Ref<FurnitureController>> found;
        for (auto& [id, ctrl] : Ctrls)
            if (As<ActionPoint>(ActionPointOnFloor(*ctrl))) found.push_back(ctrl);
        return found;
    }

    void HideAllFurniture() { ShowFurniture(false); } // but the partitions
    void ShowAllFurniture() { ShowFurniture(true); }

private:
    static Ptr<TraitPropActionPoint> ActionPointOnFloor(FurnitureController& ctrl);
    void ShowFurniture(bool shown);
};
