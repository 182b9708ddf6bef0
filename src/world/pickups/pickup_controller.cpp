#include "world/pickups/pickup_controller.h"
#include "core/resources/layer_def.h"
#include "foundation/math/random.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include "world/objects/model_holder.h"

PickupController::PickupController(InstanceID id, GridPos pos, GridOccupants occupant)
    : OutdoorGridObjectController(id), occupant(occupant) {
    Placement = PlacementData(/*isOutdoor=*/true, pos, Blueprint::Direction::South);
    Placement.SetSizeOffset(1, 1, 0, 0);
}

Ptr<SceneObject> PickupController::GetSceneObject() const { return shown ? shown->object : nullptr; }

void PickupController::Hold(Ptr<FieldObject> made, int32_t refID) {
    shown = made;
    shown->GetOrAdd<Identity>()->Set(ControllerID, refID);
    Loaded = true;
}

void PickupController::OnFree() {
    OutdoorGridObjectController::OnFree();
    if (auto holder = As<ModelHolder>(shown))
        holder->Free();
    else if (shown)
        Destroy(shown->object);
    shown = nullptr;
    Loaded = false;
}

void PickupController::UpdatePhysics(bool floatingInPlaceMode) {
    if (!shown || !IsOnScene()) return;
    float ground = MathFunctions::GetRaycastHeightByLogicPos(
        Placement.IsOutdoor, Placement.GetLogicPos(), LayerDef::maskForGroundHeight, shown->object);
    shown->isOutdoor = Placement.IsOutdoor;
    shown->useGravity = !floatingInPlaceMode;
    shown->SetPosition(floatingInPlaceMode ? Placement.PlacePos : Placement.GetLogicPos());
    shown->SetHeight(ground + (floatingInPlaceMode ? FloatingHeight : 0));
    if (!floatingInPlaceMode) shown->SetAngle(float(Random::Range(0, 360)));
    shown->ForceUpdatePhysics();
}

void PickupController::OnPlace() {
    UpdatePhysics(/*floatingInPlaceMode=*/false);
    if (shown) shown->SetActive(true);
    bool isBeingPlaced = occupant == GridOccupants::Letter && ID().No == 0;
    if (!isBeingPlaced && !std::exchange(Placed, true)) OnSetGridOccupant();
}

void PickupController::OnUnplace() {
    if (std::exchange(Placed, false)) OnUnsetGridOccupant();
}

void PickupController::OnSetGridOccupant() { GridSystem::Instance().SetOccupied(Placement, occupant); }

void PickupController::OnUnsetGridOccupant() { GridSystem::Instance().UnsetOccupied(Placement, occupant); }

void DugPickupController::OnPickUpField() {
    if (Object) Object->OnPickUpField();
}

void DugPickupController::OnFree() {
    WildPickupController::OnFree();
    Object = nullptr;
}

void MailPickupController::OnUnplace() {
    if (auto object = GetSceneObject()) object->SetActive(false);
    PickupController::OnUnplace();
}
