// The meshes of a map that rays can hit. Flat ground needs few triangles.
#pragma once
#include "engine/render/meshes/mesh.h"

class MapPlan;

namespace TerrainColliders {
Ref<Mesh> Land(const MapPlan& plan); // includes the ground under water
Ref<Mesh> Water(const MapPlan& plan);
// Vertical walls around the obstacles, through the centres of their outermost cells. So a character on a walkable cell
// is always at least half a cell away from a wall, even when cutting a corner.
Ref<Mesh> Walls(const MapPlan& plan);
}
