/*
 * Connects building kinds to the BuildingManager, which looks up its controllers by type and
 * number, so that previews and real buildings share one manager.
 */
#include "ui/states/placement/placeable_building.h"
#include "foundation/math/protocol_extensions.h"
#include "protocol/town.h"
#include "state/town/building_data.h"
#include "world/buildings/building_manager.h"

Ref<GridObjectController> PlaceableBuilding::SpawnPreview(int32_t refId, GridPos cell) const {
    PlaceSpot spot{.pos = ToProtocolPos(cell), .dir = Blueprint::Direction::South, .rect = {}};
    auto ctrl = BuildingManager::Instance().Spawn(NewPreviewModel(refId, CurrentTownRefID(), spot));
    ctrl->Spawn();
    return ctrl;
}

// The preview's model has the number 0, so this key can't match a building with another number.
void PlaceableBuilding::DespawnPreview() const { BuildingManager::Instance().Despawn({traits.type, 0}); }

Ref<OutdoorGridObjectController> PlaceableBuilding::Find(int64_t no) const {
    return BuildingManager::Instance().Ctrls.GetOrNull({traits.type, no});
}
