/*
 * Shows small objects that lie on one cell. A subclass's OnLoad creates the object and hands it to
 * SetObject, OnPlace puts it on the ground and takes the cell, OnUnplace gives the cell back, and
 * OnFree destroys the object. MailPickupController adds a LeftObject, which takes its look and end
 * time from GetStatus and calls OnGone when it has disappeared.
 */
#include "world/pickups/pickup_controller.h"
#include "core/game/game_manager.h"
#include "core/resources/layer_def.h"
#include "state/avatar/my_avatar_data.h"
#include "state/data_manager.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/objects/ground_casts.h"
#include "world/objects/identity.h"
#include "world/objects/model_holder.h"
#include <random>

PickupController::PickupController(InstanceID id, GridPos pos, GridOccupants occupant)
    : OutdoorGridObjectController(id), occupant(occupant) {
    // The direction doesn't turn the object: UpdatePhysics takes the angle from the cell instead.
    Placement = PlacementData(/*isOutdoor=*/true, pos, Blueprint::Direction::South);
    Placement.SetSizeOffset(1, 1, 0, 0);
}

Ptr<SceneObject> PickupController::GetSceneObject() const { return shown ? shown->object : nullptr; }

void PickupController::SetObject(Ptr<FieldObject> made, int32_t refID) {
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

// Returns a random angle that is always the same for a cell, so that all players in the town see the same one.
static float StableRandomAngle(GridPos place) {
    // Cell (12, 34) gives the seed 12034. The C++ standard fixes the numbers that mt19937 produces
    // for a seed, but not those of its distributions, so the remainder keeps the angle, 0 to 359,
    // the same on all platforms.
    std::mt19937 dice(uint32_t(place.gridX * 1000 + place.gridY));
    return float(dice() % 360);
}

void PickupController::UpdatePhysics(bool floatingInPlaceMode) {
    if (!shown || !ShouldBeInScene()) return;
    float ground = MathFunctions::GetRaycastHeightByLogicPos(
        Placement.IsOutdoor, Placement.GetLogicPos(), LayerDef::maskForGroundHeight, shown->object);
    shown->isOutdoor = Placement.IsOutdoor;
    shown->useGravity = !floatingInPlaceMode;
    shown->SetPosition(floatingInPlaceMode ? Placement.PlacePos : Placement.GetLogicPos());
    shown->SetHeight(ground + (floatingInPlaceMode ? FloatingHeight : 0));
    // While the object floats, it keeps its angle instead of turning at each cell that it passes
    // over.
    if (!floatingInPlaceMode) shown->SetAngle(StableRandomAngle(Placement.GridPos));
    shown->ForceUpdatePhysics();
}

void PickupController::OnPlace() {
    UpdatePhysics(/*floatingInPlaceMode=*/false);
    if (shown) shown->SetActive(true);
    // A letter with the ID number 0 is shown, but it takes no cell and isn't Placed, so OnUnplace
    // has nothing to give back for it.
    bool isBeingPlaced = occupant == GridOccupants::Letter && ID().No == 0;
    // The exchange makes a repeated OnPlace harmless for the grid: the cell is taken only when
    // Placed changes from false to true.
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
    // The base function has just destroyed the object that this points to.
    Object = nullptr;
}

// ---- objects left by players

void MailPickupController::OnLoad() {
    left = NewObject(GameManager->Scene->OutdoorPropGroup)->GetOrAdd<LeftObject>();
    // The callback belongs to the object, so it checks that the controller still exists.
    left->whenGone = [self = Ptr(this)] {
        if (self) self->OnGone();
    };
    SetObject(left, /*refID=*/0);
    UpdateStatus();
}

void MailPickupController::UpdateStatus() {
    if (!left) return;
    Status status = GetStatus();
    left->Show(status.look);
    // GetStatus may return no time after an earlier call returned one, so the old plan has to be
    // cancelled.
    if (status.goesAt)
        left->DisappearAt(*status.goesAt);
    else
        left->CancelDisappear();
}

void MailPickupController::ApplyParentControl() {
    auto& data = DataManager::Instance();
    // The restriction counts only in the player's own town. It merely hides the object, which
    // keeps its cell.
    bool isForbidden = IsUnderParentControl() && data.IsInMyTown() &&
                       data.MyAvatar->IsParentControlValue(Orvo::ParentControlMode::ProtectLetterPackage);
    if (left) left->SetActive(!isForbidden);
}

void MailPickupController::Disappear() {
    if (left) left->Disappear();
}

void MailPickupController::OnPlace() {
    PickupController::OnPlace();
    // Must follow the base function, which activates the object and would show a forbidden one
    // again.
    ApplyParentControl();
}

void MailPickupController::OnUnplace() {
    // The base function only gives back the cell and would leave the object visible.
    if (left) left->SetActive(false);
    PickupController::OnUnplace();
}

void MailPickupController::OnFree() {
    PickupController::OnFree();
    left = nullptr;
}
