/*
 * Creates the room's scene object and destroys it again. Spawn loads the room before showing it,
 * and Despawn hides it before freeing it. Subclasses add their own work by overriding OnLoad and
 * OnFree. The other functions go through interiorObject, whose null value means that there is no
 * room to act on.
 */
#include "world/interiors/interior_controller.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "protocol/town.h"
#include "world/cached_scene_objects.h"
#include "world/grid/indoor_grids.h"
#include "world/interiors/interior_object.h"
#include "world/objects/identity.h"

void InteriorController::Spawn() {
    OnLoad();
    interiorObject->SetActive(true);
    Placed = true;
}

void InteriorController::Despawn() {
    // The pointer is null if OnLoad threw, and Despawn must still work for such a room.
    if (interiorObject) interiorObject->SetActive(false);
    Placed = false;
    OnFree();
}

void InteriorController::OnLoad() {
    auto object = ResourceHelper::CreateInterior(BundleNumber(), RefId(), ResName(), GameManager->Scene->InteriorGroup);
    // Throws before any member is set, so a failed load leaves the room unloaded.
    if (!object) throw std::runtime_error("there is no room " + ResName());
    interiorObject = object->GetOrAdd<InteriorObject>();
    object->GetOrAdd<Identity>()->Set(ID(), RefId());
    Loaded = true;
}

void InteriorController::OnFree() {
    // The member is cleared before the object is destroyed, so a second call finds null and does
    // nothing.
    if (interiorObject) Destroy(std::exchange(interiorObject, nullptr)->object);
    Loaded = false;
}

Ptr<SceneObject> InteriorController::GetSceneObject() const {
    return interiorObject ? interiorObject->object : nullptr;
}

InteriorController::GridData InteriorController::GetIndoorGridData() const {
    auto floor = interiorObject ? interiorObject->Get<IndoorGrids>() : nullptr;
    // Without a grid the result has null cells and the default offset of {1, 1}, so callers must
    // check the cells first.
    return floor ? GridData{floor->Data(), floor->offset} : GridData{};
}

InteriorController::GridData InteriorController::GetIndoorEdgeData() const {
    auto edges = interiorObject ? interiorObject->Get<IndoorEdges>() : nullptr;
    return edges ? GridData{edges->Data(), edges->Offset()} : GridData{};
}

void InteriorController::ApplyLuminance(float pointLightValue, float glowValue) {
    if (interiorObject) interiorObject->ApplyLuminance(pointLightValue, glowValue);
}

void InteriorController::ApplyYardDiffuseColor(Color diffuseColor) {
    if (interiorObject) interiorObject->ApplyYardDiffuseColor(diffuseColor);
}
