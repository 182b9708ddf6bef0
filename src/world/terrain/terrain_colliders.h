// What rays meet of a map. Flat ground takes few triangles.
#pragma once
#include "engine/render/meshes/mesh.h"

class MapPlan;

namespace TerrainColliders {
Ref<Mesh> Land(const MapPlan& plan); // also the beds of the waters
Ref<Mesh> Water(const MapPlan& plan);
// Upright, through the middles of the obstacles that border on open ground: whoever keeps to walkable cells, or cuts
// their corners, stays half a cell clear of them.
Ref<Mesh> Walls(const MapPlan& plan);
}
