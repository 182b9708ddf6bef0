/*
 * Decides when a thing has a scene object, and leaves the loading and placing itself to the
 * virtual hooks. Spawn loads before it places, and Despawn unplaces before it frees. ResetPhysics
 * spawns or frees the thing, depending on whether the player is in the same kind of area.
 */
#include "world/objects/outdoor_grid_object_controller.h"
#include "core/resources/layer_def.h"
#include "state/data_manager.h"
#include "ui/framework/layout/t_follow_object.h"
#include "ui/framework/widget_manager.h"
#include "world/objects/ground_casts.h"

bool OutdoorGridObjectController::ShouldBeInScene() const {
    return Placement.IsOutdoor == DataManager::Instance().IsOutdoor();
}

float OutdoorGridObjectController::GroundHeight() const {
    // Ground below the minimum is raised to it: a ground height of -3 gives -1.
    return std::max(MinimumHeight, MathFunctions::GetRaycastHeightByLogicPos(
                                       Placement.IsOutdoor, Placement.GetLogicPos(), LayerDef::maskForGround));
}

void OutdoorGridObjectController::Spawn() {
    if (Loaded || !ShouldBeInScene()) return;
    OnLoad();
    OnPlace();
}

void OutdoorGridObjectController::Despawn() {
    if (!Loaded) return;
    OnUnplace();
    OnFree();
}

void OutdoorGridObjectController::Relocate(GridPos pos, Blueprint::Direction direction) {
    // Placement still holds the old cell and direction at this point, so an override can free the
    // cells that the thing is leaving.
    OnUnplace();
    Placement.SetGridPos(pos);
    Placement.SetDirection(direction);
    if (ShouldBeInScene())
        OnPlace();
    else
        OnFree();
}

void OutdoorGridObjectController::ResetPhysics() {
    if (!ShouldBeInScene()) return OnFree();
    // Does nothing for a thing that is already loaded, so it isn't placed twice.
    Spawn();
}

void OutdoorGridObjectController::DespawnPermanently() {
    OnUnplace(); // even a thing that isn't loaded may occupy cells
    OnFree();
    MovingPropSign(false);
}

void OutdoorGridObjectController::SetTargetObject(Ptr<SceneObject> target) {
    targetObj = target;
    if (movingSign) movingSign->Get<TFollowObject>()->Target = target;
}

void OutdoorGridObjectController::MovingPropSign(bool active) {
    constexpr float signHeight = 2.5f;
    // The old sign goes first, so repeated calls don't leave two signs behind.
    Destroy(std::exchange(movingSign, nullptr));
    if (!active || !targetObj) return;
    movingSign = WidgetManager::Instance().Spawn("Moving Sign");
    auto follower = movingSign->Get<TFollowObject>();
    follower->Target = targetObj;
    follower->height = signHeight;
}
