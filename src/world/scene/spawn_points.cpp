/*
 * Registers the markers, which hold data at most and no behaviour.
 */
#include "world/scene/spawn_points.h"
#include "engine/object/component_type.h"

COMPONENT(OutdoorSpawnPoint, Component, (spotType, buidlingRefID))
COMPONENT(IndoorSpawnPoint, Component)
COMPONENT(IndoorTargetPoint, Component)
