#pragma once
#include "core/game/manager_base.h"
#include "foundation/ordered_map.h"
#include "world/interiors/furniture_controller.h"

// The furniture of the house, while the player is in it.
class FurnitureManager final : public ManagerBase<FurnitureManager> {
public:
    OrderedMap<InstanceID, Ref<FurnitureController>> Ctrls;

    // Shows a piece of furniture, in place of any shown piece with the same ID. If the player has just placed a new
    // piece of this kind there, its controller is reused.
    Ref<FurnitureController> Spawn(Ref<FurnitureData> data);
    void Despawn(InstanceID id); // does nothing if there is no such piece
    void ClearAll();
    void ApplyLuminance(float pointLightValue, float glowValue) const; // sets how brightly lamps shine
    void UnloadIndoor() override { ClearAll(); }
    void UnloadTown(bool /*switchTown*/) override { ClearAll(); }

    Ref<FurnitureController> FindByRefID(int32_t refId) const; // the first match, or null
    // Returns the furniture that stands on the floor and has this type of action point. Loads the models of all
    // furniture on the floor.
    template<class ActionPoint> std::vector<Ref<FurnitureController>> FindWith() const {
        std::vector<Ref<FurnitureController>> found;
        for (auto& [id, ctrl] : Ctrls)
            if (As<ActionPoint>(ActionPointIfOnFloor(*ctrl))) found.push_back(ctrl);
        return found;
    }

    void HideAllFurniture() { SetFurnitureVisible(false); } // doesn't hide the partitions
    void ShowAllFurniture() { SetFurnitureVisible(true); }

private:
    static Ptr<TraitPropActionPoint> ActionPointIfOnFloor(FurnitureController& ctrl);
    void SetFurnitureVisible(bool shown);
};
