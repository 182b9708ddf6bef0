/*
 * Gives a thing its model and its grid cells. OnLoad builds the ModelHolder, OnPlace moves it to
 * the Placement, shows it and takes the cells, and OnUnplace hides it and gives them back. Model
 * and cells are tracked separately: cellsTaken stays set when OnFree drops the holder, so the
 * thing keeps its cells through a reload.
 */
#include "world/objects/thing_controller.h"
#include "core/game/game_manager.h"
#include "core/resources/resource_helper.h"
#include "world/cached_scene_objects.h"
#include "world/grid/grid_system.h"
#include "world/objects/identity.h"
#include "world/objects/model_holder.h"
#include "world/traits/trait_touchable.h"

Ptr<SceneObject> ThingController::GetSceneObject() const { return holder ? holder->object : nullptr; }

Ptr<SceneObject> ThingController::Group() const { return GameManager->Scene->OutdoorPropGroup; }

void ThingController::EnsureModelLoaded() {
    if (holder) holder->EnsureModelLoaded();
}

void ThingController::ApplyLuminance(float pointLightValue, float glowValue) {
    if (holder) holder->ApplyLuminance(pointLightValue, glowValue);
}

// ---- loading

Ptr<SceneObject> ThingController::NewHolderObject(ModelKind kind, const std::string& name) {
    constexpr uint32_t neverPooled = 0;
    auto object = ResourceHelper::CreateTemplateInstance(kind.pool, kind.bundles, -1, neverPooled, name, Group());
    object->GetOrAdd<Identity>()->Set(ControllerID, RefId());
    object->GetOrAdd<TraitTouchable>(); // next to the Identity, where the actions look for it; never on the model
    return object;
}

void ThingController::OnLoad() { LoadHolder(Model()); }

void ThingController::LoadHolder(ModelRef shown) {
    holder = CreateHolder();
    holder->SetResourceInfo(std::move(shown));
    // After a reload the cells are still taken, but the new holder hasn't been told yet.
    if (cellsTaken) holder->SetGridOccupied();
    Loaded = true;
}

void ThingController::OnFree() { // doesn't call the base function, because the moving sign must survive a reload
    // Empties the field before Free runs, so that code reached from Free already finds no holder.
    if (holder) std::exchange(holder, nullptr)->Free();
    // ProductionController clears its Object here, which would otherwise still point to the freed
    // holder's component.
    OnHolderFreed();
    Loaded = false;
}

// ---- the position

void ThingController::OnPlace() {
    UpdatePhysics(/*floatingInPlaceMode=*/false);
    if (holder) {
        holder->SetActive(true);
        SetTargetObject(holder->object);
    }
    // A thing whose ID number is 0 is shown, but it isn't Placed and takes no cells here. A held
    // thing does become Placed, but without cells.
    if (ID().No != 0 && !Placed) {
        if (!IsHeld()) OnSetGridOccupant();
        Placed = true;
    }
}

void ThingController::OnUnplace() {
    if (holder) holder->SetActive(false);
    Placed = false;
    // Tests cellsTaken and not Placed, because a thing that was placed while held has no cells to
    // give back.
    if (cellsTaken) OnUnsetGridOccupant();
}

void ThingController::UpdatePhysics(bool floatingInPlaceMode) {
    if (holder && ShouldBeInScene()) MoveToPlacement(*holder, floatingInPlaceMode);
}

void ThingController::MoveToPlacement(FieldObject& thing, bool floatingInPlaceMode) const {
    thing.isOutdoor = Placement.IsOutdoor;
    thing.useGravity = false;
    thing.SetPosition(floatingInPlaceMode ? Placement.PlacePos : Placement.GetLogicPos());
    thing.SetHeight(GroundHeight() + (floatingInPlaceMode ? FloatingHeight : 0));
    thing.SetDirection(Placement.Direction);
    thing.ForceUpdatePhysics();
}

void ThingController::OnSetGridOccupant() {
    cellsTaken = true;
    GridSystem::Instance().SetOccupied(Placement, occupant);
    if (holder) holder->SetGridOccupied();
}

void ThingController::OnUnsetGridOccupant() {
    cellsTaken = false;
    if (holder) holder->UnsetGridOccupied();
    // The cells are worked out from the current Placement, so call this before changing it.
    // Otherwise the old cells would stay occupied.
    GridSystem::Instance().UnsetOccupied(Placement, occupant);
}

void ThingController::OnChangeOverlayRenderMode(bool enabled) {
    if (holder) holder->SetOverlayRenderMode(enabled);
}
