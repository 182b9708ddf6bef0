#pragma once
#include "state/production/artifact_data.h"
#include "world/objects/controller_registry.h"

// What the managers of decorations, tiles and name plates share. The preview of such a thing waits for the answer.
template<class Controller> class ArtifactManager : public ProductionManager<Controller> {
public:
    using typename ProductionManager<Controller>::Model;

    // Shows one that the server has added or moved. A waiting preview becomes it only if it looks the same.
    Ref<Controller> Follow(Ref<Model> data) {
        auto preview = this->Ctrls.GetOrNull(this->Placeholder);
        bool isAlike = preview && preview->Data->ArtifactRef == data->ArtifactRef &&
                       preview->Placement.Direction == data->Direction;
        if (preview && !preview->IsHeld() && !isAlike) this->Despawn(this->Placeholder);
        return this->Move(data);
    }

    // After both a preview stays.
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
            this->ForgetMovingMark(id);
            this->Despawn(id.No);
        }
    }
};
