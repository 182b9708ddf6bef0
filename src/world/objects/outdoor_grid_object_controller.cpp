#include "world/objects/outdoor_grid_object_controller.h"
#include "state/data_manager.h"

bool OutdoorGridObjectController::IsOnScene() const {
    return Placement.IsOutdoor == DataManager::Instance().IsOutdoor();
}

void OutdoorGridObjectController::Spawn() {
    if (Loaded || !IsOnScene()) return;
    OnLoad();
    OnPlace();
}

void OutdoorGridObjectController::Despawn() {
    if (!Loaded) return;
    OnUnplace();
    OnFree();
}

void OutdoorGridObjectController::Relocate(GridPos pos, Blueprint::Direction direction) {
    OnUnplace();
    Placement.GridPos = pos;
    Placement.Direction = direction;
    if (IsOnScene())
        OnPlace();
    else
        OnFree();
}

void OutdoorGridObjectController::ResetPhysics() {
    if (!IsOnScene()) return OnFree();
    Spawn();
}
