#pragma once
#include "state/production/artifact_data.h"
#include "world/objects/controller_registry.h"

// Base of the managers of decorations, tiles and name plates. When the player places one of these, its preview stays
// until the server has responded.
template<class Controller> class ArtifactManager : public ProductionManager<Controller> {
public:
    using typename ProductionManager<Controller>::Model;

    // Shows a thing that the server has added or moved. A preview that is waiting for the server's response becomes
    // this thing if it looks the same, and is removed otherwise.
    Ref<Controller> ShowFromServer(Ref<Model> data) {
        auto preview = this->Ctrls.GetOrNull(this->Placeholder);
        bool isAlike = preview && preview->Data->ArtifactRef == data->ArtifactRef &&
                       preview->Placement.Direction == data->Direction;
        if (preview && !preview->IsHeld() && !isAlike) this->Despawn(this->Placeholder);
        return this->Move(data);
    }

    // These two functions remove all matching things, except a preview.
    void ClearAllByRefID(int32_t fieldDecoRefId, int32_t townRefId) {
        ClearAll([=](auto& ctrl) { return ctrl->RefId() == fieldDecoRefId && ctrl->Data->TownRefID == townRefId; });
    }
    void ClearAllByTownRef(int32_t townRefId) {
        ClearAll([=](auto& ctrl) { return ctrl->Data->TownRefID == townRefId; });
    }

private:
    void ClearAll(typename ProductionManager<Controller>::Condition condition) {
        std::vector<InstanceID> cleared;
        for (auto& [no, ctrl] : this->Ctrls)
            if (no != this->Placeholder && condition(ctrl)) cleared.push_back(ctrl->ID());
        for (auto id : cleared) {
            this->UnmarkForMoving(id);
            this->Despawn(id.No);
        }
    }
};
