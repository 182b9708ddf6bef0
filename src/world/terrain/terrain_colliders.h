// The meshes of a map that rays can hit. Flat ground needs few triangles.
#pragma once
#include "engine/render/meshes/mesh.h"

class MapPlan;

namespace TerrainColliders {
Ref<Mesh> Land(const MapPlan& plan); // including the beds of the waters
Ref<Mesh> Water(const MapPlan& plan);
// Vertical walls through the centres of the obstacle cells that border on open ground. A character who keeps to
// walkable cells, or cuts their corners, stays half a cell away from them.
Ref<Mesh> Walls(const MapPlan& plan);
}
