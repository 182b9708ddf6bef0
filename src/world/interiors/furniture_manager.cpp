/*
 * Keeps the controllers of the shown furniture by ID and passes requests on to them. Spawn and
 * Despawn keep the map and the room's grid in step, because a controller is told to despawn before
 * its entry is dropped. A piece that the player is still placing sits in the same map under the
 * number 0.
 */
#include "world/interiors/furniture_manager.h"
#include "protocol/interior.h"
#include "state/town/house_data.h"
#include "world/action_points/trait_prop_action_point.h"

Ref<FurnitureController> FurnitureManager::Spawn(Ref<FurnitureData> data) {
    const InstanceID id = data->FurnitureID, placeholder{id.Type, 0};
    Despawn(id);
    auto ctrl = At(Ctrls, placeholder);
    const bool isReusable = ctrl && !ctrl->IsHeld() && ctrl->Data->FurnitureRef == data->FurnitureRef;
    // If the piece being placed is of another kind, is held or is in another cell, it stays in the
    // map beside the new controller.
    if (isReusable && ctrl->Placement.GridPos == data->GridPos) {
        ctrl->SetData(data);
        ctrl->Relocate(data->GridPos, data->Direction);
        // Otherwise the same controller would be listed under two IDs, and Despawn would leave one
        // of them behind.
        Ctrls.erase(placeholder);
    } else
        ctrl = New<FurnitureController>(data);
    return Ctrls[id] = ctrl;
}

void FurnitureManager::Despawn(InstanceID id) {
    if (auto ctrl = At(Ctrls, id)) ctrl->Despawn();
    Ctrls.erase(id);
}

void FurnitureManager::ApplyLuminance(float pointLightValue, float glowValue) const {
    for (auto& [id, ctrl] : Ctrls)
        if (ctrl->Object) ctrl->Object->ApplyLuminance(pointLightValue, glowValue);
}

void FurnitureManager::ClearAll() {
    // The map is emptied first, so the loop runs over a separate copy that nothing else can
    // change.
    for (auto& [id, ctrl] : std::exchange(Ctrls, {})) ctrl->Despawn();
}

Ref<FurnitureController> FurnitureManager::FindByRefID(int32_t refId) const {
    for (auto& [id, ctrl] : Ctrls)
        if (ctrl->Data->FurnitureRef->ID == refId) return ctrl;
    return nullptr;
}

Ptr<TraitPropActionPoint> FurnitureManager::ActionPointIfOnFloor(FurnitureController& ctrl) {
    if (ctrl.IsLoadedCtrlMyself() || !ctrl.Object) return nullptr;
    Guard("a piece of furniture", [&] { ctrl.EnsureModelLoaded(); });
    return ctrl.Object->GetTraitPropActionPoint();
}

void FurnitureManager::SetFurnitureVisible(bool shown) {
    // Only the objects are switched. The controllers keep their placed state and their recorded
    // cells, so hidden furniture still takes up its place.
    for (auto& [id, ctrl] : Ctrls)
        if (ctrl->Object && ctrl->Data->FurnitureRef->Type != Blueprint::FurnitureType::Partition)
            ctrl->Object->SetActive(shown);
}
