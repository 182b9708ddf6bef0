#include "world/objects/controller_registry.h"
#include "core/events/world_event_manager.h"
#include "foundation/log/log_channels.h"
#include "state/data_manager.h"
#include "state/session/game_session_data.h"
#include "state/town/moving_prop_data.h"
#include "state/town/town_data.h"
#include "world/grid/grid_system.h"

ControllerRegistryBase::ControllerRegistryBase() {
    auto returns = WorldEventManager::Instance().OnResetPhysicsOutdoorsAsObservable();
    returns.Subscribe(this, [this](Unit) { ResetPhysics(); });
}

bool ControllerRegistryBase::IsAreaOnScreen(int32_t townRefID) {
    return townRefID == DataManager::Instance().Town->TownRefID;
}

void ControllerRegistryBase::UnmarkForMoving(InstanceID id) {
    DataManager::Instance().GameSession->MovingProps->RemoveMovingData(id);
}

static bool IsOffTheMap(GridPos pos) {
    auto& grids = GridSystem::Instance();
    return grids.PathGraphOf(/*outdoor=*/true) && !grids.IsInArea(/*outdoor=*/true, pos.gridX, pos.gridY);
}

bool ControllerRegistryBase::TryToShow(
    InstanceID id, GridPos pos, const Fn<Ref<OutdoorGridObjectController>()>& spawn) {
    if (IsOffTheMap(pos)) {
        DCon::LogError("{0} is outside the map, at {1}, {2}", id.ToString(), pos.gridX, pos.gridY);
        return false;
    }
    return Guard(id.ToString().c_str(), [&] {
        auto ctrl = spawn();
        ctrl->Spawn();
        ctrl->Placement.SetOrigin(ctrl->Placement.GridPos, ctrl->Placement.Direction);
    });
}
